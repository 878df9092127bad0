import { Point } from "zovir/geom";
import { register } from "zovir/model";
import { PhysicsMovie } from "../physics/PhysicsMovie";

/** In pixels, from its end: on the lower one somebody sits, onto the raised one he jumps. */
const SEAT = { low: 12, high: 31 };

/** Turns freely about its middle. */
export class PhysicsSwing extends PhysicsMovie {
  static {
    register(PhysicsSwing, "VurArev.MyPhysics::PhysicsSwing");
  }

  override get machine(): boolean {
    return true;
  }

  /** Friends go to its ends. */
  override seatAt(x: number): Point {
    const { left, right } = this.myMC.getBounds(this);
    const side = x < this.x ? -1 : 1;
    const angle = (this.rotation * Math.PI) / 180;
    const inside = side * angle > 0 ? SEAT.low : SEAT.high;
    const away = (side < 0 ? left + inside : right - inside) * this.scaleX;
    return new Point(this.x + away * Math.cos(angle), this.y + away * Math.sin(angle));
  }

  override createMyObject(): void {
    super.createMyObject();
    this.createPin();
  }
}
