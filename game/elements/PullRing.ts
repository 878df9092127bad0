import { register } from "zovir/model";
import { Character } from "../creatures/Character";
import type { PhysicsMovie } from "../physics/PhysicsMovie";
import { PhysicsSwitcher } from "./PhysicsSwitcher";
import { Thought } from "./Thought";

/** Hangs on a rope, and has to be held: who only flies against it does not pull it. */
export class PullRing extends PhysicsSwitcher {
  override classGeneral = PhysicsSwitcher;
  /** Who has just flown against it, and says so once. */
  private _slipped: PhysicsMovie | null = null;

  static {
    register(PullRing, "VurArev::PullRing");
  }

  override get flips(): boolean {
    return false;
  }

  protected override contact(other: PhysicsMovie): boolean {
    const isTouched = super.contact(other);
    const slips = isTouched && other instanceof Character && other.isHero && other.isFlying;
    if (slips && this._slipped !== other && !this.isSpent) Thought.say(other, "#slips19");
    if (slips) this._slipped = other;
    else if (this._slipped === other && !isTouched) this._slipped = null;
    return isTouched && !slips;
  }
}
