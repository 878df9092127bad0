import type { DisplayObject } from "zovir/display";
import { register } from "zovir/model";
import { CharacterOther } from "../creatures/CharacterOther";
import { Cor } from "../framework/Cor";
import type { PhysicsMovie } from "../physics/PhysicsMovie";
import { play } from "../sound/play";
import { PhysicsMovedBy } from "./PhysicsMovedBy";

/** The loose ball is so light that a hero can push it. */
const LOOSE = 0.1;
/** In pixels. */
const RADIUS = 17;

/** The ball of a crane: driven into somebody, it beats him and sets the crate beside him free. */
export class ChainPirat extends PhysicsMovedBy {
  private _box: PhysicsMovie | null = null;
  private _hasStruck = false;

  static {
    register(ChainPirat, "VurArev::ChainPirat");
  }

  override createMyObject(): void {
    super.createMyObject();
    this._box = this.physWorld.getPairById(this, "box5");
  }

  /** What its chain hangs past notices nothing. */
  override touches(place: DisplayObject): boolean {
    return place.hitTestPoint(Cor.corX(this.x), Cor.corY(this.y + RADIUS));
  }

  /** Friends fly off, and a tower of them falls apart; at rest it hurts nobody. */
  private _knock(): void {
    if (this._MoveX === 0 && this._MoveY === 0) return;
    for (const hero of this.physWorld.wumbas) {
      if (hero.Visible && !hero.killed && this.touches(hero)) hero.die(this);
    }
  }

  override onEF(): void {
    super.onEF();
    this._knock();
    const victim = this._hasStruck ? null : this.physWorld.getClassG(CharacterOther)[0];
    if (!victim || !this.touches(victim)) return;
    this._hasStruck = true;
    this.myMC.gotoAndStop(2);
    victim.die(this);
    play("wood_crash vol=0.4", this.x);
    this._box?.changeDensity(LOOSE);
    this._box?.myMC.gotoAndStop("light");
  }
}
