/*
 * Turns contacts into sounds, chosen by what the stone meets and how fast the two are. Two stones
 * grind, in three sounds that take turns; hard things give a thud; anything else is silent.
 */
import { register } from "zovir/model";
import { PhysicsMovie } from "../physics/PhysicsMovie";
import { Impacts } from "../sound/Impacts";
import { PhysicsCharNotThrough } from "./PhysicsCharNotThrough";
import { PhysicsMorph } from "./PhysicsMorph";
import { PhysicsSwing } from "./PhysicsSwing";

const GRINDING = 4;
const GRINDS = 3;
const PAUSE = 500;
const HARD: readonly unknown[] = [PhysicsMovie, PhysicsCharNotThrough, PhysicsMorph, PhysicsSwing];

/** Boulders: they grind against each other and thud on the ground. */
export class Stone extends PhysicsMovie {
  override jumpingThrough = false;
  private readonly _impacts = new Impacts();
  private _grind = 0;

  static {
    register(Stone, "VurArev::Stone");
  }

  override setEventListeners(on: boolean): void {
    super.setEventListeners(on);
    this.setContactListeners(on);
  }

  override onContactMe(other: PhysicsMovie): void {
    const fall = Math.abs(this.velocityY);
    const fastest = Math.max(Math.abs(this.velocityX), fall);
    if (other instanceof Stone) {
      if (fastest <= GRINDING) return;
      const request = `rock_fray${this._grind + 1}`;
      // The turn passes only when the sound was really played, so a refused one is asked for
      // again: 1, 2, 3, then 1.
      if (this._impacts.play(request, this.x, fastest, 0)) this._grind = (this._grind + 1) % GRINDS;
    } else if (HARD.includes(other.classGeneral)) {
      const others = Math.max(Math.abs(other.velocityX), Math.abs(other.velocityY));
      // Either side may bring the speed: a stone at rest still thuds when something hits it at 2.
      if (fall > 1.5 || others > 1) {
        this._impacts.play("rock_fall_ground", this.x, fall, PAUSE, 0.5);
      }
    }
  }
}
