import { register } from "zovir/model";
import { PhysicsMovie } from "../physics/PhysicsMovie";

/**
 * Makes one ground of the static elements that it overlaps: heroes on it go together. A level lists
 * it before its members, or their bodies are made before `restitute` reaches them.
 */
export class PhysicsGroundsGroup extends PhysicsMovie {
  /** Only its outline counts. */
  override collideMyBits = 0;
  together = 1;
  /** 1: heroes can hang from it. */
  hang = 0;
  /** 0: nothing bounces on it. */
  restitute = 1;
  override objInfoParams: string[] = [...this.objInfoParams, "together", "hang", "restitute"];

  static {
    register(PhysicsGroundsGroup, "VurArev.MyPhysics::PhysicsGroundsGroup");
  }

  override createMyObject(): void {
    super.createMyObject();
    this.together = 1;
    for (const member of this.physWorld.physObjs) {
      if (member === this || member.myDensity !== 0 || !this.hitTestObject(member)) continue;
      member.myGroundGroup = this.uniqueId;
      member.canHang = this.hang !== 0;
      if (this.restitute === 0) member.myRestitution = 0;
    }
  }
}
