import { register } from "zovir/model";
import { Character } from "../creatures/Character";
import { Tweener } from "../framework/Tweener";
import type { Contact } from "../physics/Contact";
import type { PhysicsMovie } from "../physics/PhysicsMovie";
import { PhysicsCharNotThrough } from "./PhysicsCharNotThrough";

/** Of the contact's normal: what lies on top. */
const FROM_ABOVE = 0.9;
/** In seconds. On upright screens one sees so deep. */
const FADES = 0.6;

/** The end of the world: walls beside the picture, and a floor below it that nobody comes back from. */
export class PhysicsBorder extends PhysicsCharNotThrough {
  static {
    register(PhysicsBorder, "VurArev.MyPhysics::PhysicsBorder");
  }

  override get deadly(): boolean {
    return true;
  }

  constructor(id: string) {
    super(id);
    this.myAddMeInXml = false;
    this.charKillAnimation = "angel";
    this.hearsContacts = true;
  }

  override onContactMe(other: PhysicsMovie, contact: Contact): void {
    if (contact.normalY <= FROM_ABOVE) return;
    const character = Character.getChar(other);
    if (character?.isHero) {
      if (!character.killed) character.die(this);
      return;
    }
    other.removeOnlyPhysics();
    Tweener.add(other, { alpha: 0, time: FADES });
  }
}
