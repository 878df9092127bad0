import { register } from "zovir/model";
import { PhysicsMovie } from "../physics/PhysicsMovie";

export class Ladder extends PhysicsMovie {
  static {
    register(Ladder, "VurArev::Ladder");
  }
}
