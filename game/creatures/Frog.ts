import { Event } from "zovir/events";
import { register } from "zovir/model";
import { GameSettings, SCALE } from "../physics/GameSettings";
import type { PhysicsMovie } from "../physics/PhysicsMovie";
import { play } from "../sound/play";
import { Character } from "./Character";

/** In seconds. */
const COMES_BACK = 4.5;
/** In seconds: so long the frog sits where it has landed. */
const SITS = 2.1;
/** In pixels ahead of the frog: what hangs there it gets with one leap. */
const REACH = { from: 50, to: 150 };
/** In pixels to each side: heroes keep so far from the frog. */
const BESIDE = 48;
/** In seconds: so long the frog rages, and hears nothing else. */
const RAGES = 1.6;
const LEAP = "fly_";

/** Leaps away when its spider drops, and lets go of whatever it sat on. */
export class Frog extends Character {
  static readonly EVENT_LANDED = "landed";

  /** So many noises only make the frog angry; at the next one it leaps. */
  patience = 0;
  /** 1: the frog stays where it has leapt, and leaps only for what hangs near. */
  roams = 0;
  /** "#" and a key: what it says to whoever comes to see it. */
  wants = "";
  override collideMaskBits: number = GameSettings.BITS_ALL - GameSettings.BITS_CHAR;
  override objInfoParams: string[] = [...this.objInfoParams, "patience", "roams", "wants"];
  private _start = { x: 0, y: 0 };
  private _side = 1;
  private _isBusy = false;
  private _hasLeapt = false;

  static {
    register(Frog, "VurArev::Frog");
  }

  constructor(type: string) {
    super(type);
    this.animParams = { [LEAP]: { cycled: false }, angry: { cycled: false } };
  }

  override get isGoState(): boolean {
    return true;
  }

  override setEventListeners(on: boolean): void {
    super.setEventListeners(on);
    this.physWorld.addElementEvent(this, Frog.EVENT_LANDED, on);
  }

  override createMyObject(): void {
    super.createMyObject();
    this._start = { x: this.x, y: this.y };
    this._side = Math.sign(this.scaleX);
    this.state = Character._STAND;
    this.setStatic(true);
  }

  /** Heroes who come to see the frog stop beside it, or they would hide it, until it has leapt once. */
  override onEF(): void {
    super.onEF();
    if (this._hasLeapt) return;
    for (const hero of this.physWorld.wumbas) {
      const { task } = hero.plan ?? {};
      const isHere = Math.hypot(hero.x - this.x, hero.y - this.y) < BESIDE;
      // The frog does nothing for heroes who want something of it.
      const isWanted = task?.do === "use" && task.element === this;
      const isVisitor = task?.do === "go" && Math.abs(task.to.x - this.x) < BESIDE;
      if (isHere && (isWanted || isVisitor)) hero.end(!isWanted);
    }
  }

  protected override cantChangeState(): boolean {
    return this.state === Character._FLY;
  }

  /** A crash frightens it, too. */
  override contactMySwitch(on: boolean): void {
    if (!on || this._isBusy) return;
    if (this.patience > 0) this.rage();
    else this.jumpNow();
  }

  /** Everything trembles: one sees what could fall. */
  private rage(): void {
    this.patience--;
    this._isBusy = true;
    this.showAnimation("angry");
    play("roar_sound", this.x);
    this.physWorld.shakeScreen(true);
    this.funcLater(() => this.calmDown(), RAGES, []);
  }

  private calmDown(): void {
    this._isBusy = false;
    this.physWorld.shakeScreen(false);
    this.showAnimation(Character._STAND);
  }

  /** The spider has dropped. */
  jumpFor({ x }: PhysicsMovie): void {
    const way = (this.x - x) * this._side;
    if (!this.roams || (way > REACH.from && way < REACH.to)) this.jumpNow();
    // A hint says why.
    else for (const one of this.physWorld.getPairsById(this)) one.contactMySwitch(true, this);
  }

  jumpNow(): void {
    if (this._isBusy) return;
    this._isBusy = true;
    this._hasLeapt = true;
    this.setStatic(false);
    this.jump(0, -0.5 * this._side, -1.3);
    play("hit_wood1 delay=1.8", this.x);
    play("mosquito delay=2", 650);
    if (this.roams) this.funcLater(() => this.stay(), SITS, []);
    else this.funcLater(() => this.jumpBack(), COMES_BACK, []);
    this.showAnimation(LEAP);
  }

  /** The animation shows the leap; the body flies on its own. */
  override setPositionSpecial(): void {
    if (this.shownAnimation !== LEAP) return;
    this.x = this._start.x;
    this.y = this._start.y;
  }

  private stay(): void {
    this._start.x = (this.aBody?.x ?? 0) * SCALE;
    this.sit();
    this.showAnimation(Character._STAND);
    this.dispatchEvent(new Event(Frog.EVENT_LANDED));
  }

  private sit(): void {
    this._isBusy = false;
    this.setPos(this._start);
    this.setVelocity(0, 0);
    this.putToSleep();
    this.setStatic(true);
  }

  private jumpBack(): void {
    this.sit();
    play("tribe_fall delay=0.3", this.x);
  }
}
