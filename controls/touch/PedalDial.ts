import type { PedalModel } from "../models/KeyPadModel";
import { Easing } from "./Easing";

const FULL_SPEED = 100;

/** The dial of a gas pedal: up while the gas is held, and down again. */
export class PedalDial {
  private readonly _easing: Easing;

  constructor(
    private readonly _model: PedalModel,
    /** Otherwise the game alone moves the dial. */
    private readonly _isAutomatic: boolean,
    show: () => void,
  ) {
    this._easing = new Easing(
      () => _model.acceleration - _model.viewAcceleration,
      (by) => {
        _model.viewAcceleration += by;
        show();
      },
    );
  }

  follow(isGasHeld: boolean): void {
    if (this._isAutomatic) this.aim(isGasHeld ? FULL_SPEED : 0);
  }

  aim(acceleration: number): void {
    this._model.acceleration = acceleration;
    this._easing.start();
  }
}
