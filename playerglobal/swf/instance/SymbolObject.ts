import type { DisplayObject } from "../../display/DisplayObject";
import type { Rectangle } from "../../display/geometry/Rectangle";
import type { uint } from "../../kernel/numbers";
import type { SWFTimelineContainer } from "../SWFTimelineContainer";
import type { Definition } from "../symbolFactory";

/** What symbol instances add to display objects, as far as timelines need it to place them. */
export interface SymbolObject extends DisplayObject {
  /** What the object was built from; a clip has its timeline as `__data`. */
  readonly __tag?: Definition | null;
  /** A clip's own timeline; for others the file. */
  readonly __data?: SWFTimelineContainer | null;
  /** Where the matrix of a placement puts the corner of a text. */
  readonly __placementOrigin?: Rectangle | null;
  /** Tells the object, before its constructor runs, from what that will build it. */
  presetTag?(definition: Definition | null): void;
  /** Makes the content as it was when the object was new; its constructor runs after that. */
  __renew?(): void;
  /** Takes the ratio of a placement: the state of a morph shape, the frame of a video. */
  __setPlacedRatio?(ratio: uint, timeline: SWFTimelineContainer): void;
}
