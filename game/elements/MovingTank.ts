import type { MovieClip } from "zovir/display";
import { register, trace } from "zovir/model";
import { CharacterOther } from "../creatures/CharacterOther";
import type { CharacterHero } from "../heroes/CharacterHero";
import { SCALE } from "../physics/GameSettings";
import type { PhysicsMovie } from "../physics/PhysicsMovie";
import { play, playLoop } from "../sound/play";
import { create } from "../symbols/create";
import { PhysicsMovedBy } from "./PhysicsMovedBy";

interface Mark {
  readonly x: number;
  readonly y: number;
}

/** What the two carts carry, and where they find it; in pixels: how near is there. */
const CARTS = {
  tank: { source: "water_n", rail: "water_tank_line", reach: 30 },
  tank_fruit: { source: "fruits", rail: "fruit_tank_line", reach: 20 },
} as const;
/** Of the cart's middle over the rail. */
const OVER_RAIL = 5;
/** From its middle to each wheel, and to where it would stand over the end of its rail. */
const [WHEEL, HALF] = [20, 35];
/** In pixels to each side: who stands so near below gets wet. */
const SPLASH = 45;
/** In seconds: so long the water takes down to whoever stands below. */
const FALLS = 0.4;
/** In seconds. */
const SHIVERS = 2;
/** How far before the beak, and how exactly. */
const BEAK = { x: 45, near: 5 };
const MEALS = 2;

/** Of full drive, by which a loaded cart gets faster with each frame. */
const GAINS = 0.02;

/** A cart on a rail, driven by a wheel. It fills under its source, and tips when its switch says so. */
export class MovingTank extends PhysicsMovedBy {
  override collideMyBits = 0;
  /** 1: it has fallen over. Its switch sets it upright, and once it is full it rolls down by itself. */
  tipped = 0;
  override objInfoParams: string[] = [...this.objInfoParams, "tipped"];
  private readonly _cart = CARTS[this.classS === "tank_fruit" ? "tank_fruit" : "tank"];
  private readonly gear_mc = this.myMC.getChildByName("gear_mc") as MovieClip | null;
  private _source: PhysicsMovie | null = null;
  private _beak: CharacterOther | null = null;
  private _rail: Mark[] = [];
  /** Of its rail. */
  private _ends = [0, 0];
  private _isFull = false;
  private _isOff = false;
  private _isDriven = false;
  private _pace = 0;
  private _feedings = 0;
  private _wayToBeak = 0;
  private _leaves: MovieClip | null = null;

  static {
    register(MovingTank, "VurArev::MovingTank");
  }

  override createMyObject(): void {
    super.createMyObject();
    this._source = this.need(this._cart.source);
    const beaks = this.physWorld.getClassG(CharacterOther);
    this._beak = beaks.find(({ classS }) => classS === "duck_bill") ?? null;
    this._isOff = this.tipped !== 0;
    const rail = this.need(this._cart.rail);
    if (rail) {
      rail.visible = false;
      const { left, right } = rail.getBounds(this.parent);
      this._ends = [left + HALF, right - HALF];
      this._rail = marksOf(rail);
      this.followRail(this.x);
    }
    this.isFull = false;
  }

  get isFull(): boolean {
    return this._isFull;
  }

  set isFull(value: boolean) {
    this._isFull = value;
    this.myMC.gotoAndStop(`${this._isOff ? "off_" : ""}${value ? "full" : "empty"}`);
    if (value && !this._isOff && this.classS === "tank_fruit") this.dropLeaves();
  }

  private dropLeaves(): void {
    this.removeLeaves();
    const leaves = create("mc_leaves");
    this._leaves = leaves;
    leaves.in_mc.addFrameScript(leaves.in_mc.totalFrames - 1, () => this.removeLeaves());
    this.addChildExt(this.physWorld, leaves, this.x - 5, this.y + 80);
    play("hit_apple", this.x);
  }

  private removeLeaves(): void {
    this._leaves?.parent?.removeChild(this._leaves);
    this._leaves = null;
  }

  /** A wheel sends its turn as the second value: what makes lifts go up rolls this one to the left. */
  override moveByControl(x: number, drive: number): void {
    const [first, last] = this._ends;
    const isAtEnd = (this.x > last && drive > 0) || (this.x < first && drive < 0);
    super.moveByControl(isAtEnd ? 0 : drive, isAtEnd ? 0 : x);
    if (isAtEnd || drive === 0) return;
    this._isDriven = true;
    this.gear_mc?.play();
    this.followRail(this.x + drive);
  }

