/*
 * Makes a key that is held by taps: the state flips when a finger leaves, and only each second
 * release reaches KeyControl.
 */
import { register } from "zovir/model";
import { Keyboard } from "zovir/ui";
import { GamepadConstants } from "../GamepadConstants";
import { NO_TOUCH } from "../models/ControlModel";
import { KeyControl, keyModel } from "./KeyControl";

const { CONTROL_POSITION_TYPE_AUTO, CONTROL_TYPE_CHECK_BOX } = GamepadConstants;

/** A key that stays down after the first tap and comes up with the second. */
export class ControlCheckBox extends KeyControl {
  private _pressed = false;

  static {
    register(ControlCheckBox, "com.varnokware.controls::ControlCheckBox", { plain: true });
  }

  constructor(position: string = CONTROL_POSITION_TYPE_AUTO, keyCode = Keyboard.S, controlID = -1) {
    const reach = { area: "controlHitArea", sides: 1 } as const;
    super(keyModel(position), CONTROL_TYPE_CHECK_BOX, keyCode, controlID, reach);
  }

  /**
   * Changes on the release, so it is still false while the first tap is down.
   */
  get selected(): boolean {
    return this._pressed;
  }

  override onMouseUp(x: number, y: number, touchID: number): void {
    this._pressed = !this._pressed;
    if (!this._pressed) {
      super.onMouseUp(x, y, touchID);
      return;
    }
    // The key stays down without its release being passed on, but it must not go on repeating with
    // no finger there.
    this.key.stopRepeating();
    // The finger is gone although the key is held; BaseControl's hitTest refuses new touches until
    // this is freed.
    this.model.touchPointID = NO_TOUCH;
  }
}
