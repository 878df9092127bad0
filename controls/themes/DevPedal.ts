/*
 * Draws a gas and a brake pedal from one skin. The constructor settles which side each lies on;
 * each paint then gives both the looks of their buttons and turns the arrow on the gas to the
 * model's viewAngle.
 */
import { register } from "zovir/model";
import { GamepadConstants } from "../GamepadConstants";
import type { GUIModel } from "../models/GUIModel";
import type { PedalModel } from "../models/KeyPadModel";
import { BaseComponent, partOf } from "./BaseComponent";
import { TurningPart } from "./TurningPart";

/** Gas and brake. They are drawn for the right thumb; for the left one they change sides. */
export class DevPedal extends BaseComponent<PedalModel> {
  private readonly _gas = partOf(this.skin, "pedalGas");
  private readonly _brake = partOf(this.skin, "pedalBrake");
  private readonly _dial = new TurningPart(partOf(this._gas, "btnArrow"));

  static {
    register(DevPedal, "com.varnokware.themes.developer::DevPedal");
  }

  constructor(model: PedalModel, gui: GUIModel) {
    super(model, gui);
    // With any position but the right one, the gas goes to the left edge and the brake ends at
    // minAreaWidth: 200 with a brake 80 wide puts it at x 120.
    if (model.position === GamepadConstants.CONTROL_POSITION_TYPE_RIGHT) return;
    this._gas.x = 0;
    this._brake.x = gui.minAreaWidth - this._brake.width;
  }

  protected override paint(): void {
    const { gas, brake } = this.model.buttons;
    this.show(partOf(this._gas, "bg"), gas);
    this.show(partOf(this._gas, "btnArrow"), gas);
    this._dial.turn(this.model.viewAngle);
    this.show(this._brake, brake);
  }
}
