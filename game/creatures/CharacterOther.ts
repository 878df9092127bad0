import type { MovieClip } from "zovir/display";
import { Point } from "zovir/geom";
import { register } from "zovir/model";
import { getTimer } from "zovir/utils";
import { Cor } from "../framework/Cor";
import type { CharacterHero } from "../heroes/CharacterHero";
import type { Contact } from "../physics/Contact";
import { boxOf, type Peril, type PhysicsMovie } from "../physics/PhysicsMovie";
import { play, playLoop } from "../sound/play";
import type { SoundFabric } from "../sound/SoundFabric";
import { Character } from "./Character";

/** Creatures walk at two thirds of a hero's speed. */
const SLOWER = 1.5;
/** Squared, in metres a second: a crate that only leans on somebody does him no harm. */
const HITS = 4;
/** In milliseconds. */
const CRY_PAUSE = 2000;

const isFast = ({ velocityX, velocityY }: PhysicsMovie): boolean =>
  velocityX ** 2 + velocityY ** 2 > HITS;

const isSet = (request: string): boolean => request !== "" && request !== "0";

/**
 * Somebody who lives in a level. He walks to and fro, catches or shoots heroes, and has a weakness.
 * Level designers set most of it.
 */
export class CharacterOther extends Character {
  static readonly _KILLED = "killed";
  static readonly _CATCH = "catch";
  static readonly _SHOOT = "shoot";
  static readonly _ANGRY = "angry";
  static readonly _EAT = "eat";

  /** In pixels, first to the left; 0: he stays. */
  rangeX = 0;
  /** 0: nothing that touches him can beat him. */
  killing = 1;
  /** The name of the element whose touch beats him, however soft. */
  dieFrom = "";
  /** 0: he only pushes heroes away. */
  heKills = 1;
  /** 1: what beats him is gone too. */
  delKiller = 0;
  start_frame = "0";
  sndKill = "0";
  sndShoot = "0";
  sndKilled = "0";
  sndGo = "0";
  /** Of the clip that shoots, counted from 0. */
  frameShoot = 0;
  override objInfoParams: string[] = [
    ..."x y scaleX scaleY rotation rangeX killing dieFrom id heKills delKiller".split(" "),
    ..."start_frame sndKill sndShoot".split(" "),
  ];
  override startIndexForPanel = 5;
  override speed = this.initialSpeed / SLOWER;
  protected curSide = -1;
  /** He has got one hero; the others may pass. */
  protected killedHero = false;
  private _cryTime = Number.NEGATIVE_INFINITY;
  private _steps: SoundFabric | null = null;
  /** From where he walks to and fro, in pixels. */
  private _home = Number.NaN;
  /** Where his shots fly, in the level, from left to right. */
  private _shots: { readonly from: Point; readonly to: Point } | null = null;

  static {
    register(CharacterOther, "VurArev::CharacterOther");
  }

  override get deadly(): boolean {
    return this.isDangerous && this.heKills !== 0;
  }

  override get hurts(): boolean {
    return this.isDangerous && this.heKills === 0;
  }

  /** Where he walks to and fro, and where he shoots. */
  override get perils(): readonly Peril[] {
    const { radius, rangeX, y } = this;
    const perils: Peril[] = [];
    if (this.isDangerous && rangeX !== 0) {
      const ends = [this._home, this._home - rangeX];
      const [left, right] = [Math.min(...ends) - radius, Math.max(...ends) + radius];
      perils.push(boxOf(left, y - radius, right, y + radius));
    }
    if (this.state === CharacterOther._SHOOT && this._shots) {
      perils.push([this._shots.from, this._shots.to]);
    }
    return perils;
  }

  private get isDangerous(): boolean {
    return !this.killed && !this.killedHero && this.shouldKill();
  }

  constructor(type: string) {
    super(type);
    this.animParams = {
      killed: { cycled: false, stopEnd: true },
      angry: { cycled: false },
      catch: { cycled: false, stopEnd: true },
      eat: { cycled: false },
    };
    this.ani_mc.onEndHandler = () => this.onEndAnim();
  }

  override createMyObject(): void {
    super.createMyObject();
    this._home = this.x;
    if (this.state === null) this.state = Character._STAND;
    else this.goToSide();
    this.prepareShoot();
    if (isSet(this.start_frame)) this.state = this.start_frame;
  }

  override setEventListeners(on: boolean): void {
    super.setEventListeners(on);
    if (on) return;
    this.setShootHandler(false);
    this._steps = playLoop(false, this._steps, this.sndGo);
  }

