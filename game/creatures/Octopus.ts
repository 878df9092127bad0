import { register } from "zovir/model";
import { PhysicsMovie } from "../physics/PhysicsMovie";

export class Octopus extends PhysicsMovie {
  static {
    register(Octopus, "VurArev::Octopus");
  }

  begin(): void {}
}
