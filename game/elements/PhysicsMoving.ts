/*
 * Drives a body by its velocity, frame by frame, between two ends reckoned from where
 * createMyObject finds it. turn() sets the goal and the direction on each axis, onEF pushes that
 * way, and arrive() turns round. A switch stops the pushing and gives the body its weight back,
 * until the first free frame takes it away again.
 */
import { Event } from "zovir/events";
import { register, trace } from "zovir/model";
import { getTimer } from "zovir/utils";
import type { CharacterHero } from "../heroes/CharacterHero";
import type { Contact } from "../physics/Contact";
import type { Shape } from "../physics/engine/World";
import { SCALE } from "../physics/GameSettings";
import { PhysicsMovie } from "../physics/PhysicsMovie";
import { play, playLoop } from "../sound/play";
import type { SoundFabric } from "../sound/SoundFabric";

const HEAVY = 50;
const SWIMS = "swims";
/** In milliseconds. */
const STRIKE_PAUSE = 100;

const isSound = (request: string): boolean => request !== "" && request !== "0";

/** Goes to and fro between its place and a second one; a partner switch halts it while it is on. */
export class PhysicsMoving extends PhysicsMovie {
  /** To the second place, in pixels. */
  dx = 0;
  dy = 0;
  /** On each axis, in metres per second. */
  speed = 1;
  /** 1: it turns round at the ends. */
  rotate = 0;
  sndChangeDir = "0";
  sndMoving = "0";
  override myAngularDamping = 0;
  override objInfoParams: string[] = [
    ...this.objInfoParams,
    ..."dx dy speed rotate sndChangeDir sndMoving".split(" "),
  ];
  private _isToEnd = false;
  private _isHalted = false;
  private _startX = 0;
  private _startY = 0;
  /** Where it goes, and on which axes. */
  private _goal = { x: 0, y: 0, kx: 0, ky: 0 };
  private _strikeTime = Number.NEGATIVE_INFINITY;
  private _loop: SoundFabric | null = null;

  static {
    register(PhysicsMoving, "VurArev.MyPhysics::PhysicsMoving");
  }

  override get machine(): boolean {
    return true;
  }

  /** It comes down on whoever is under it, and flattens him. */
  override isSolidFor(hero: CharacterHero, shape: Shape): boolean {
    const mine = shape.bounds({ left: 0, top: 0, right: 0, bottom: 0 });
    const his = hero.myShapes[0]?.bounds({ left: 0, top: 0, right: 0, bottom: 0 });
    const isUnder = his && his.right >= mine.left && his.left <= mine.right;
    // y grows downwards: a hero whose middle is above the lower side is beside it or on it, and it
    // stays solid for him.
    if (!isUnder || hero.y < mine.bottom * SCALE) return true;
    hero.flatting_mc = this;
    hero.state = "flatten";
    return false;
  }

  override setEventListeners(on: boolean): void {
    super.setEventListeners(on);
    this.addRemEvList(this, Event.ENTER_FRAME, this.onEF, on);
    this.setContactListeners(on);
    if (!on) this._loop = playLoop(false, this._loop, this.sndMoving);
  }

  override createMyObject(): void {
    this.myDensity = HEAVY;
    super.createMyObject();
    this._startX = this.x;
    this._startY = this.y;
    // turn() flips _isToEnd first, so from false the first goal is the second place.
    this.turn(this.x, this.y);
    // One with an id keeps its look until a switch has halted it and let it go.
    if (!this.id) this.wakeUp();
  }

  /** One that sleeps shows itself when it has to swim. */
  private wakeUp(): void {
    if (this.myMC.currentLabels.some(({ name }) => name === SWIMS)) this.myMC.gotoAndStop(SWIMS);
  }

  private turn(x: number, y: number): void {
    this._isToEnd = !this._isToEnd;
    const goalX = this._startX + (this._isToEnd ? this.dx : 0);
    const goalY = this._startY + (this._isToEnd ? this.dy : 0);
    this._goal = { x: goalX, y: goalY, kx: Math.sign(goalX - x), ky: Math.sign(goalY - y) };
  }

  onEF(): void {
    const body = this.aBody;
    if (isSound(this.sndMoving)) {
      this._loop = playLoop(!this._isHalted, this._loop, this.sndMoving, this.x);
    }
    if (!body || this._isHalted) return;
    const { kx, ky } = this._goal;
    const { x, y } = this.getPosW();
    const [leftX, leftY] = [this._goal.x - x, this._goal.y - y];
    // Reached or passed on both axes. With dx=100 and dy=0, kx is 1 and ky 0: one pixel too far
    // gives 1 * -1 = -1, and the idle axis gives 0, so it has arrived.
    if (kx * leftX <= 0 && ky * leftY <= 0) {
      this.arrive();
      return;
    }
    body.gravityScale = 0;
    body.wake();
    body.setVelocity(leftX === 0 ? 0 : kx * this.speed, ky * this.speed);
    // It may have dropped while halted; a level way has no vertical push to bring it back.
    const hasSunk = this.dy === 0 && Math.abs(y - this._startY) > 1;
    if (hasSunk) this.setPos({ x, y: this._startY });
  }

  protected arrive(): void {
    // Reckoned from the goal, not from where the body overshot to, so an axis without a way keeps
    // direction 0.
    this.turn(this._goal.x, this._goal.y);
    this.carryOn(this._goal.kx * this.speed, this._goal.ky * this.speed);
    if (this.rotate) this.scaleX = -this.scaleX;
    // turn() has flipped the flag already: true means that it has just come back to its start.
    const isSilent = this.classS === "stone_1" && this._isToEnd;
    if (isSound(this.sndChangeDir) && !isSilent) play(this.sndChangeDir, this.x);
  }

  /** It lands on something. */
  override onContactMe(_other: PhysicsMovie, contact: Contact): void {
    const speed = Math.abs(this.velocityY);
    const now = getTimer();
    if (contact.normalY >= -0.9 || speed <= 1 || !isSound(this.sndChangeDir)) return;
    if (now - this._strikeTime < STRIKE_PAUSE) return;
    this._strikeTime = now;
    // Louder with the speed of the fall: 4 gives sqrt(4) / 4 = 0.5, and from 16 on it is full.
    play(`${this.sndChangeDir} vol=${Math.min(1, Math.sqrt(speed) / 4)}`, this.x);
  }

  override contactMySwitch(on: boolean): void {
    if (on === this._isHalted) return;
    this._isHalted = on;
    trace("Moving isSwitchedOn=", on);
    if (!on) this.wakeUp();
    // Set on release, too; onEF puts it back to 0 on the next frame.
    if (this.aBody) this.aBody.gravityScale = 1;
    this.aBody?.wake();
  }
}
