/*
 * Passes the engine's work on an object to the one display object that it shows at the moment.
 * `__switchState` ties that state to its owner by render parent, stage parent and stage; from then
 * on drawing, bounds, masks and invalidation look the state up and go through it. Without a state
 * there is no content to draw, and bounds come back as they were given.
 */
import type { BitmapData } from "../../render/bitmap/BitmapData";
import type { WebGLContext2D } from "../../render/WebGLContext2D";
import type { DisplayObject } from "../DisplayObject";
import type { Matrix } from "../geometry/Matrix";
import type { Rectangle } from "../geometry/Rectangle";
import type { Stage } from "../Stage";
import { addPartBounds, addPartMargins, Margins } from "./bounds";
import type { DisplayObjectInternal } from "./DisplayObjectInternal";
import type { DisplayObjectStats } from "./DisplayObjectStats";
import { clearDirty } from "./dirty";
import { clearPart, drawPart } from "./draw";
import { hitsMaskPart } from "./hitTest";
import { InteractiveObjectInternal } from "./InteractiveObjectInternal";
import { predrawState } from "./predraw";

/**
 * Shows one of several objects. The state is no child: it has no parent and hears of no stage, but
 * it is placed, drawn and measured through its owner.
 */
export class StateOwnerInternal extends InteractiveObjectInternal {
  __currentState: DisplayObject | null = null;

  get __state(): DisplayObjectInternal | null {
    return this.__currentState === null ? null : this.__currentState.__internal;
  }

  /** Lets the former state go and takes the new one in. */
  __switchState(state: DisplayObject | null): void {
    // Letting go comes first, so that switching to the object already shown leaves it placed; the
    // other way round it would end up detached.
    if (this.__currentState !== null) this._place(this.__currentState, null);
    if (state !== null) this._place(state, this.__external);
    this.__currentState = state;
  }

  private _place(state: DisplayObject, owner: DisplayObject | null): void {
    state.__setRenderParent(owner);
    state.__internal.__setStageParent(owner);
    // A null owner gives a null stage, so a state that is let go also leaves the stage.
    state.__broadcastSetStage(owner && this._stage, true, true);
  }

  /** Passes on how many frames the timelines above have. */
  __concatTotalFrames(frames: number): void {
    // The sum grows on the way down: an owner of 1 frame that is given 20 passes 21 to its state.
    this._concatenatedTotalFrames = this._totalFrames + frames;
    this.__currentState?.__concatTotalFrames(this._concatenatedTotalFrames);
  }

  override __predraw(ctx: WebGLContext2D, flags: number, maskMode: number): boolean {
    return predrawState(this, this.__state, ctx, flags, maskMode);
  }

  override __drawContent(ctx: WebGLContext2D, smooth: boolean): void {
    const state = this.__state;
    if (state !== null) drawPart(this, state, ctx, smooth);
  }

  override __setDirty0(): void {
    clearDirty(this);
    const state = this.__state;
    if (state !== null) clearPart(this, state);
  }

  override __stats(stats: DisplayObjectStats): void {
    const state = this.__state;
    // Counts a state only if it is drawn: not with `__disableDraw` at 1 or 2, nor when its blend
    // mode needs a layer that the owner lacks.
    if (state !== null && state.__disableDraw === 0 && !this.__excludes(state))
      state.__stats(stats);
  }

  override __setWorldTransformInvalid(): void {
    const state = this.__state;
    // The state's transforms are joined to the owner's, so they go stale together. One that is
    // marked already is not walked again.
    if (state !== null && state._worldTransformInvalid === 0) state.__setWorldTransformInvalid();
    super.__setWorldTransformInvalid();
  }

  override __setStageChildren(stage: Stage | null, _internal: boolean, _silent: boolean): void {
    // The flags that came in are not passed on: a state is a silent part even where its owner is
    // on the stage in its own right.
    this.__currentState?.__broadcastSetStage(stage, true, true);
  }

  override __getBounds(result: Rectangle, matrix: Matrix | null): Rectangle {
    const state = this.__state;
    return state === null ? result : addPartBounds(state, result, matrix, false);
  }

  override __getBounds__visible(result: Rectangle, matrix: Matrix | null): Rectangle {
    const state = this.__state;
    // A state with `__disableDraw` at 2 is still measured, though `__stats` leaves it out.
    if (state === null || state.__disableDraw === 1 || this.__excludes(state)) return result;
    return addPartBounds(state, result, matrix, true);
  }

  override __unionFilterBounds(margins: Rectangle, flags: number): Rectangle {
    const state = this.__state;
    // The state's margins go in before the owner's own, which the base method adds only if the
    // flags hold `Margins.OWN`.
    if (state !== null && (flags & Margins.PARTS) !== 0) addPartMargins(state, margins, flags);
    return super.__unionFilterBounds(margins, flags);
  }

  override __hitsMaskParts(x: number, y: number): boolean {
    const state = this.__state;
    return state !== null && hitsMaskPart(state, x, y);
  }

  override __drawMaskContent(target: BitmapData, x: number, y: number): void {
    // With false as the last argument, the state is drawn from its cache only if it needs one
    // itself.
    this.__state?.__drawAsMask(target, x, y, false);
  }
}