  protected goToSide(): void {
    if (this.rangeX !== 0) this.go(new Point(this.x + this.curSide * this.rangeX, this.y));
  }

  protected onEndAnim(): void {
    if (this.shownAnimation === CharacterOther._ANGRY) this.showAnimation(Character._STAND);
  }

  /** He holds the hero now. */
  afterCatch(_hero: CharacterHero): void {}

  override onContactMe(other: PhysicsMovie, contact: Contact, isAdd: boolean): void {
    super.onContactMe(other, contact, isAdd);
    if (this.state === CharacterOther._CATCH) this.stopPhysicsGo();
    else if (this.killing !== 0 && this.isBeatenBy(other)) {
      if (!this.killed) this.die(other);
    } else {
      const hero = Character.getChar(other);
      if (hero?.isHero && this.shouldKill() && !this.killedHero) this.touch(hero);
      // Whoever throws things at him sees that he minds, and that it does not help.
      const isHit = isAdd && !hero && isFast(other);
      if (isHit && this.isStanding) this.showAnimation(CharacterOther._ANGRY);
    }
  }

  private isBeatenBy(other: PhysicsMovie): boolean {
    if (this.dieFrom !== "" && other.classS === this.dieFrom) return true;
    return other.classS.includes("box") && isFast(other);
  }

  protected shouldKill(): boolean {
    return true;
  }

  protected touch(hero: Character): void {
    hero.die(this);
    if (hero.killed) this.killedHero = true;
    const now = getTimer();
    if (!isSet(this.sndKill) || now - this._cryTime <= CRY_PAUSE) return;
    this._cryTime = now;
    play(this.sndKill, this.x);
  }

  override die(killer: PhysicsMovie): void {
    super.die(killer);
    this.state = CharacterOther._KILLED;
    this.removeOnlyPhysics();
    if (this.delKiller === 0) return;
    killer.removeOnlyPhysics();
    killer.hideInReality();
  }

  protected override cantChangeState(): boolean {
    return this.state === CharacterOther._KILLED;
  }

  protected override statePreReaction(): boolean {
    const { state } = this;
    if (state === CharacterOther._SHOOT) this.setShootHandler(false);
    if (state === CharacterOther._KILLED && isSet(this.sndKilled)) play(this.sndKilled, this.x);
    if (isSet(this.sndGo)) {
      this._steps = playLoop(state === Character._GO, this._steps, this.sndGo, this.x);
    }
    return true;
  }

  protected override statePostReaction(): void {
    const { state } = this;
    if (state === CharacterOther._SHOOT) this.setShootHandler(true);
    if (state === CharacterOther._CATCH) this.stopPhysicsGo();
    if (!this.isStanding || this.rangeX === 0) return;
    // He has only just come into the level, or stood already.
    const isNews = this.prevState !== null && this.prevState !== Character._STAND;
    if (isNews) this.curSide = -this.curSide;
    this.goToSide();
  }

  /** The line in his clip is where he aims; it is not seen in play. */
  private prepareShoot(): void {
    const line = this.myMC.getChildByName("shootLine_mc");
    if (!line) return;
    line.visible = false;
    const turned = line.rotation;
    line.rotation = 0;
    const length = line.width;
    line.rotation = turned;
    const angle = (turned * Math.PI) / 180;
    const side = Math.sign(this.scaleX);
    const start = new Point(this.x + side * line.x, this.y + line.y);
    const end = new Point(
      start.x + side * length * Math.cos(angle),
      start.y + length * Math.sin(angle),
    );
    this._shots = start.x <= end.x ? { from: start, to: end } : { from: end, to: start };
  }

  private setShootHandler(on: boolean): void {
    const clip = this.myMC.in_mc.getChildByName("shooting_mc") as MovieClip | null;
    clip?.addFrameScript(this.frameShoot, on ? this.shootNow : null);
  }

  shootNow(): void {
    if (isSet(this.sndShoot)) play(this.sndShoot, this.x);
    for (const hero of this.physWorld.wumbas) {
      if (hero.killed || !this.isInFire(hero)) continue;
      this.charKillAnimation = "angel";
      hero.die(this);
    }
  }

  private isInFire(hero: CharacterHero): boolean {
    if (!this._shots) return false;
    const { from, to } = this._shots;
    if (hero.x < from.x || hero.x > to.x) return false;
    const y = from.y + ((hero.x - from.x) / (to.x - from.x)) * (to.y - from.y);
    return hero.myMC.hitTestPoint(Cor.corX(hero.x), Cor.corY(y), true);
  }
}
