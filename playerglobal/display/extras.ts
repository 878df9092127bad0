import type { Event } from "../events/Event";
import type { MouseEvent } from "../events/input/MouseEvent";
import type { SWFSoundEngine } from "../swf/instance/SWFSoundEngine";
import type { DisplayObjectContainer } from "./DisplayObjectContainer";
import type { Stage } from "./Stage";

/** What upper rooms add to the display list. While a part is null, objects do without it. */
export const extras: {
  /** The hidden text input of the page. Without it no keyboard opens on phones. */
  keyboard: HiddenInput | null;
  /** Without it a right click opens nothing, not even the browser's own menu. */
  contextMenu: ContextMenus | null;
  /** Makes the buttons laid over the stage; without them sound is off just while the page is hidden. */
  panel: ((params: unknown) => QuickPanel) | null;
  /** Makes the box with the frame times. */
  stats: ((params: unknown) => FrameStatistics) | null;
  /** Makes the player of one timeline's sounds. */
  soundEngine: (() => SWFSoundEngine) | null;
  /** Makes the record of the static texts in a container. */
  textSnapshot: ((container: DisplayObjectContainer) => object) | null;
  /** The layers for 3D content under a stage; without it there are none. */
  stage3Ds: ((stage: Stage) => readonly object[]) | null;
} = {
  keyboard: null,
  contextMenu: null,
  panel: null,
  stats: null,
  soundEngine: null,
  textSnapshot: null,
  stage3Ds: null,
};

export interface HiddenInput {
  isFocused(): boolean;
  show(): void;
  hide(): void;
  /** Moves the input under the object that has the focus. */
  __updateTransform(): void;
  /** The stage listens for key presses, "keydown", and typed text, "textinput". */
  addEventListener(type: string, listener: (event: TypedEvent) => unknown): void;
}

/** Carries the page's own event as its base. */
export interface TypedEvent extends Event {
  readonly _text: string;
}

export interface ContextMenus {
  /** Makes the menu of an object that has none of its own. */
  create(): ContextMenu;
  readonly isOpen: boolean;
}

export interface ContextMenu {
  show(event: MouseEvent): void;
}

/** Laid over the stage, to which its place is told in pixels of the page. */
interface Overlay {
  readonly body: HTMLElement;
  setViewport(x: number, y: number, width: number, height: number): void;
}

export interface QuickPanel extends Overlay {
  close(animated: boolean): void;
  /** Of "sound": 1 when the player has switched it off. */
  getSavedState(button: string): unknown;
}

export interface FrameStatistics extends Overlay {
  visible: boolean;
  setFrameRate(framesPerSecond: number): void;
  /** Movie frames run, and the milliseconds that they, the preparation and the drawing took. */
  frame(frames: number, phases: number, prepare: number, render: number): void;
}
