/*
 * Keeps one of several ready shapes on show. A ratio enters through `__setRatio`, which finds its
 * shape in the internal object, and `__setCurrentState` makes the switch and marks the content as
 * changed.
 */
import { register } from "../kernel/register";
import { DisplayObject } from "./DisplayObject";
import { MorphShapeInternal } from "./engine/MorphShapeInternal";
import { Dirty } from "./geometry/changes";

/** Shows one of several shapes, chosen by a ratio. */
export class MorphShape extends DisplayObject {
  /**
   * Narrows the type and creates no field; the object is the one from `__createInternal`.
   */
  declare __internal: MorphShapeInternal;

  static {
    register(MorphShape, "zovir.display::MorphShape");
  }

  override toString(): string {
    return "[object MorphShape]";
  }

  /** A ratio without a shape changes nothing. */
  __setRatio(ratio: number): void {
    const internal = this.__internal;
    const state = internal.__shapeStates.get(ratio);
    // The ratio must match a key exactly. The test for a current state lets the first shape
    // through even if its ratio equals the stored one.
    if (state === undefined || (ratio === internal.__currentRatio && internal.__currentState))
      return;
    internal.__currentRatio = ratio;
    this.__setCurrentState(state);
  }

  __setCurrentState(state: DisplayObject): DisplayObject {
    if (state !== this.__internal.__currentState) {
      this.__internal.__switchState(state);
      this.__setDirty(Dirty.CONTENT);
    }
    return state;
  }

  override __concatTotalFrames(frames: number): void {
    this.__internal.__concatTotalFrames(frames);
  }

  override __createInternal(): MorphShapeInternal {
    return new MorphShapeInternal(this);
  }
}
