import { register } from "zovir/model";
import { Character } from "../creatures/Character";
import type { Contact } from "../physics/Contact";
import type { PhysicsMovie } from "../physics/PhysicsMovie";
import { playLoop } from "../sound/play";
import type { SoundFabric } from "../sound/SoundFabric";
import { PhysicsMorph } from "./PhysicsMorph";

const FRIENDS = 3;

/** Falls when all three push against it, and is a bridge then. */
export class TreeFalling extends PhysicsMorph {
  protected override soundCrack = "wood_fault_sound";
  private readonly _touching = new Set<Character>();
  private _waterfall: SoundFabric | null = null;

  static {
    register(TreeFalling, "VurArev::TreeFalling");
  }

  override setEventListeners(on: boolean): void {
    super.setEventListeners(on);
    this._waterfall = playLoop(on, this._waterfall, "waterfall_loop");
  }

  override onContactMe(other: PhysicsMovie, _contact: Contact, isAdd: boolean): void {
    const character = Character.getChar(other);
    if (!this.isWhole || !character?.isHero) return;
    if (isAdd) this._touching.add(character);
    else this._touching.delete(character);
    if (this._touching.size === FRIENDS) this.break();
  }
}
