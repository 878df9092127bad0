import { register } from "zovir/model";
import { ControlModel } from "./ControlModel";

/** What a joystick or a camera pad tells the game, and how its knob is drawn. */
export class StickModel extends ControlModel {
  /** From -1 to 1, to the right and down. */
  x = 0;
  y = 0;
  /** In degrees: 0 to the right, 90 down. */
  angle = 0;
  viewAngle = 0;
  /** From the middle of the pad, as a share of half its size. */
  viewDistance = 0;
  verticalMove = true;
  horizontalMove = true;

  static {
    register(StickModel, "com.varnokware.models.controls::StickModel", { plain: true });
  }
}
