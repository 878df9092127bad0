/*
 * Stands for a character's second physics body and answers for it with the character's own values.
 * The character creates it, gives it the body and removes it; contacts and collision questions go
 * the other way, from here to the character.
 */
import type { Rectangle } from "zovir/geom";
import { register } from "zovir/model";
import type { Contact } from "../physics/Contact";
import type { Shape } from "../physics/engine/World";
import { PhysicsMovie } from "../physics/PhysicsMovie";
import type { Character } from "./Character";

/** The upper body of somebody tall: whatever happens to it happens to its owner. */
export class CharUpRect extends PhysicsMovie {
  static {
    register(CharUpRect, "VurArev::CharUpRect");
  }

  override get box(): Rectangle {
    return this.char.box;
  }

  override get pushable(): boolean {
    return false;
  }

  override get standable(): boolean {
    return false;
  }

  override get deadly(): boolean {
    return this.char.deadly;
  }

  override get hurts(): boolean {
    return this.char.hurts;
  }

  constructor(readonly char: Character) {
    super("");
    this.classS = "CharUpRect";
    this.classGeneral = char.classGeneral;
    this.choosesContacts = char.choosesContacts;
    this.hearsContacts = true;
    this.myAddMeInXml = false;
    this.setMouseEnbl(false);
  }

  /**
   * Hands on self, not the character: by it jumpingCharCollide tells the upper body from the
   * wheel, and lets it through whatever can be jumped through, even while the wheel lands there.
   */
  override ShouldCollide(other: PhysicsMovie, shape: Shape, self: PhysicsMovie): boolean {
    return this.char.ShouldCollide(other, shape, self);
  }

  override onContactMe(other: PhysicsMovie, contact: Contact, isAdd: boolean): void {
    if (this.char.state !== "killed") this.char.onContactMe(other, contact, isAdd);
  }
}
