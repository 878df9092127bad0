import { Event } from "../../events/Event";
import { register } from "../../kernel/register";
import type { Sound } from "../../media/Sound";
import type { SoundChannel } from "../../media/SoundChannel";
import { SoundMixer } from "../../media/SoundMixer";
import { Ramp } from "../../media/WebAudioNodes";

/** How loud a sound is at a time in milliseconds; 1 is the full level. */
export interface EnvelopePoint {
  readonly position: number;
  readonly left: number;
  readonly right: number;
}

/** One start of a sound by a timeline, with all its loops. Times are in milliseconds. */
export class TimelineSound {
  private _channel: SoundChannel | null = null;

  static {
    register(TimelineSound, "zovir.__native.format.swf.media::SoundChannelInternal", {
      plain: true,
    });
  }

  /** `onEnd` is called once, possibly before `start` returns. */
  constructor(
    private readonly _sound: Sound,
    private readonly _from: number,
    private readonly _to: number,
    private _loops: number,
    private readonly _envelope: readonly EnvelopePoint[],
    private _onEnd: ((ended: TimelineSound) => void) | null,
  ) {}

  /** Where nothing can be heard, all loops are over at once. */
  start(): void {
    const length = this._to - this._from;
    if (this._sound._buffer === null || length <= 0) {
      this.stop();
      return;
    }
    const channel = this._sound.play(this._from, 0, null, length);
    if (!SoundMixer.__isSoundChannelRegistered(channel)) {
      this.stop();
      return;
    }
    this._channel = channel;
    channel.addEventListener(Event.SOUND_COMPLETE, this._onComplete);
    this._shape(channel, length);
  }

  stop(): void {
    this._stopChannel();
    const onEnd = this._onEnd;
    this._onEnd = null;
    onEnd?.(this);
  }

  private readonly _onComplete = (): void => {
    this._stopChannel();
    if (--this._loops > 0) this.start();
    else this.stop();
  };

  private _stopChannel(): void {
    const channel = this._channel;
    this._channel = null;
    channel?.removeEventListener(Event.SOUND_COMPLETE, this._onComplete);
    channel?.stop();
  }

  /** Short fades at both ends keep cuts from clicking. */
  private _shape(channel: SoundChannel, length: number): void {
    const nodes = channel._webAudioNodes;
    if (nodes === null) return;
    nodes.smoothVolume(0, 1);
    for (const { position, left, right } of this._envelope) {
      const time = Math.max(0, (position - this._from) / 1000);
      nodes.leftPeak(left, time, Ramp.LINEAR);
      nodes.rightPeak(right, time, Ramp.LINEAR);
    }
    nodes.smoothVolume(1, 0, length / 1000, false);
  }
}
