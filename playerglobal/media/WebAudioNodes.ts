import { AS3Object } from "../kernel/AS3Object";
import { ObjectPool } from "../kernel/ObjectPool";
import { register } from "../kernel/register";

/** How a gain reaches its new value. */
export const Ramp = { NONE: 0, LINEAR: 1, EXPONENTIAL: 2 } as const;

/** Stands for silence in exponential ramps, which never reach 0. */
const ALMOST_SILENT = 0.0001;

/**
 * One stage of the audio graph: splitter, a gain for either side, merger, master gain. Every playing
 * channel has one, the mixer two. Times are seconds from now.
 */
export class WebAudioNodes extends AS3Object {
  static __ctx: BaseAudioContext | null = null;
  static __linearityAvailable = false;
  static __exponentAvailable = false;

  static readonly __poolGain = new ObjectPool<GainNode>(
    () => context().createGain(),
    (node) => {
      node.disconnect();
      const now = context().currentTime;
      node.gain.cancelScheduledValues(now);
      node.gain.setValueAtTime(1, now);
    },
  );
  static readonly __poolMerger = new ObjectPool<ChannelMergerNode>(
    () => context().createChannelMerger(),
    disconnect,
  );
  static readonly __poolSplitter = new ObjectPool<ChannelSplitterNode>(
    () => context().createChannelSplitter(2),
    disconnect,
  );
  static readonly __poolSplitterMono = new ObjectPool<ChannelSplitterNode>(
    () => context().createChannelSplitter(1),
    disconnect,
  );

  private _stereo = false;
  private _gainMaster: GainNode | null = null;
  private _gainLeft: GainNode | null = null;
  private _gainRight: GainNode | null = null;
  private _merger: ChannelMergerNode | null = null;
  private _splitter: ChannelSplitterNode | null = null;

  static {
    register(WebAudioNodes, "zovir.__native.media::WebAudioNodes", { plain: true });
  }

  /** Answers whether the context has all that the graph needs; only then is it taken. */
  static __init(ctx: BaseAudioContext | null): boolean {
    if (!ctx?.createGain || !ctx.createChannelMerger || !ctx.createChannelSplitter) return false;
    const { gain } = ctx.createGain();
    if (!gain.setValueAtTime || !gain.cancelScheduledValues) return false;
    WebAudioNodes.__ctx = ctx;
    WebAudioNodes.__linearityAvailable = Boolean(gain.linearRampToValueAtTime);
    WebAudioNodes.__exponentAvailable = Boolean(gain.exponentialRampToValueAtTime);
    return true;
  }

  /** Without a source, other stages feed this one through its connector. */
  connect(source: AudioBufferSourceNode | null, destination: AudioNode): void {
    this._stereo = (source?.buffer?.numberOfChannels ?? 2) > 1;
    const master = WebAudioNodes.__poolGain.get();
    const left = WebAudioNodes.__poolGain.get();
    const right = WebAudioNodes.__poolGain.get();
    const merger = WebAudioNodes.__poolMerger.get();
    const splitter = this._splitterPool().get();
    source?.connect(splitter);
    splitter.connect(left, 0);
    splitter.connect(right, this._stereo ? 1 : 0);
    left.connect(merger, 0, 0);
    right.connect(merger, 0, 1);
    merger.connect(master);
    master.connect(destination);
    this._gainMaster = master;
    this._gainLeft = left;
    this._gainRight = right;
    this._merger = merger;
    this._splitter = splitter;
  }

  disconnect(): void {
    if (this._gainMaster) WebAudioNodes.__poolGain.release(this._gainMaster);
    if (this._gainLeft) WebAudioNodes.__poolGain.release(this._gainLeft);
    if (this._gainRight) WebAudioNodes.__poolGain.release(this._gainRight);
    if (this._merger) WebAudioNodes.__poolMerger.release(this._merger);
    if (this._splitter) this._splitterPool().release(this._splitter);
    this._gainMaster = null;
    this._gainLeft = null;
    this._gainRight = null;
    this._merger = null;
    this._splitter = null;
  }

  getConnector(): AudioNode | null {
    return this._splitter;
  }

  volume(value: number, time = 0, ramp = 0): void {
    if (this._gainMaster) this.__setValue(this._gainMaster.gain, level(value), time, ramp);
  }

  leftPeak(value: number, time = 0, ramp = 0): void {
    if (this._gainLeft) this.__setValue(this._gainLeft.gain, level(value), time, ramp);
  }

  rightPeak(value: number, time = 0, ramp = 0): void {
    if (this._gainRight) this.__setValue(this._gainRight.gain, level(value), time, ramp);
  }

  /** −1 is the left side alone, 1 the right one. */
  pan(value: number, time = 0, ramp = 0): void {
    const pan = Math.max(-1, Math.min(1, finite(value)));
    this.leftPeak(1 - Math.max(pan, 0), time, ramp);
    this.rightPeak(1 + Math.min(pan, 0), time, ramp);
  }

  /** A fade of some milliseconds that begins at the time (fading in) or ends there. */
  smoothVolume(from: number, to: number, time = 0, fadeIn = true, milliseconds = 30): void {
    const length = milliseconds / 1000;
    const start = fadeIn ? time : time - length;
    this.volume(from || ALMOST_SILENT, start);
    this.volume(to || ALMOST_SILENT, start + length, Ramp.EXPONENTIAL);
  }

  cancelScheduledVolume(): void {
    hold(this._gainMaster);
  }

  cancelScheduledLeftPeak(): void {
    hold(this._gainLeft);
  }

  cancelScheduledRightPeak(): void {
    hold(this._gainRight);
  }

  /** A ramp begins at the value that was scheduled before it, and when that was due. */
  __setValue(gain: AudioParam, value: number, time = 0, ramp = 0): void {
    if (WebAudioNodes.__ctx === null) return;
    const at = Math.max(WebAudioNodes.__ctx.currentTime + time, 0);
    const kind = availableRamp(ramp);
    if (kind === Ramp.NONE) gain.setValueAtTime(value, at);
    else if (kind === Ramp.LINEAR) gain.linearRampToValueAtTime(value, at);
    else if (kind === Ramp.EXPONENTIAL) {
      gain.exponentialRampToValueAtTime(value || ALMOST_SILENT, at);
    }
  }

  private _splitterPool(): ObjectPool<ChannelSplitterNode> {
    return this._stereo ? WebAudioNodes.__poolSplitter : WebAudioNodes.__poolSplitterMono;
  }
}

function context(): BaseAudioContext {
  return WebAudioNodes.__ctx!;
}

function disconnect(node: AudioNode): void {
  node.disconnect();
}

/** Stops a ramp where it stands; cancelling alone would throw the gain back to the ramp's start. */
function hold(node: GainNode | null): void {
  if (node === null || WebAudioNodes.__ctx === null) return;
  const now = WebAudioNodes.__ctx.currentTime;
  const { value } = node.gain;
  node.gain.cancelScheduledValues(now);
  node.gain.setValueAtTime(value, now);
}

function availableRamp(ramp: number): number {
  if (ramp === Ramp.EXPONENTIAL && !WebAudioNodes.__exponentAvailable) {
    return availableRamp(Ramp.LINEAR);
  }
  return ramp === Ramp.LINEAR && !WebAudioNodes.__linearityAvailable ? Ramp.NONE : ramp;
}

function finite(value: number): number {
  return typeof value !== "number" || Number.isNaN(value) || value === Number.POSITIVE_INFINITY
    ? 0
    : value;
}

function level(value: number): number {
  return Math.max(0, Math.min(1, finite(value)));
}
