import { register } from "zovir/model";
import { AREA } from "../framework/Cor";
import { SCALE } from "../physics/GameSettings";
import { KillingWater } from "./KillingWater";
import { PhysicsSwitcher } from "./PhysicsSwitcher";

/** Hangs on a rope. Over the water only a chain of friends reaches it: nobody walks in for it. */
export class PullRing extends PhysicsSwitcher {
  override classGeneral = PhysicsSwitcher;

  static {
    register(PullRing, "VurArev::PullRing");
  }

  get isOverWater(): boolean {
    const { left, right, bottom } = this.hit_mc.getBounds(this.parent);
    const [x, y, end] = [(left + right) / 2, bottom, AREA.height].map((one) => one / SCALE);
    const below = this.physWorld.m_world.look(x, y, x, end, ({ body }) => body.isStatic);
    return below?.shape.body.userData instanceof KillingWater;
  }
}
