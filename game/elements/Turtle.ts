import { Event } from "zovir/events";
import { Point } from "zovir/geom";
import { register } from "zovir/model";
import type { CharacterHero } from "../heroes/CharacterHero";
import { GameSettings, SCALE } from "../physics/GameSettings";
import { play } from "../sound/play";
import { PhysicsMoving } from "./PhysicsMoving";

/** He takes two seats. */
const BIG = "wumbaBig";
/** In frames: so long it waits for the next one to get on. */
const STOP = 2 * 24;
/** In pixels, from its middle to the edge of its shell. */
const HALF = 50;
/** In pixels for each friend too many: so much deeper it lies. */
const SINKS = 9;
/** In frames: so long passengers hope that it will start. */
const HOPE = 20;
/** In frames: so often they look for a way ashore. */
const GLANCE = 8;
/** In pixels, from its edge: who is told to go on there, or off, is still on his way. */
const GANGWAY = 40;
/** In pixels, from its edge: there they get off. */
const LANDING = 50;
/** In metres per second, and as a share of the way that is left. */
const DRIFT = { most: 0.6, share: 4 };

/** Who jumps wants to come down on it, or off it, and who climbs on somebody not to fall. */
const isBusy = ({ gathering, gotoJump, isFlying, isSpecialState }: CharacterHero): boolean =>
  isSpecialState || isFlying || gathering !== null || gotoJump !== null;

/**
 * Without seats it swims to and fro. With seats it is an islet until somebody sets foot on it, and a taxi
 * from then on: it waits for passengers, fetches who was left behind, and goes nowhere with too many.
 */
export class Turtle extends PhysicsMoving {
  /** There are too many on it. */
  static readonly OVERLOADED = "overloaded";

  /** So many friends it carries; the big one takes two seats. */
  seats = 0;
  /** The sea, which holds up whatever else falls in, is no floor for it. */
  override collideMaskBits: number = GameSettings.BITS_CHAR;
  override myFixedRotation = true;
  override objInfoParams: string[] = [...this.objInfoParams, "seats"];
  private _surface = 0;
  private _isAsleep = false;
  private _isOverloaded = false;
  /** In frames. */
  private _groans = 0;
  /** At the far end of its way, or on the way back. */
  private _isThere = false;
  private _isAtStop = true;
  private _stop = 0;
  private _aboard = 0;

  static {
    register(Turtle, "VurArev::Turtle");
  }

  override setEventListeners(on: boolean): void {
    super.setEventListeners(on);
    this.physWorld.addElementEvent(this, Turtle.OVERLOADED, on);
  }

  override createMyObject(): void {
    super.createMyObject();
    this._surface = this.y;
    if (this.seats > 0) this.fallAsleep(true);
  }

  private fallAsleep(on: boolean): void {
    this._isAsleep = on;
    // An islet gives way under nobody.
    this.setStatic(on);
    this.contactMySwitch(on);
    if (this.aBody) this.aBody.gravityScale = 0;
    this.myMC.gotoAndStop(on ? "asleep" : "swims");
  }

  override onEF(): void {
    const { passengers, seats } = this;
    if (this._isAsleep && passengers.some((one) => one.grounds.has(this))) this.fallAsleep(false);
    if (seats === 0 || this._isAsleep) {
      super.onEF();
      return;
    }
    if (this._stop > 0) this._stop--;
    if (passengers.length > this._aboard) this._stop = STOP;
    this._aboard = passengers.length;
    const taken = passengers.map(({ classS }) => (classS === BIG ? 2 : 1));
    const tooMany = Math.max(0, taken.reduce((sum, one) => sum + one, 0) - seats);
    const deeper = this._surface + SINKS * tooMany - this.y;
    this.groan(tooMany > 0);
    this.putAshore(passengers);
    const isBoarding = this.physWorld.wumbas.some(
      (one) => one.plan && !passengers.includes(one) && Math.abs(one.x - this.x) < HALF + GANGWAY,
    );
    const isMoored =
      this._stop > 0 || isBoarding || Math.abs(deeper) > 1 || !this.hasToGo(passengers);
    if (this.physWorld.wumbas.some(isBusy) || (this._isAtStop && isMoored)) {
      const drift = (DRIFT.share * deeper) / SCALE;
      this.carryOn(0, Math.max(-DRIFT.most, Math.min(DRIFT.most, drift)));
    } else {
      this._isAtStop = false;
      super.onEF();
    }
  }

  private groan(on: boolean): void {
    this._groans = on ? this._groans + 1 : 0;
    // They see that it goes nowhere with them.
    if (this._groans > HOPE) {
      for (const one of this.passengers) if (one.plan?.delay === "water") one.end(false);
    }
    if (on === this._isOverloaded) return;
    this._isOverloaded = on;
    this.myMC.gotoAndStop(on ? "groans" : "floats");
    if (!on) return;
    play("water_splash", this.x);
    this.dispatchEvent(new Event(Turtle.OVERLOADED));
  }

  /** Nobody keeps the seats while somebody still waits for them. */
  private putAshore(passengers: readonly CharacterHero[]): void {
    if (!this._isThere || !this._isAtStop || !this.physWorld.wumbas.some(this.isNear)) return;
    for (const one of passengers) {
      if (one.plan || !one.isStanding || one.framesInState % GLANCE !== 0) continue;
      const shore = new Point(this.x + Math.sign(this.dx) * (HALF + LANDING), one.y);
      const way = one.wayTo(shore);
      // There may be a cliff.
      if (way.isThere) one.order({ do: "go", to: shore }, one, way);
    }
  }

  /** He is on the side from which it first set out. */
  private readonly isNear = ({ x }: { x: number }): boolean =>
    (this.x - x) * Math.sign(this.dx) > HALF;

  /** Also those who jump, or stand on somebody's shoulders there. */
  private get passengers(): CharacterHero[] {
    return this.physWorld.wumbas.filter((one) => Math.abs(one.x - this.x) < HALF && one.y < this.y);
  }

  private hasToGo(passengers: readonly CharacterHero[]): boolean {
    if (this._isOverloaded) return false;
    const { isNear } = this;
    const wantsBack = ({ plan }: CharacterHero): boolean => plan !== null && isNear(plan.errand.to);
    const isWantedNear =
      passengers.length > 0 ? passengers.some(wantsBack) : this.physWorld.wumbas.some(isNear);
    return isWantedNear === this._isThere;
  }

  protected override arrive(): void {
    super.arrive();
    this.carryOn(0, 0);
    this._isThere = !this._isThere;
    this._isAtStop = true;
    this._stop = STOP;
  }
}
