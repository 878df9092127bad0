import { register } from "zovir/model";
import { PhysicsMovie } from "../physics/PhysicsMovie";

/** Turns freely about its middle. */
export class PhysicsSwing extends PhysicsMovie {
  static {
    register(PhysicsSwing, "VurArev.MyPhysics::PhysicsSwing");
  }

  override get machine(): boolean {
    return true;
  }

  override createMyObject(): void {
    super.createMyObject();
    this.createPin();
  }
}
