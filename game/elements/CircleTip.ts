import { register } from "zovir/model";
import { Tip } from "./Tip";

/** A ring around something. It stays when other hints come. */
export class CircleTip extends Tip {
  static {
    register(CircleTip, "VurArev::CircleTip");
  }

  override get givesWay(): boolean {
    return false;
  }
}
