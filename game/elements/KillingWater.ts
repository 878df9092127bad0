import { register } from "zovir/model";
import type { Character } from "../creatures/Character";
import type { Contact } from "../physics/Contact";
import { PhysicsMovie } from "../physics/PhysicsMovie";
import { play } from "../sound/play";

/** The sea: nobody here can swim. */
export class KillingWater extends PhysicsMovie {
  override charKillAnimation = "angel";

  static {
    register(KillingWater, "VurArev::KillingWater");
  }

  override onContactChar(character: Character, _contact: Contact, isAdd: boolean): void {
    if (!isAdd || character.killed) return;
    character.die(this);
    play("water_splash1_now", character.x);
  }
}
