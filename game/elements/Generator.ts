import { register } from "zovir/model";
import { PhysicsMovie } from "../physics/PhysicsMovie";

export class Generator extends PhysicsMovie {
  static {
    register(Generator, "VurArev.MyPhysics::Generator");
  }
}
