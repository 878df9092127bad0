import type { MovieClip } from "zovir/display";
import { register } from "zovir/model";
import { random } from "../framework/random";
import { PhysicsMovie } from "../physics/PhysicsMovie";
import { play } from "../sound/play";

/** Bursts on whatever it hits. While it lies in the sling it is hidden, and nothing happens to it. */
export class SlingShotStone extends PhysicsMovie {
  private _isWhole = true;

  static {
    register(SlingShotStone, "VurArev::SlingShotStone");
  }

  override setEventListeners(on: boolean): void {
    super.setEventListeners(on);
    this.setContactListeners(on);
  }

  override createMyObject(): void {
    super.createMyObject();
    this.aBody?.setBullet(true);
    this.aBody?.hold(true);
  }

  override throwMe(x: number, y: number, strength: number): void {
    this.aBody?.hold(false);
    super.throwMe(x, y, strength);
  }

  /** They crowd around the sling. */
  override isSolidFor(): boolean | undefined {
    return this.visible ? undefined : false;
  }

  override onContactMe(): void {
    if (!this.visible || !this._isWhole) return;
    this._isWhole = false;
    this.removeOnlyPhysics();
    (this.myMC.getChildByName("in_mc") as MovieClip).gotoAndStop(2);
    play("hit_apple", this.x);
    this.scaleX *= 1 + 0.3 * random();
    this.scaleY = this.scaleX;
  }
}
