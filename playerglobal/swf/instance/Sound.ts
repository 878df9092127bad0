/*
 * Gives each new sound object the decoded buffer of the one instance that its tag shares, at once
 * if that is ready, or else when the shared instance reports COMPLETE.
 */
import { Event } from "../../events/Event";
import { register } from "../../kernel/register";
import { Sound as PublicSound } from "../../media/Sound";
import type { Definition } from "../symbolFactory";
import { TagDefineSound } from "../tags/TagDefineSound";

/** A sound of a SWF file. What is played before it is decoded starts as soon as it is. */
export class Sound extends PublicSound {
  __tag!: TagDefineSound | null;
  __isBuilt!: boolean;

  static {
    const fields = Sound.prototype;
    fields.__tag = null;
    fields.__isBuilt = false;
    register(Sound, "zovir.__native.format.swf.instance::Sound");
  }

  constructor(...definitions: readonly unknown[]) {
    super();
    this.constructFromTag(...definitions);
  }

  override presetTag(definition: Definition | null): void {
    if (definition instanceof TagDefineSound) this.__tag = definition;
  }

  override constructFromTag(...definitions: readonly unknown[]): void {
    if (this.__isBuilt) return;
    this.__tag = definitions.find((each) => each instanceof TagDefineSound) ?? this.__tag;
    const shared = this.__tag?.getInstance();
    // Without a tag or a shared instance the object stays unbuilt, so that a later call with a
    // definition can still succeed.
    if (!shared) return;
    // Set before the buffer is there, so that a second call while it is being decoded adds no
    // second listener.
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
