import { register } from "zovir/model";
import { PhysicsSwitcher } from "./PhysicsSwitcher";

/** Hangs on a rope, and has to be held: who only flies against it does not pull it. */
export class PullRing extends PhysicsSwitcher {
  override classGeneral = PhysicsSwitcher;

  static {
    register(PullRing, "VurArev::PullRing");
  }

  override get flips(): boolean {
    return false;
  }
}
