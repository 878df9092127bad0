import type { MovieClip } from "zovir/display";
import { register, trace } from "zovir/model";
import { CharacterOther } from "../creatures/CharacterOther";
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
/** In a second. */
const FRAMES = 24;
/** Of the cart's middle over the rail. */
const OVER_RAIL = 5;
/** In pixels, where a rail has no marks. */
const ENDS = [90, 540] as const;
/** How far before the beak, and how exactly. */
const BEAK = { x: 45, near: 5 };
const MEALS = 2;

/** A cart on a rail, driven by a wheel. It fills under its source, and tips when its switch says so. */
export class MovingTank extends PhysicsMovedBy {
  override collideMyBits = 0;
  private readonly _cart = CARTS[this.classS === "tank_fruit" ? "tank_fruit" : "tank"];
  private readonly gear_mc = this.myMC.getChildByName("gear_mc") as MovieClip | null;
  private _source: PhysicsMovie | null = null;
  private _beak: CharacterOther | null = null;
  private _rail: Mark[] = [];
  private _isFull = false;
  private _isOff = false;
  private _isDriven = false;
  private _feedings = 0;
  private _leaves: MovieClip | null = null;

  static {
    register(MovingTank, "VurArev::MovingTank");
  }

  override createMyObject(): void {
    super.createMyObject();
    this._source = this.need(this._cart.source);
    if (this.classS === "tank_fruit")
      this._beak = this.physWorld.getPairById(this, "duck_bill") as CharacterOther | null;
    const rail = this.need(this._cart.rail);
    if (rail) {
      rail.visible = false;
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
  override moveByControl(x: number, turn: number): void {
    const drive = this.upToEnd(turn);
    super.moveByControl(drive, x);
    this.feed();
    if (drive === 0) return;
    this._isDriven = true;
    this.gear_mc?.play();
    this.followRail(this.x + drive);
  }

  /** It comes to a stand right at the end of its rail, however fast it is. */
  private upToEnd(drive: number): number {
    const [first, last] = [this._rail[0]?.x ?? ENDS[0], this._rail.at(-1)?.x ?? ENDS[1]];
    const step = (this.m * SCALE) / FRAMES;
    if (drive > 0) return Math.max(0, Math.min(drive, (last - this.x) / step));
    return Math.min(0, Math.max(drive, (first - this.x) / step));
  }

  private followRail(x: number): void {
    if (this._rail.length < 2 || !this.aBody) return;
    const found = this._rail.findIndex((mark) => mark.x >= x);
    const end = Math.max(1, found === -1 ? this._rail.length - 1 : found);
    const [from, to] = [this._rail[end - 1], this._rail[end]];
    const slope = (to.y - from.y) / (to.x - from.x);
    const y = from.y + (x - from.x) * slope + OVER_RAIL;
    this.setPos({ x: this.aBody.x * SCALE, y }, Number.NaN, false);
    // Both wheels stay on it.
    this.myMC.rotation = (Math.atan(slope) * 180) / Math.PI;
  }

  private feed(): void {
    const beak = this._beak;
    if (!beak || !this._isFull || this._feedings >= MEALS) return;
    const place = beak.x + BEAK.x * Math.sign(beak.scaleX);
    if (Math.abs(this.x - place) > BEAK.near) return;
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
    for (const creature of this.physWorld.getInherited(CharacterOther)) {
      if (Math.abs(creature.x - this.x) < this._cart.reach) this.wash(creature);
    }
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
    if (isUnderSource && !this._isFull && !this._isOff) this.isFull = true;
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
