import { Event } from "../events/Event";
import { EventDispatcher } from "../events/EventDispatcher";
import { int } from "../kernel/numbers";
import { register } from "../kernel/register";
import { getContext, isSuspended } from "./audioContext";
import { requireTransform, SoundMixer } from "./SoundMixer";
import { SoundTransform } from "./SoundTransform";
import { WebAudioNodes } from "./WebAudioNodes";

/**
 * A context needs a moment to begin after it was allowed to. A sound that waited no longer than this
 * is played from its start, or it would lose its attack.
 */
const START_UP_SECONDS = 0.25;
/** The longest time that the browser's timer can count. */
const LONGEST_TIMEOUT = 0x7fffffff;

/**
 * One playing of a sound. All passes run on one source that loops by itself, so no gap opens between
 * them. While the context is suspended the channel only counts the time: the sound then sets in
 * where it would be, or is over.
 */
export class SoundChannel extends EventDispatcher {
  _buffer!: AudioBuffer | null;
  /** Where each pass starts in the buffer, in seconds. */
  _offset!: number;
  /** When the first pass started, on the clock of the context or, while it waits, of the page. */
  _startedAt!: number;
  /** Length of each pass; negative for all that follows the offset. */
  _duration!: number;
  _loops!: number;
  _source!: AudioBufferSourceNode | null;
  _soundTransform!: SoundTransform;
  _webAudioNodes!: WebAudioNodes | null;
  private _isWaiting!: boolean;
  private _endTimer!: number;

  static {
    const fields = SoundChannel.prototype;
    fields._buffer = null;
    fields._offset = 0;
    fields._startedAt = 0;
    fields._duration = 0;
    fields._loops = 1;
    fields._source = null;
    fields._webAudioNodes = null;
    fields._isWaiting = false;
    fields._endTimer = 0;
    register(SoundChannel, "zovir.media::SoundChannel");
  }

  constructor() {
    super();
    this._soundTransform = new SoundTransform();
    SoundMixer.__registerSoundChannel(this);
  }

  get position(): number {
    return this.__getPosition();
  }

  /** A change of the answered object is heard once that is set again. */
  get soundTransform(): SoundTransform {
    return this._soundTransform;
  }
  set soundTransform(value: SoundTransform | null) {
    this.__setTransform(requireTransform(value));
  }

  get leftPeak(): number {
    return 0;
  }

  get rightPeak(): number {
    return 0;
  }

  stop(): void {
    SoundMixer.__unregisterSoundChannel(this);
    this.__idle();
    this.__stop();
  }

  __init(offset: number, duration: number, loops: number): this {
    this._offset = Math.max(offset, 0) || 0;
    this._duration = duration;
    this._loops = Math.max(loops, 1);
    return this;
  }

  __idle(): void {
    this._buffer = null;
    this.__init(0, 0, 1);
  }

  __setBuffer(buffer: AudioBuffer | null): this {
    this._buffer = buffer;
    return this;
  }

  /** Starts playing; a channel that was stopped meanwhile stays silent. */
  __connect(): void {
    const ctx = getContext();
    if (!ctx || !this._buffer || !SoundMixer.__isSoundChannelRegistered(this)) return;
    this.__stop();
    const source = ctx.createBufferSource();
    source.buffer = this._buffer;
    source.onended = () => this.__onEnded();
    this._source = source;
    this._webAudioNodes = new WebAudioNodes();
    this._webAudioNodes.connect(source, SoundMixer.__getDestination()!);
    this.__setTransform(null);
    if (isSuspended()) this._wait();
    else this._start(source, ctx, 0);
  }

  /** Ends the sound without an event. */
  __stop(): this {
    clearTimeout(this._endTimer);
    if (this._source) {
      this._source.onended = null;
      this._source.disconnect();
      if (!this._isWaiting) this._source.stop();
      this._source = null;
    }
    this._webAudioNodes?.disconnect();
    this._webAudioNodes = null;
    this._isWaiting = false;
    this._startedAt = 0;
    return this;
  }

  __onEnded(): void {
    this.stop();
    this.dispatchEvent(new Event(Event.SOUND_COMPLETE));
  }

  __onContextRunning(): void {
    const ctx = getContext();
    if (!this._isWaiting || !this._source || !ctx) return;
    const waited = pageTime() - this._startedAt;
    clearTimeout(this._endTimer);
    this._isWaiting = false;
    this._start(this._source, ctx, waited > START_UP_SECONDS ? waited : 0);
  }

  __getPosition(): number {
    if (!this._source) return 0;
    const now = this._isWaiting ? pageTime() : getContext()!.currentTime;
    return int(1000 * (this._offset + this._inPass(now - this._startedAt)));
  }

  /** Takes over the transform, if one is given, and applies the channel's own. */
  __setTransform(transform: SoundTransform | null): void {
    const own = this._soundTransform;
    if (transform) own.__copyFrom(transform);
    this._webAudioNodes?.volume(own.volume);
    this._webAudioNodes?.pan(own.pan);
  }

  /** `elapsed` is the part that counts as played. */
  private _start(source: AudioBufferSourceNode, ctx: AudioContext, elapsed: number): void {
    const pass = this._passLength();
    if (this._loops > 1 && pass > 0) {
      source.loop = true;
      source.loopStart = this._offset;
      source.loopEnd = this._offset + pass;
    }
    const rest = Math.max(pass * this._loops - elapsed, 0);
    source.start(0, this._offset + this._inPass(elapsed), rest);
    this._startedAt = ctx.currentTime - elapsed;
  }

  private _wait(): void {
    this._isWaiting = true;
    this._startedAt = pageTime();
    const seconds = Math.max(this._passLength() * this._loops, START_UP_SECONDS);
    const milliseconds = 1000 * seconds;
    if (milliseconds > LONGEST_TIMEOUT) return;
    this._endTimer = window.setTimeout(() => this.__onEnded(), milliseconds);
  }

  private _passLength(): number {
    const rest = Math.max((this._buffer?.duration ?? 0) - this._offset, 0);
    return this._duration >= 0 ? Math.min(this._duration, rest) : rest;
  }

  /** How far into its pass the sound is after the time. */
  private _inPass(elapsed: number): number {
    const pass = this._passLength();
    return pass > 0 ? elapsed % pass : 0;
  }
}

function pageTime(): number {
  return performance.now() / 1000;
}
