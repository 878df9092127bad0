import type { SWFSoundEngine } from "../swf/instance/SWFSoundEngine";
import type { DisplayObjectContainer } from "./DisplayObjectContainer";

/** What upper rooms add to the display list. While a part is null, objects do without it. */
export const extras: {
  /** The hidden text input of the page. */
  keyboard: { isFocused(): boolean } | null;
  /** Makes the player of one timeline's sounds. */
  soundEngine: (() => SWFSoundEngine) | null;
  /** Makes the record of the static texts in a container. */
  textSnapshot: ((container: DisplayObjectContainer) => object) | null;
} = { keyboard: null, soundEngine: null, textSnapshot: null };
