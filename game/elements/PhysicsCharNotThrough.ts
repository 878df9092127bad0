import { register } from "zovir/model";
import { PhysicsMovie } from "../physics/PhysicsMovie";

/** A wall that one does not see, and does not jump through from below. */
export class PhysicsCharNotThrough extends PhysicsMovie {
  static {
    register(PhysicsCharNotThrough, "VurArev.MyPhysics::PhysicsCharNotThrough");
  }

  constructor(id: string) {
    super(id);
    this.jumpingThrough = false;
    this.hideInReality();
  }
}
