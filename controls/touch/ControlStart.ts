/*
 * Turns a click on the quick panel into a key press. Since hitTest refuses touches, the click
 * handler sends the key itself instead of going through the holding and repeating of KeyControl.
 */
import { KeyboardEvent } from "zovir/events";
import { register } from "zovir/model";
import { Keyboard } from "zovir/ui";
import { GamepadConstants } from "../GamepadConstants";
import { Utils } from "../Utils";
import { KeyControl, keyModel } from "./KeyControl";
import { quickPanel } from "./quickPanel";

const { CONTROL_POSITION_TYPE_AUTO, CONTROL_TYPE_START_BUTTON } = GamepadConstants;

/** A key that the runtime's quick panel presses. It is not seen, and no finger reaches it. */
export class ControlStart extends KeyControl {
  static {
    register(ControlStart, "com.varnokware.controls::ControlStart", { plain: true });
  }

  constructor(
    position: string = CONTROL_POSITION_TYPE_AUTO,
    keyCode = Keyboard.ENTER,
    controlID = -1,
  ) {
    const reach = { area: "controlHitArea", sides: 0 } as const;
    super(keyModel(position), CONTROL_TYPE_START_BUTTON, keyCode, controlID, reach);
    // Asked for once: a panel that comes later is not listened to.
    quickPanel()?.on("click", () => this._tap());
  }

  override hitTest(): boolean {
    return false;
  }

  private _tap(): void {
    // Read at each click, so a later change of the flags or the key code counts.
    const { enabled, visible, keyCode } = this.model;
    if (!enabled || !visible || !Utils.isMobile() || !quickPanel()?.showed) return;
    // Down and up in one go, without HeldKey, so nothing repeats.
    this.sendKey(KeyboardEvent.KEY_DOWN, keyCode);
    this.sendKey(KeyboardEvent.KEY_UP, keyCode);
  }
}
