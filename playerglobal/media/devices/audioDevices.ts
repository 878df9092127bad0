/*
 * Defines names for output changes and playback modes, a manager for output devices and a record
 * for the tags of a sound. The manager is reached through its static getter; its support flag and
 * device names are given no value here, so they read as undefined, which a condition takes as
 * false. The tag fields start as null.
 */
import { EventDispatcher } from "../../events/EventDispatcher";
import { AS3Object } from "../../kernel/AS3Object";
import { abstractConstants } from "../../kernel/constants";
import { lazy } from "../../kernel/definitions";
import type { int } from "../../kernel/numbers";
import { register } from "../../kernel/register";
import { answer } from "../../language/rare/stubs";

export const AudioOutputChangeReason = abstractConstants("zovir.media::AudioOutputChangeReason", {
  USER_SELECTION: "userSelection",
  DEVICE_CHANGE: "deviceChange",
});

export const AudioPlaybackMode = abstractConstants("zovir.media::AudioPlaybackMode", {
  AMBIENT: "ambient",
  MEDIA: "media",
  VOICE: "voice",
});

/** The browser chooses where sound comes out. */
export class AudioDeviceManager extends EventDispatcher {
  static readonly isSupported?: boolean;
  readonly deviceNames?: readonly string[];
  /**
   * `declare` emits no field. An own property on the instance could hide what `answer` sets up on
   * the prototype for this name.
   */
  declare selectedDeviceIndex?: int;

  static {
    register(AudioDeviceManager, "zovir.media::AudioDeviceManager");
    answer(AudioDeviceManager.prototype, { drops: "selectedDeviceIndex" });
  }

  static get audioDeviceManager(): AudioDeviceManager {
    return lazy(AudioDeviceManager, "audioDeviceManager", () => new AudioDeviceManager());
  }
}

/** What a sound file tells of itself. Sounds do not read it. */
export class ID3Info extends AS3Object {
  songName: string | null = null;
  artist: string | null = null;
  album: string | null = null;
  year: string | null = null;
  comment: string | null = null;
  genre: string | null = null;
  track: string | null = null;

  static {
    register(ID3Info, "zovir.media::ID3Info", { dynamic: true });
  }
}
