import type { MovieClip } from "zovir/display";
import { Event } from "zovir/events";
import { register, trace } from "zovir/model";
import type { XML } from "zovir/xml";
import type { CharacterHero } from "../heroes/CharacterHero";
import type { Body, Bounds, Joint, Shape } from "../physics/engine/World";
import { MATERIAL, SCALE } from "../physics/GameSettings";
import type { PhysicsMovie } from "../physics/PhysicsMovie";
import { playLoop } from "../sound/play";
import type { SoundFabric } from "../sound/SoundFabric";
import { PhysicsMovedBy } from "./PhysicsMovedBy";
import { PhysicsSwitcher } from "./PhysicsSwitcher";

/** In pixels: no lift rests deeper. */
const PIT = 20;
/** In pixels: deeper nobody sinks in who stands on it. */
const SUNK = 5;
/** In metres per second. */
const BOUNCE = 4;
const bounds: Bounds = { left: 0, top: 0, right: 0, bottom: 0 };

/**
 * Goes up and down between its place and `dy` pixels from there: to the end while a partner switch is
 * on, back to the start when all are off.
 */
export class PhysicsLift extends PhysicsMovedBy {
  static readonly EVENT_LIFT_READY = "lift_ready";

  /** Below 0 the end is above the start. */
  dy = 0;
  /** 1: only the inner clip moves on the screen. */
  useInMc = 0;
  /** 1: to and fro by itself. */
  auto = 0;
  /** A solid column in the way: 1 above the lift, -1 below it. */
  maskIt = 0;
  /** "1" for a chain's, "0" for none. */
  sndMove = "1";
  heavyDensity = 50;
  maxMotorForce = 100;
  override m = 1.2;
  override isLift = true;
  override objInfoParams: string[] = [
    ...this.objInfoParams,
    ..."dy useInMc auto maskIt sndMove".split(" "),
  ];
  /** It hangs on a guide, and a load can pull it down. */
  protected isPusher = false;
  protected positionLimit: "start" | "end" | null = null;
  protected isSwitchedOn = false;
  private _Move = 0;
  private _startX = 0;
  protected _startY = 0;
  private _inStartY = 0;
  /** What lay on it when it set off. */
  private _load: Set<Body> | undefined;
  protected _guide: Joint | null = null;
  private _column: Shape | null = null;
  private _columnHeight = 0;
  private _loop: SoundFabric | null = null;
  /** What each switch said last. */
  private readonly _switches = new Map<number, boolean>();

  static {
    register(PhysicsLift, "VurArev.MyPhysics::PhysicsLift");
  }

  protected get endY(): number {
    return this._startY + this.dy;
  }

  /** Towards the end: 1 is down. */
  protected get moveSide(): number {
    return Math.sign(this.dy) || 1;
  }

  get Move(): number {
    return this._Move;
  }

  set Move(value: number) {
    if (value === this._Move) return;
    this._Move = value === 0 && this.auto ? -Math.sign(this._Move) : value;
    trace("Move", this._Move);
    const isMoving = this._Move !== 0;
    // With its weight, all that it touches changes.
    if (isMoving) this._load = this.aBody?.contacts;
    else this.carryOn(0, 0);
    if (this.isPusher) this._guide?.setMotor(!isMoving);
    else this.changeDensity(isMoving ? this.heavyDensity : 0);
    this.showWay();
    if (isMoving) this.aBody?.wake();
    else this.playStopLoopSound(false);
  }

  /** Those with lamps say where they go. */
  private showWay(): void {
    const way = this._Move === 0 ? "idle" : this._Move < 0 ? "up" : "down";
    if (this.myMC.currentLabels.some(({ name }) => name === way)) this.myMC.gotoAndStop(way);
  }

  override setEventListeners(on: boolean): void {
    super.setEventListeners(on);
    this.physWorld.addElementEvent(this, PhysicsLift.EVENT_LIFT_READY, on);
    if (!on) this.playStopLoopSound(false);
  }

  override createMyObject(): void {
    this.myDensity = this.isPusher ? this.heavyDensity : 0;
    this.myRestitution = 0;
    this.jumpingThrough = this.maskIt === 0;
    super.createMyObject();
    this.canSwimInWater = true;
    if (this.sndMove === "1") this.sndMove = "chain_lift_loop";
    this._startX = this.x;
    this._startY = this.y;
    this._inStartY = this.inner?.y ?? 0;
    if (this.dy === 0) this.report("has no way to go");
    if (this.isPusher) this.createGuide();
    if (this.auto) this._Move = -this.moveSide;
    this.countVisibleZone();
  }

  private get inner(): MovieClip | null {
    return this.useInMc ? (this.myMC.getChildByName("in_mc") as MovieClip | null) : null;
  }

  /** Keeps it on its vertical line; at rest the motor holds it, as far as its force goes. */
  private createGuide(): void {
    const body = this.aBody;
    if (!body) return;
    const { m_world } = this.physWorld;
    const anchor = m_world.createBody({ x: body.x, y: body.y, userData: null });
    this._guide = m_world.createPrismatic(anchor, body, body.x, body.y, 0, -1, this.maxMotorForce);
    body.gravityScale = 1;
  }

  /** In the editor it is where its author has put it, else it may be on its way. */
  override getObjectInfo(): XML | null {
    if (!this.physWorld.isEditLevel) this.y = this._startY;
    return super.getObjectInfo();
  }

