import { Error } from "../kernel/errors/Error";
import { register } from "../kernel/register";
import { strict } from "../kernel/typeTests";
import type { ByteArray } from "../language/ByteArray";
import { mastering } from "./mastering";
import type { SoundChannel } from "./SoundChannel";
import { SoundTransform } from "./SoundTransform";
import { Ramp, WebAudioNodes } from "./WebAudioNodes";

const MUTE_SECONDS = 0.5;

/** All channels together: their registry, the master transform and the mute switch. */
export class SoundMixer {
  static readonly __channels: SoundChannel[] = [];
  static readonly __soundTransform = new SoundTransform();
  static __muted = false;
  /** Carries the master transform; every channel plays into it. */
  static __webAudioNodes: WebAudioNodes | null = null;
  /** Mutes, apart from the transform, which so survives. */
  static __muteNodes: WebAudioNodes | null = null;

  static {
    register(SoundMixer, "zovir.media::SoundMixer");
  }

  static get bufferTime(): number {
    return 0;
  }
  static set bufferTime(_value: number) {}

  static get soundTransform(): SoundTransform {
    return SoundMixer.__soundTransform;
  }
  static set soundTransform(value: SoundTransform | null) {
    SoundMixer.__setTransform(requireTransform(value));
  }

  static get audioPlaybackMode(): string | null {
    return null;
  }
  static set audioPlaybackMode(_value: string | null) {}

  static get useSpeakerphoneForVoice(): boolean {
    return false;
  }
  static set useSpeakerphoneForVoice(_value: boolean) {}

  static stopAll(): void {
    const channels = SoundMixer.__channels;
    while (channels.length > 0) {
      const channel = channels[0];
      try {
        channel.stop();
      } catch {
        // The other channels are to stop all the same.
      }
      SoundMixer.__unregisterSoundChannel(channel);
    }
  }

  static computeSpectrum(_target: ByteArray, _fftMode = false, _stretchFactor = 0): void {}

  static areSoundsInaccessible(): boolean {
    return false;
  }

  /** Builds the end of the graph; false when the context cannot carry it. */
  static __connect(ctx: BaseAudioContext): boolean {
    if (!WebAudioNodes.__init(ctx)) return false;
    const mute = new WebAudioNodes();
    mute.connect(null, mastering.current?.(ctx.destination) ?? ctx.destination);
    const master = new WebAudioNodes();
    master.connect(null, mute.getConnector()!);
    SoundMixer.__muteNodes = mute;
    SoundMixer.__webAudioNodes = master;
    // Mute and transform may have been set before there was a context.
    SoundMixer.__setMute(SoundMixer.__muted, Ramp.NONE);
    SoundMixer.__setTransform(null);
    return true;
  }

  static __getDestination(): AudioNode | null {
    return SoundMixer.__webAudioNodes?.getConnector() ?? null;
  }

  /** Fades over half a second unless the ramp is `Ramp.NONE`. */
  static __setMute(muted: boolean, ramp: number = Ramp.LINEAR): void {
    SoundMixer.__muted = Boolean(muted);
    const nodes = SoundMixer.__muteNodes;
    if (nodes === null) return;
    nodes.cancelScheduledVolume();
    nodes.volume(muted ? 0 : 1, ramp === Ramp.NONE ? 0 : MUTE_SECONDS, ramp);
  }

  /** Takes over the transform, if one is given, and applies the mixer's own. */
  static __setTransform(transform: SoundTransform | null): void {
    const own = SoundMixer.__soundTransform;
    if (transform) own.__copyFrom(transform);
    SoundMixer.__webAudioNodes?.volume(own.volume);
    SoundMixer.__webAudioNodes?.pan(own.pan);
  }

  static __registerSoundChannel(channel: SoundChannel): void {
    if (!SoundMixer.__isSoundChannelRegistered(channel)) SoundMixer.__channels.push(channel);
  }

  static __unregisterSoundChannel(channel: SoundChannel): void {
    const index = SoundMixer.__channels.indexOf(channel);
    if (index >= 0) SoundMixer.__channels.splice(index, 1);
  }

  static __isSoundChannelRegistered(channel: SoundChannel): boolean {
    return SoundMixer.__channels.includes(channel);
  }
}

export function requireTransform(value: SoundTransform | null): SoundTransform {
  const transform = strict(value, SoundTransform);
  if (transform === null) throw new Error("Parameter sndTransform must be non-null.", 2007);
  return transform;
}
