/*
 * Starts a death when a contact begins; its end does nothing. What it tells others hangs on
 * charKillAnimation: with one set it is deadly, with null it only hurts, never both.
 */
import { register } from "zovir/model";
import type { Character } from "../creatures/Character";
import type { Contact } from "../physics/Contact";
import { PhysicsMovie } from "../physics/PhysicsMovie";

/** Whoever touches it pays for it. */
export class PhysicsDontTouch extends PhysicsMovie {
  static {
    register(PhysicsDontTouch, "VurArev.MyPhysics::PhysicsDontTouch");
  }

  override get deadly(): boolean {
    return this.charKillAnimation !== null;
  }

  override get hurts(): boolean {
    return this.charKillAnimation === null;
  }

  override onContactChar(character: Character, _contact: Contact, isAdd: boolean): void {
    if (isAdd) character.die(this);
  }
}
