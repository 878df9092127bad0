import { Event } from "../../events/Event";
import { register } from "../../kernel/register";
import { Sound } from "../../media/Sound";
import type { SoundChannel } from "../../media/SoundChannel";
import { SoundMixer } from "../../media/SoundMixer";
import type { SoundTransform } from "../../media/SoundTransform";
import type { Definition } from "../symbolFactory";
import { TagDefineSound } from "../tags/sounds/TagDefineSound";

/** Music and ambience are longer, in seconds; other sounds belong to what is seen at the moment. */
const LONGEST_EFFECT = 8;

/**
 * A sound of a SWF file. What is played before it is decoded starts as soon as it is. Of a sound that
 * is still to be downloaded, only loops and long ones do so: the others' moment has passed by then.
 */
export class SoundSymbol extends Sound {
  __tag!: TagDefineSound | null;
  __isBuilt!: boolean;
  private _waiting!: SoundChannel[] | null;

  static {
    const fields = SoundSymbol.prototype;
    fields.__tag = null;
    fields.__isBuilt = false;
    fields._waiting = null;
    register(SoundSymbol, "zovir.__native.format.swf.instance::Sound");
  }

  constructor(...definitions: readonly unknown[]) {
    super();
    this.constructFromTag(...definitions);
  }

  /** For a sound whose definition is still on its way. */
  __await(definition: Promise<Definition | null>): void {
    this._invalid = 0;
    this._waiting = [];
    definition.then((tag) => {
      if (tag) this.constructFromTag(tag);
      else this.__fromAudioBuffer(null);
    });
  }

  override play(
    startTime = 0,
    loops = 0,
    sndTransform: SoundTransform | null = null,
    duration = -1,
  ): SoundChannel {
    const channel = super.play(startTime, loops, sndTransform, duration);
    this._waiting?.push(channel);
    return channel;
  }

  override __fromAudioBuffer(buffer: AudioBuffer | null): void {
    const waiting = this._waiting ?? [];
    this._waiting = null;
    const isEffect = !buffer || buffer.duration < LONGEST_EFFECT;
    for (const channel of waiting) {
      const isPlaying = SoundMixer.__isSoundChannelRegistered(channel);
      if (isEffect && isPlaying && channel._loops <= 1) channel.__onEnded();
    }
    super.__fromAudioBuffer(buffer);
  }

  override presetTag(definition: Definition | null): void {
    if (definition instanceof TagDefineSound) this.__tag = definition;
  }

  override constructFromTag(...definitions: readonly unknown[]): void {
    if (this.__isBuilt) return;
    this.__tag = definitions.find((each) => each instanceof TagDefineSound) ?? this.__tag;
    const shared = this.__tag?.getInstance();
    if (!shared) return;
    this.__isBuilt = true;
    if (shared._bufferReady === 1) {
      this.__fromAudioBuffer(shared._buffer);
      return;
    }
    this._invalid = 0;
    const adopt = (): void => {
      shared.removeEventListener(Event.COMPLETE, adopt);
      this.__fromAudioBuffer(shared._buffer);
    };
    shared.addEventListener(Event.COMPLETE, adopt);
  }
}
