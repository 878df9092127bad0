/*
 * Ties one finger, one model and one HeldKey together. A touch marks the button as down and
 * presses the key; lifting the finger, or moving it out of reach, takes both back through
 * onMouseUp. Key events that come in through onKeyDown and onKeyUp change only the button's state.
 * Subclasses choose the model, the key and the reach.
 */
import type { Rectangle } from "zovir/geom";
import { register, uint } from "zovir/model";
import { EventsInternal } from "../events/EventsInternal";
import { GamepadConstants } from "../GamepadConstants";
import { ButtonsState } from "../models/buttonNames";
import { ControlModel } from "../models/ControlModel";
import { BaseControl } from "./BaseControl";
import { HeldKey } from "./HeldKey";

/** A finger that slides further from the middle of the area lets the key go. */
export interface Reach {
  readonly area: "controlHitArea" | "controlBounds";
  /** Times the longer side. */
  readonly sides: number;
}

/** Stands for one key. */
export abstract class KeyControl<M extends ControlModel = ControlModel> extends BaseControl<M> {
  protected readonly key = new HeldKey((type, keyCode) => this.sendKey(type, keyCode));

  static {
    register(KeyControl, "com.varnokware.controls.base::KeyControl", { plain: true });
  }

  constructor(
    model: M,
    controlType: string,
    keyCode: number,
    controlID: number,
    private readonly _reach: Reach,
  ) {
    super(model, controlType, controlID);
    this.setKeyCodes(keyCode);
  }

  /**
   * A key that is being held keeps its old code until it goes up, since HeldKey releases the code
   * that it was pressed with.
   */
  setKeyCodes(keyCode: number): void {
    this.model.keyCode = uint(keyCode);
    this.model.tell(EventsInternal.CONTROL_BUTTON_KEY_CHANGE);
  }

  override onMouseDown(x: number, y: number, touchID: number): void {
    super.onMouseDown(x, y, touchID);
    this.model.setButtonState(ButtonsState.BUTTON_DOWN);
    this.key.press(this.model.keyCode);
  }

  override onMouseMove(x: number, y: number, touchID: number): void {
    const area: Rectangle = this.model[this._reach.area];
    const distance = Math.hypot(x - area.x - area.width / 2, y - area.y - area.height / 2);
    // With sides at 0.5 and an area of 100 by 60, the reach is 50: a finger 50 from the middle
    // still holds, one at 51 lets go.
    const reach = Math.max(area.width, area.height) * this._reach.sides;
    if (distance > reach) this.onMouseUp(x, y, touchID);
  }

  override onMouseUp(x: number, y: number, touchID: number): void {
    super.onMouseUp(x, y, touchID);
    this.model.setButtonState(ButtonsState.BUTTON_UP);
    this.key.release();
  }

  /**
   * No key is sent from here, so an event that the control itself caused cannot start another.
   */
  override onKeyDown(keyCode: number): void {
    if (keyCode === this.model.keyCode) this.model.setButtonState(ButtonsState.BUTTON_DOWN);
  }

  override onKeyUp(keyCode: number): void {
    if (keyCode === this.model.keyCode) this.model.setButtonState(ButtonsState.BUTTON_UP);
  }
}

/** Single keys stand on the right unless the game says otherwise. */
export function keyModel(position: string): ControlModel {
  const { CONTROL_POSITION_TYPE_AUTO, CONTROL_POSITION_TYPE_RIGHT } = GamepadConstants;
  return new ControlModel(
    position === CONTROL_POSITION_TYPE_AUTO ? CONTROL_POSITION_TYPE_RIGHT : position,
  );
}
