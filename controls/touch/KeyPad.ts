/*
 * Keeps a set of named buttons, each with its own finger, state and repeating key. The finger's ID
 * in the model is the one record of who holds what: press writes it, onMouseUp clears it, and the
 * questions about held or free buttons are answered from it. Subclasses decide which button lies
 * under a finger, and call press or slideTo. Key events only change the state of the button with
 * that code.
 */
import { register, uint } from "zovir/model";
import { EventsInternal } from "../events/EventsInternal";
import { type ButtonState, ButtonsState } from "../models/buttonNames";
import { NO_TOUCH } from "../models/ControlModel";
import type { KeyPadModel, PadButton } from "../models/KeyPadModel";
import { BaseControl } from "./BaseControl";
import { HeldKey } from "./HeldKey";

/** Several keys side by side, each with a finger of its own. A finger may slide from key to key. */
export abstract class KeyPad<
  Name extends string,
  M extends KeyPadModel<Name>,
> extends BaseControl<M> {
  /**
   * Field initializers run after the base constructor, so the model is there. The names are taken
   * once: the set of buttons must be complete by then.
   */
  private readonly _names = Object.keys(this.model.buttons) as Name[];
  /**
   * One for each button, so that two held keys repeat and go up independently.
   */
  private readonly _keys = new Map(
    this._names.map((name) => [name, new HeldKey((type, code) => this.sendKey(type, code))]),
  );

  static {
    register(KeyPad, "com.varnokware.controls.base::KeyPad", { plain: true });
  }

  setButtonEnabled(keyCode: number, isEnabled: boolean): void {
    this._switch("enabled", keyCode, isEnabled);
  }

  setButtonVisible(keyCode: number, isVisible: boolean): void {
    this._switch("visible", keyCode, isVisible);
  }

  override isControlPressed(touchID: number): boolean {
    return this._held().some((name) => this.model.buttons[name].touchPointID === touchID);
  }

  override onMouseUp(_x: number, _y: number, touchID: number): void {
    // The list is a copy, so clearing a finger inside the loop does not upset it.
    for (const name of this._held()) {
      const button = this.model.buttons[name];
      if (button.touchPointID !== touchID) continue;
      button.touchPointID = NO_TOUCH;
      this.model.setState(name, ButtonsState.BUTTON_UP);
      this._keys.get(name)!.release();
    }
  }

  override letGo(): void {
    for (const name of this._held()) this.onMouseUp(0, 0, this.model.buttons[name].touchPointID);
  }

  override onKeyDown(keyCode: number): void {
    this._echo(keyCode, ButtonsState.BUTTON_DOWN);
  }

  override onKeyUp(keyCode: number): void {
    this._echo(keyCode, ButtonsState.BUTTON_UP);
  }

  protected setKeyCode(name: Name, keyCode: number): void {
    this.model.buttons[name].keyCode = uint(keyCode);
  }

  protected get fingers(): number {
    return this._held().length;
  }

  protected isFree(name: Name): boolean {
    return this._isOn(name) && this.model.buttons[name].touchPointID === NO_TOUCH;
  }

  /**
   * Does not ask whether the button is switched on; callers check that first, as slideTo does.
   */
  protected press(name: Name, touchID: number): void {
    const button = this.model.buttons[name];
    if (button.touchPointID !== NO_TOUCH) return;
    button.touchPointID = touchID;
    this.model.setState(name, ButtonsState.BUTTON_DOWN);
    this._keys.get(name)!.press(button.keyCode);
  }

  /** The finger leaves the button that it holds for this one, unless another finger is there. */
  protected slideTo(name: Name, touchID: number): void {
    // The state also covers a button pressed by a key event, and the one this finger already
    // holds, which therefore is not pressed anew at each move.
    if (this.model.buttons[name].state !== ButtonsState.BUTTON_UP) return;
    this.onMouseUp(0, 0, touchID);
    // Over a button that is switched off, the finger has let go of the old key and holds none.
    if (this._isOn(name)) this.press(name, touchID);
  }

  private _isOn(name: Name): boolean {
    const { enabled, visible } = this.model.buttons[name];
    return enabled && visible;
  }

  private _held(): Name[] {
    return this._names.filter((name) => this.model.buttons[name].touchPointID !== NO_TOUCH);
  }

  /**
   * If two buttons share a code, the first one answers for both.
   */
  private _named(keyCode: number): Name | undefined {
    return this._names.find((name) => this.model.buttons[name].keyCode === keyCode);
  }

  private _echo(keyCode: number, state: ButtonState): void {
    const name = this._named(keyCode);
    if (name !== undefined && this._isOn(name)) this.model.setState(name, state);
  }

  private _switch(flag: "enabled" | "visible", keyCode: number, value: boolean): void {
    const name = this._named(keyCode);
    if (name === undefined) return;
    const button: PadButton = this.model.buttons[name];
    if (button[flag] === value) return;
    button[flag] = value;
    this.model.tell(EventsInternal.CONTROL_STATE_CHANGE);
    // The flag is already off here, so _echo would skip this button; onMouseUp sets its state
    // directly.
    if (!value && button.touchPointID !== NO_TOUCH) this.onMouseUp(0, 0, button.touchPointID);
  }
}
