import { register } from "zovir/model";
import { Character } from "../creatures/Character";
import type { Contact } from "../physics/Contact";
import type { PhysicsMovie, Use } from "../physics/PhysicsMovie";
import { playLoop } from "../sound/play";
import type { SoundFabric } from "../sound/SoundFabric";
import { PhysicsMorph } from "./PhysicsMorph";

const FRIENDS = 3;
/** In pixels: so far one may bounce off it and still lean on it. */
const LEANS = 30;

/** Falls when all three push against it, and is a bridge then. */
export class TreeFalling extends PhysicsMorph {
  protected override soundCrack = "wood_fault_sound";
  /** Where each of them touched it last. */
  private readonly _touching = new Map<Character, number>();
  private _waterfall: SoundFabric | null = null;

  static {
    register(TreeFalling, "VurArev::TreeFalling");
  }

  override setEventListeners(on: boolean): void {
    super.setEventListeners(on);
    this._waterfall = playLoop(on, this._waterfall, "waterfall_loop");
  }

  override get use(): Use {
    return this.isWhole ? "visit" : "";
  }

  override onContactMe(other: PhysicsMovie, _contact: Contact, isAdd: boolean): void {
    const character = Character.getChar(other);
    if (!this.isWhole || !character?.isHero) return;
    if (!isAdd) return;
    this._touching.set(character, character.x);
    const leaning = [...this._touching].filter(([one, x]) => Math.abs(one.x - x) < LEANS);
    if (leaning.length === FRIENDS) this.break();
  }
}
