import { EventDispatcher } from "../events/EventDispatcher";
import type { DisplayObjectInternal } from "./DisplayObjectInternal";

/** Base of everything that can be shown. The work is done by its engine half, `__internal`. */
export class DisplayObject extends EventDispatcher {
  __internal!: DisplayObjectInternal;
}
