/*
 * Draws a single gas pedal, whose background and arrow share one look, and turns the arrow to the
 * model's viewAngle.
 */
import { register } from "zovir/model";
import type { PedalModel } from "../models/KeyPadModel";
import { BaseComponent, partOf } from "./BaseComponent";
import { TurningPart } from "./TurningPart";

/** The dial on the pedal shows the speed. */
export class DevPedalGas extends BaseComponent<PedalModel> {
  private readonly _dial = new TurningPart(partOf(this.skin, "btnArrow"));

  static {
    register(DevPedalGas, "com.varnokware.themes.developer::DevPedalGas");
  }

  protected override paint(): void {
    // Enabled and visible are fixed here, so only buttonState can change the look.
    const look = { state: this.model.buttonState, enabled: true, visible: true };
    this.show(partOf(this.skin, "bg"), look);
    this.show(partOf(this.skin, "btnArrow"), look);
    this._dial.turn(this.model.viewAngle);
  }
}
