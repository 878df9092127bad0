import type { WebGLContext2D } from "../../render/WebGLContext2D";
import type { DisplayObject } from "../DisplayObject";
import { hitsGraphics } from "./hitTest";
import { Scope } from "./predraw";
import { StateOwnerInternal } from "./StateOwnerInternal";

export class MorphShapeInternal extends StateOwnerInternal {
  /** Morph ratio of the state that is shown. */
  __currentRatio = 0;
  /** By ratio. */
  readonly __shapeStates = new Map<number, DisplayObject>();

  override __isInteractive(): boolean {
    return false;
  }

  /** Its states change their form, not their place: their movement is forgotten twice as fast. */
  override __predraw(ctx: WebGLContext2D, flags: number, maskMode: number): boolean {
    const result = super.__predraw(ctx, flags, maskMode);
    const state = this.__state;
    if (state === null || (flags & Scope.WITHOUT_MOVEMENT) !== 0) return result;
    if (state.__matrixAnim > 0) state.__matrixAnim--;
    if (state.__matrixAnimChildren > 0) state.__matrixAnimChildren--;
    return result;
  }

  override __hitsContent(x: number, y: number, shape: boolean): boolean {
    return this.__state !== null && hitsGraphics(this.__state, x, y, shape);
  }
}
