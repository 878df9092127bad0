/*
 * Answers the calls of StageHook by passing them on to the parts of the stage, the shared
 * registries and the frame clock. It holds no state but the stage, so its getters read the current
 * value at each call.
 */
import type { NetworkObject, StageHook } from "../../events/stageHook";
import type { Error } from "../../kernel/errors/Error";
import { frameClock } from "../../render/frameClock";
import { setPublicScope } from "../engine/dirty";
import { extras } from "../extras";
import type { Stage } from "../Stage";
import { networkObjects } from "./registries";
import { handleError } from "./uncaughtErrors";

/** What the rooms below the display list need of the stage. */
export class StageServices implements StageHook {
  constructor(private readonly _stage: Stage) {}

  handleError(error: Error): boolean {
    return handleError(this._stage, error);
  }
  updateAfterEvent(): void {
    this._stage._picture.update();
  }
  setPublicScope(isProgram: boolean): boolean {
    // The scope is a number underneath, 1 for the program; any answer other than 1 comes back as
    // false.
    return setPublicScope(isProgram ? 1 : 0) === 1;
  }
  addNetworkObject(object: NetworkObject): void {
    networkObjects.add(object);
  }
  removeNetworkObject(object: NetworkObject): void {
    networkObjects.remove(object);
  }
  get isMouseDisabled(): boolean {
    return this._stage._pointer.isDisabled;
  }
  get isContextMenuOpen(): boolean {
    // With no context menu in extras, it counts as closed.
    return extras.contextMenu?.isOpen ?? false;
  }
  get frameNumber(): number {
    return frameClock.frame;
  }
  get frameRate(): number {
    return this._stage.frameRate;
  }
  get scale(): number {
    return this._stage._viewport.scale;
  }
  get isTurned(): boolean {
    return this._stage._orientation.isTurned;
  }
  get body(): HTMLElement {
    // Needs a page: while _page is null this throws.
    return this._stage._page!.inner;
  }
}
