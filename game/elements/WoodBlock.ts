/*
 * Plays a knock when a block touches something while it moves fast enough up or down; a contact
 * with a CharacterOther counts from whatever side.
 */
import { register } from "zovir/model";
import { CharacterOther } from "../creatures/CharacterOther";
import type { Contact } from "../physics/Contact";
import { PhysicsMovie } from "../physics/PhysicsMovie";
import { Impacts } from "../sound/Impacts";

const PAUSE = 100;

/** Crates and barrels: they knock when they land. */
export class WoodBlock extends PhysicsMovie {
  private readonly _impacts = new Impacts();

  static {
    register(WoodBlock, "VurArev::WoodBlock");
  }

  override setEventListeners(on: boolean): void {
    super.setEventListeners(on);
    this.setContactListeners(on);
  }

  override onContactMe(other: PhysicsMovie, contact: Contact): void {
    const speed = Math.abs(this.velocityY);
    const isHit = contact.normalY < -0.9 || other.classGeneral === CharacterOther;
    if (!isHit || speed <= 1) return;
    // The sign matters here: 3 gives wood_box_fall, while 1.5 and -3 both give wood_box_fall2.
    const request = this.velocityY > 2 ? "wood_box_fall" : "wood_box_fall2";
    this._impacts.play(request, this.x, speed, PAUSE);
  }
}
