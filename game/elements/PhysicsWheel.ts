import { register } from "zovir/model";
import { PhysicsMovie } from "../physics/PhysicsMovie";

export class PhysicsWheel extends PhysicsMovie {
  checkSwitchWith: PhysicsMovie[] = [];

  static {
    register(PhysicsWheel, "VurArev.MyPhysics::PhysicsWheel");
  }
}
