/*
 * Draws a steering wheel over its background and turns it to the model's viewAngle.
 */
import { register } from "zovir/model";
import type { WheelRotateModel } from "../models/WheelRotateModel";
import { BaseComponent, partOf } from "./BaseComponent";
import { TurningPart } from "./TurningPart";

export class DevWheelRotate extends BaseComponent<WheelRotateModel> {
  /**
   * The middle is measured once, here, from the wheel's place and size; each later turn goes
   * around it.
   */
  private readonly _wheel = new TurningPart(partOf(this.skin, "btnWheel"));

  static {
    register(DevWheelRotate, "com.varnokware.themes.developer::DevWheelRotate");
  }

  protected override paint(): void {
    this.show(partOf(this.skin, "bg"), this.heldLook);
    this.show(partOf(this.skin, "btnWheel"), this.heldLook);
    this._wheel.turn(this.model.viewAngle);
  }
}
