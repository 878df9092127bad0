import { register } from "zovir/model";
import { ControlModel } from "./ControlModel";

/** In degrees, 0 straight ahead, clockwise. */
export class WheelRotateModel extends ControlModel {
  angle = 0;
  /** Follows the angle with a little delay. */
  viewAngle = 0;

  static {
    register(WheelRotateModel, "com.varnokware.models.controls::WheelRotateModel", { plain: true });
  }
}
