import { register } from "zovir/model";
import { Character } from "../creatures/Character";
import type { Contact } from "../physics/Contact";
import type { PhysicsMovie, Use } from "../physics/PhysicsMovie";
import { playLoop } from "../sound/play";
import type { SoundFabric } from "../sound/SoundFabric";
import { PhysicsMorph } from "./PhysicsMorph";

/** In pixels, from its middle: there three stand behind each other. */
const ROW = 70;

/** Falls when all three push against it, and is a bridge then. */
export class TreeFalling extends PhysicsMorph {
  protected override soundCrack = "wood_fault_sound";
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

  override get brittle(): boolean {
    return false;
  }

  /** Each of them leans on it, as on a crate. */
  override get pushable(): boolean {
    return this.isWhole;
  }

  /** A friend who finds no room at the tree pushes those before him, and helps as well. */
  override onContactMe(other: PhysicsMovie, _contact: Contact, isAdd: boolean): void {
    if (!this.isWhole || !isAdd || !Character.getChar(other)?.isHero) return;
    if (this.physWorld.wumbas.every(({ x }) => Math.abs(x - this.x) < ROW)) this.break();
  }
}