  /** Both wheels stay on it: it tilts as the rail does. */
  private followRail(x: number): void {
    if (this._rail.length < 2 || !this.aBody) return;
    const [back, front] = [this.railAt(x - WHEEL), this.railAt(x + WHEEL)];
    const y = (back + front) / 2 + OVER_RAIL;
    this.setPos({ x: this.aBody.x * SCALE, y }, Number.NaN, false);
    this.myMC.rotation = (Math.atan2(front - back, 2 * WHEEL) * 180) / Math.PI;
  }

  private railAt(x: number): number {
    const found = this._rail.findIndex((mark) => mark.x >= x);
    const end = Math.max(1, found === -1 ? this._rail.length - 1 : found);
    const [from, to] = [this._rail[end - 1], this._rail[end]];
    return from.y + ((x - from.x) / (to.x - from.x)) * (to.y - from.y);
  }

  /** What it carried may be eaten on the way: it goes on to the end. */
  private rollDown(): void {
    const isOff = this._isFull || this._feedings > 0;
    this._pace = isOff ? Math.min(1, this._pace + GAINS) : 0;
    this.moveByControl(0, this._pace);
  }

  private feed(): void {
    const beak = this._beak;
    if (!beak) return;
    const way = this.x - beak.x - BEAK.x * Math.sign(beak.scaleX);
    // A fast cart is past him within a frame.
    const isThere = Math.abs(way) <= BEAK.near || way * this._wayToBeak < 0;
    this._wayToBeak = way;
    if (!isThere || !this._isFull || this._feedings >= MEALS) return;
    this._feedings++;
    this.isFull = false;
    beak.showAnimation("stand");
    beak.die(this);
    play("water_splash1 delay=1.3", beak.x + 100);
    play("tribe_eat offset=0.2", beak.x);
  }

  override contactMySwitch(): void {
    trace("tank switch");
    this._isOff = !this._isOff;
    this.isFull = this._isFull;
    if (!this._isOff || !this._isFull) return;
    this._isFull = false;
    play("water_splash1", this.x);
    if (this.classS !== "tank") return;
    const isUnder = ({ x }: PhysicsMovie): boolean => Math.abs(x - this.x) < SPLASH;
    for (const creature of this.physWorld.getInherited(CharacterOther).filter(isUnder)) {
      this.funcLater(() => this.wash(creature), FALLS, []);
    }
    for (const hero of this.physWorld.wumbas) {
      this.funcLater(() => isUnder(hero) && this.chill(hero), FALLS, []);
    }
  }

  /** Friends only shiver for a while. */
  private chill(hero: CharacterHero): void {
    if (!hero.isStanding) return;
    hero.showAnimation("afraid");
    const getWarm = (): void => {
      if (hero.shownAnimation === "afraid") hero.showAnimation("stand");
    };
    this.funcLater(getWarm, SHIVERS, []);
  }

  private wash(creature: CharacterOther): void {
    if (creature.state === "killed") return;
    creature.die(this);
    creature.showAnimation("killed_water");
    const isTribesman = creature.classS === "tribesman4";
    const request = isTribesman ? "tribe_run_loop vol=2" : "step1_loop delay=1 vol=2";
    const steps = playLoop(true, null, request, creature.x);
    this.funcLater(() => playLoop(false, steps, request), isTribesman ? 1.5 : 2.5, []);
  }

  override setEventListeners(on: boolean): void {
    super.setEventListeners(on);
    if (!on) this.removeLeaves();
  }

  override onEF(): void {
    super.onEF();
    const source = this._source;
    const isUnderSource = source && Math.abs(source.x - this.x) < this._cart.reach;
    if (isUnderSource && !this._isFull && !this._isOff) {
      this.isFull = true;
      // It never comes back for more.
      if (this.tipped) source.visible = false;
    }
    if (this.tipped) this.rollDown();
    this.feed();
    if (!this._isDriven) this.gear_mc?.stop();
    this._isDriven = false;
  }
}

/** The children "p1", "p2" …, from left to right, as places in the level. */
function marksOf({ myMC, x, y, scaleX, scaleY }: PhysicsMovie): Mark[] {
  const marks: Mark[] = [];
  for (let i = 1; ; i++) {
    const mark = myMC.getChildByName(`p${i}`);
    if (!mark) return marks.sort((a, b) => a.x - b.x);
    marks.push({ x: x + mark.x * scaleX, y: y + mark.y * scaleY });
  }
}
