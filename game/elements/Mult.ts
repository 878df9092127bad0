import { register } from "zovir/model";
import { PhysicsMovie } from "../physics/PhysicsMovie";

export class Mult extends PhysicsMovie {
  static {
    register(Mult, "VurArev::Mult");
  }

  stopMult(): void {}
}
