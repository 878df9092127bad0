import { register } from "zovir/model";
import { Character } from "../creatures/Character";
import { CharacterOther } from "../creatures/CharacterOther";
import { Cor } from "../framework/Cor";
import { GameSettings } from "../physics/GameSettings";
import type { PhysicsMovie } from "../physics/PhysicsMovie";
import { play } from "../sound/play";
import { PhysicsMovedBy } from "./PhysicsMovedBy";

/** So light that a hero can push it. */
const LOOSE = 0.1;

/** The ball of a crane: driven into somebody, it beats him and sets the crate beside him free. */
export class ChainPirat extends PhysicsMovedBy {
  /** It swings into whoever stands there; things are in its way. */
  override choosesContacts = true;
  override collideMaskBits: number = GameSettings.BITS_NOT_WATER_MASK - GameSettings.BITS_CHAR;
  private _box: PhysicsMovie | null = null;
  private _hasStruck = false;

  static {
    register(ChainPirat, "VurArev::ChainPirat");
  }

  override ShouldCollide(other: PhysicsMovie): boolean {
    return Character.getChar(other) === null;
  }

  override createMyObject(): void {
    super.createMyObject();
    this._box = this.physWorld.getPairById(this, "box5");
  }

  private isIn(character: Character): boolean {
    return character.myMC.hitTestPoint(Cor.corX(this.x), Cor.corY(this.y));
  }

  /** Friends fly off, and a tower of them falls apart; at rest it hurts nobody. */
  private knock(): void {
    if (this._MoveX === 0 && this._MoveY === 0) return;
    for (const hero of this.physWorld.wumbas) {
      if (hero.Visible && !hero.killed && this.isIn(hero)) hero.die(this);
    }
  }

  override onEF(): void {
    super.onEF();
    this.knock();
    const victim = this._hasStruck ? null : this.physWorld.getClassG(CharacterOther)[0];
    if (!victim || !this.isIn(victim)) return;
    this._hasStruck = true;
    this.myMC.gotoAndStop(2);
    victim.die(this);
    play("wood_crash vol=0.4", this.x);
    this._box?.changeDensity(LOOSE);
    this._box?.myMC.gotoAndStop("light");
  }
}
