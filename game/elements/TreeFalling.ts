import { register } from "zovir/model";
import { Character } from "../creatures/Character";
import type { Contact } from "../physics/Contact";
import type { Bounds } from "../physics/engine/World";
import { SCALE } from "../physics/GameSettings";
import type { PhysicsMovie, Use } from "../physics/PhysicsMovie";
import { playLoop } from "../sound/play";
import type { SoundFabric } from "../sound/SoundFabric";
import { PhysicsMorph } from "./PhysicsMorph";

/** In pixels: who leans on it and bounces a little still touches it. */
const NEAR = 8;
const bounds: Bounds = { left: 0, top: 0, right: 0, bottom: 0 };

/** Falls when all three push against it at the same time, and is a bridge then. */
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

  override onContactMe(other: PhysicsMovie, _contact: Contact, isAdd: boolean): void {
    const hero = Character.getChar(other);
    if (!this.isWhole || !isAdd || !hero?.isHero) return;
    this._touching.add(hero);
    for (const one of this._touching) if (!this.isAt(one)) this._touching.delete(one);
    if (this.physWorld.wumbas.every((one) => this._touching.has(one))) this.break();
  }

  private isAt({ radius, x }: Character): boolean {
    const { left, right } = this.myShapes[0].bounds(bounds);
    return x + radius + NEAR > left * SCALE && x - radius - NEAR < right * SCALE;
  }
}
