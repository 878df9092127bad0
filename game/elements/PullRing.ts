import { Event } from "zovir/events";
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

  override mouseDown(): void {
    // A finger chooses the hero and presses in one.
    this.physWorld.readPointer();
    const hero = this.physWorld.currentWumba;
    // One more tap than it needs is no order to go there.
    if (this.isSpent && this.isOverWater && !hero?.isSpecialState) return;
    const isInVain = !this.buttonMode && !this.isSpent && this.isOverWater;
    // Who aims, or is about to form a chain, means just this ring.
    if (!isInVain || !hero || hero.throw_mc || hero.gathering) {
      super.mouseDown();
      return;
    }
    this.dispatchEvent(new Event(PhysicsSwitcher.EVENT_WANTED));
    // Who can lead a chain steps forward, with his picture.
    if (this.physWorld.wumbas.some((one) => one.offer("hang"))) return;
    for (const one of this.physWorld.party.members) if (one.isGoState) one.end();
    hero.moods.refuse("#far3");
  }

  get isOverWater(): boolean {
    const { left, right, bottom } = this.hit_mc.getBounds(this.parent);
    const [x, y, end] = [(left + right) / 2, bottom, AREA.height].map((one) => one / SCALE);
    const below = this.physWorld.m_world.look(x, y, x, end, ({ body }) => body.isStatic);
    return below?.shape.body.userData instanceof KillingWater;
  }
}
