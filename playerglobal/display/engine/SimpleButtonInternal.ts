/*
 * Shows a button through the current state that its base class holds, and answers hit tests
 * through the separate hit-test state. Before predrawing, clearing marks or counting, a button
 * whose current state is null is set to its up state, so that these steps work on that one. The
 * hit-test state follows the button to and from the stage, but is tied to the button's transforms
 * only while a test runs.
 */
import type { WebGLContext2D } from "../../render/WebGLContext2D";
import type { SimpleButton } from "../SimpleButton";
import type { Stage } from "../Stage";
import type { DisplayObjectInternal } from "./DisplayObjectInternal";
import type { DisplayObjectStats } from "./DisplayObjectStats";
import { type Hits, isOutOfReach } from "./hitTest";
import { StateOwnerInternal } from "./StateOwnerInternal";

export class SimpleButtonInternal extends StateOwnerInternal {
  /** The pointer came in with a button held down, and is none of ours. */
  __ignoreEvent = false;

  private get _button(): SimpleButton {
    return this.__external as SimpleButton;
  }

  /** A button without a state goes back to "up" when it is drawn. */
  private _enterUpState(): void {
    if (this.__currentState === null) this._button.__setCurrentState(this._button.__upState);
  }

  override __predraw(ctx: WebGLContext2D, flags: number, maskMode: number): boolean {
    this._enterUpState();
    return super.__predraw(ctx, flags, maskMode);
  }

  override __setDirty0(): void {
    this._enterUpState();
    super.__setDirty0();
  }

  override __stats(stats: DisplayObjectStats): void {
    this._enterUpState();
    super.__stats(stats);
  }

  override __setStageChildren(stage: Stage | null, isPart: boolean, silent: boolean): void {
    super.__setStageChildren(stage, isPart, silent);
    // The base class reaches the current state only, so the hit-test state has to be told here.
    this._button.hitTestState?.__broadcastSetStage(stage, true, true);
  }

  override __isInteractiveStrict(): boolean {
    return true;
  }

  override __hitTest(
    x: number,
    y: number,
    shape: boolean,
    list: Hits,
    mouse: boolean,
    owner: DisplayObjectInternal,
  ): boolean {
    if (isOutOfReach(this, x, y, owner)) return false;
    // Outside mouse mode the states fill the list themselves and the answer is false even after a
    // hit: what was found is in the list.
    if (!mouse) {
      this._hitStates(x, y, shape, list, false);
      return false;
    }
    // With a null list the parts of a state add nothing; the button enters `owner` for them. With
    // the mouse disabled it adds nothing either, yet still answers true.
    if (!this._hitStates(x, y, shape, null, true)) return false;
    if (this._mouseEnabled) list?.push(owner.__external);
    return true;
  }

  /** The hit-test state stands for all others and is placed like them, though it is never shown. */
  private _hitStates(x: number, y: number, shape: boolean, list: Hits, mouse: boolean): boolean {
    const state = this.__state;
    // Without a current state nothing is hit, even if there is a hit-test state.
    if (state === null) return false;
    const area = this._button.hitTestState;
    if (area === null) return state.__hitTest(x, y, shape, list, mouse, state);
    // The former render parent is put back after the test, because the same object may also be the
    // state on show, which must stay tied to the button.
    const before = area.__internal.__renderParent;
    area.__setRenderParent(this.__external);
    const hit = area.__internal.__hitTest(x, y, shape, list, mouse, state);
    area.__setRenderParent(before);
    return hit;
  }
}
