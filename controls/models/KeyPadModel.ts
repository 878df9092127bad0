import { register } from "zovir/model";
import { Keyboard } from "zovir/ui";
import { type ArrowName, type ButtonState, ButtonsState, type PedalName } from "./buttonNames";
import { ControlModel, NO_TOUCH } from "./ControlModel";

/** One of several buttons of a control. */
export interface PadButton {
  keyCode: number;
  state: ButtonState;
  touchPointID: number;
  enabled: boolean;
  visible: boolean;
}

/** A control with several buttons, each of which is a key. */
export class KeyPadModel<Name extends string> extends ControlModel {
  readonly buttons: Readonly<Record<Name, PadButton>>;

  static {
    register(KeyPadModel, "com.varnokware.models.controls::KeyPadModel", { plain: true });
  }

  constructor(position: string | undefined, keyCodes: Readonly<Record<Name, number>>) {
    super(position);
    const rows = Object.entries<number>(keyCodes).map(([name, keyCode]) => [
      name,
      upright(keyCode),
    ]);
    this.buttons = Object.fromEntries(rows);
  }

  setState(name: Name, state: ButtonState): void {
    this.buttons[name].state = state;
    this.tellChange({ type: name, state });
  }
}

function upright(keyCode: number): PadButton {
  return {
    keyCode,
    state: ButtonsState.BUTTON_UP,
    touchPointID: NO_TOUCH,
    enabled: true,
    visible: true,
  };
}

export class ArrowsModel extends KeyPadModel<ArrowName> {
  static {
    register(ArrowsModel, "com.varnokware.models.controls::ArrowsModel", { plain: true });
  }

  constructor(position?: string) {
    const { UP, LEFT, RIGHT, DOWN } = Keyboard;
    super(position, { up: UP, left: LEFT, right: RIGHT, down: DOWN });
  }
}

/** Degrees of the dial at rest, and for each hundredth of the speed. */
const REST_ANGLE = -90;
const DEGREES = 1.8;

export class PedalModel extends KeyPadModel<PedalName> {
  /** The dial's aim, and what it shows on its way there, from 0 to 100. */
  acceleration = 0;
  viewAcceleration = 0;

  static {
    register(PedalModel, "com.varnokware.models.controls::PedalModel", { plain: true });
  }

  constructor(position?: string) {
    super(position, { gas: Keyboard.UP, brake: Keyboard.DOWN });
  }

  get angle(): number {
    return speedToAngle(this.acceleration);
  }

  get viewAngle(): number {
    return speedToAngle(this.viewAcceleration);
  }
}

function speedToAngle(speed: number): number {
  return Math.trunc(speed * DEGREES + REST_ANGLE);
}