  override setPositionSpecial(): void {
    const { inner } = this;
    if (!inner) return;
    inner.y = this._inStartY + this.y - this._startY;
    this.y = this._startY;
  }

  override onEF(): void {
    if (!this.aBody) return;
    const { x, y } = this.getPosW();
    if (Math.abs(x - this._startX) >= 1) this.setPos({ x: this._startX, y });
    if (this._Move === 0) return;
    const isToEnd = this._Move * this.moveSide > 0;
    const limit = isToEnd ? this.endY : this._startY;
    const next = y + this._Move * this.m;
    if ((next - limit) * Math.sign(this._Move) <= 0) {
      this.carryOn(0, this._Move * this.m, this._load);
      this._load = undefined;
      this.positionLimit = null;
      // A gate carries nobody.
      if (this.maskIt === 0 && this._Move < 0) this.lift();
      this.playStopLoopSound(true);
    } else this.arrive(limit, isToEnd ? "end" : "start");
    this.countVisibleZone();
  }

  private arrive(y: number, limit: "start" | "end"): void {
    this.setPos({ x: this._startX, y });
    if (this._Move > 0) this.pickUp();
    this.Move = 0;
    this.carryOn(0, this._Move * this.m);
    this.positionLimit = limit;
    trace("limit", limit, this.y, this.endY);
    if (this.isSwitchedOn) this.dispatchEvent(new Event(PhysicsLift.EVENT_LIFT_READY));
    this.playStopLoopSound(false);
  }

  /** Lifts friends onto it who stood where it has come down: they would not get out of its pit. */
  private pickUp(least = 1): void {
    for (const [hero, depth] of this.below()) {
      if (depth > least && depth < PIT) hero.setPos({ x: hero.x, y: hero.y - depth });
    }
  }

  /** Its start bounces light ones, and they would fly off where it stops. */
  private lift(): void {
    this.pickUp(SUNK);
    const speed = this._Move * this.m;
    for (const [hero, depth] of this.below()) {
      const bounce = speed - hero.velocityY;
      const isNear = depth < PIT && depth > -PIT && !hero.plan?.hasJumped;
      if (isNear && bounce > 0 && bounce < BOUNCE) hero.setVelocity(hero.velocityX, speed);
    }
  }

  /** And how deep under its upper side their soles are. */
  private below(): [CharacterHero, number][] {
    const shape = this.myShapes[0];
    if (!shape) return [];
    const { left, right, top } = shape.bounds(bounds);
    return this.physWorld.wumbas
      .filter(({ x }) => x > left * SCALE && x < right * SCALE)
      .map((one) => [one, one.y + one.radius - top * SCALE]);
  }

  private playStopLoopSound(on: boolean): void {
    if (!this.sndMove || this.sndMove === "0") return;
    this._loop = playLoop(on, this._loop, this.sndMove, this.x);
  }

  /** The column reaches from the lift to the far end of its way. */
  private countVisibleZone(): void {
    const [body, template] = [this.aBody, this.myShapeMcs[0]];
    if (this.maskIt === 0 || !body || !template) return;
    const y = body.y * SCALE;
    const height =
      this.maskIt < 0
        ? Math.max(this._startY, this.endY) - y
        : y - Math.min(this._startY, this.endY);
    if (height === this._columnHeight) return;
    this._columnHeight = height;
    if (this._column) body.removeShape(this._column);
    this._column = null;
    if (height < 1) return;
    this._column = body.addShape({
      box: {
        x: (template.x * this.scaleX) / SCALE,
        y: (template.y * this.scaleY - (this.maskIt * height) / 2) / SCALE,
        halfWidth: (template.width * Math.abs(this.scaleX)) / 2 / SCALE,
        halfHeight: height / 2 / SCALE,
        angle: 0,
      },
      // With a weight of its own it would keep a lift that has arrived from standing firm.
      density: 0,
      friction: MATERIAL.friction,
      restitution: 0,
      categoryBits: this.collideMyBits,
      maskBits: this.collideMaskBits,
    });
  }

  override contactMySwitch(on: boolean, switcher: PhysicsMovie | null): void {
    if (switcher) this._switches.set(switcher.uniqueId, on);
    this.isSwitchedOn = switcher ? [...this._switches.values()].includes(true) : on;
    if (this.isSwitchedOn) {
      if (this.positionLimit !== "end") this.Move = this.moveSide;
    } else if (this.positionLimit !== "start") this.Move = -this.moveSide;
  }

  /** Only a gate bars the way. */
  override closesBehind(hero: CharacterHero): number {
    if (this.maskIt === 0 || this._switches.size === 0) return 0;
    const holding = this.physWorld
      .getInherited(PhysicsSwitcher)
      .filter(({ uniqueId }) => this._switches.get(uniqueId));
    return holding.every((one) => one.isHeldOnlyBy(hero)) ? this._startY - this.getPosW().y : 0;
  }

  override moveByControl(_x: number, y: number): void {
    this.setMove(y);
  }

  setMove(drive: number): void {
    const isBack = drive * this.moveSide < 0;
    if (drive !== 0 && this.positionLimit === (isBack ? "start" : "end")) return;
    this.Move = drive;
    this.isSwitchedOn = drive !== 0;
  }
}
