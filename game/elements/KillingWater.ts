/*
 * Kills a character that begins to touch the water, then shows a splash at the surface and plays
 * its sound there.
 */
import { register } from "zovir/model";
import type { Character } from "../creatures/Character";
import type { Contact } from "../physics/Contact";
import { PhysicsMovie } from "../physics/PhysicsMovie";
import { play } from "../sound/play";
import { create } from "../symbols/create";

/** The sea: nobody here can swim. */
export class KillingWater extends PhysicsMovie {
  override charKillAnimation = "angel";

  static {
    register(KillingWater, "VurArev::KillingWater");
  }

  override get deadly(): boolean {
    return true;
  }

  override onContactChar(character: Character, _contact: Contact, isAdd: boolean): void {
    // The end of a contact does nothing, and a body already killed that drifts in makes no splash.
    if (!isAdd || character.killed) return;
    character.die(this);
    // The splash takes its height from the water's upper edge, since the character may already be
    // below it.
    const { top } = this.myMC.getBounds(this.parent);
    this.addChildExt(this.physWorld, create("mc_splash"), character.x, top);
    play("water_splash1_now", character.x);
  }
}
