import type { MovieClip } from "zovir/display";
import { Event } from "zovir/events";
import { Point, Rectangle } from "zovir/geom";
import { register } from "zovir/model";
import { random } from "../framework/random";
import type { Contact } from "../physics/Contact";
import type { Body, Bounds, Joint, Shape } from "../physics/engine/World";
import { GameSettings, SCALE } from "../physics/GameSettings";
import { PhysicsMovie } from "../physics/PhysicsMovie";
import { ACROSS, passesFromBelow, THROW } from "../physics/rising";
import { CharUpRect } from "./CharUpRect";
import { WumbaAnim } from "./WumbaAnim";

export interface CharacterClip extends MovieClip {
  /** A labelled frame for each animation. */
  readonly in_mc: MovieClip;
  /** The outline of the upper body, for those who have one. */
  readonly up_mc?: MovieClip;
}

interface AnimationParams {
  readonly cycled: boolean;
  readonly stopEnd?: boolean;
}

const FRICTION = 10;
const CHAR_DENSITY = 1;
/** Feet below: the normal points up. */
const STANDS_ON = -0.7;
const ARRIVED = 4;
/** In metres. Speeds are those of such a wheel, so that small and big ones keep step. */
const WHEEL = 0.38;
const GO_VELOCITY = 15;
/** Between two frames the wheel loses so much of its turning. */
const DAMPING = 0.912;
/** In frames. Who has just jumped still touches the ground. */
const TAKE_OFF = 3;
/** In frames. A small step down is no fall. */
const FALL = 4;
const FALL_SPEED = 1.5;
/** Faster than any lift: a see-saw has thrown him up. */
const THROWN = 5;
const WEDGED = 0.2;
/** In metres, below the world's upper end. */
const HEADROOM = 2;

const bounds: Bounds = { left: 0, top: 0, right: 0, bottom: 0 };

/**
 * Everybody who moves by himself. His lower body is a wheel that rolls when he walks and is locked
 * when he stands; the picture stays upright. A state is also the name of its animation.
 */
export class Character extends PhysicsMovie<CharacterClip> {
  static readonly _STAND = "stand";
  static readonly _GO = "go";
  static readonly _FLY = "fly";
  static readonly _FLY_DOWN = "fly_down";

  /** Animations shown for a state instead of its own. */
  protected stateAnimationSubstitutes: Record<string, string> = {};
  /** Animations that are not listed go round and round. */
  animParams: Record<string, AnimationParams> = {};
  /** In radians a second, of a wheel of common size. */
  readonly initialSpeed = 6 + 0.5 * random();
  speed = this.initialSpeed;
  /** A creature that is led goes twice as fast: see `CheckPoints`. */
  goVelocity = GO_VELOCITY;
  /** Where he is heading; in `y` on ladders, where below 0 is up. */
  speedVector = new Point();
  radius = Number.NaN;
  readonly ani_mc: WumbaAnim;
  rectBody: Body | null = null;
  protected rectMovie: CharUpRect | null = null;
  protected upJoint: Joint | null = null;
  killed = false;
  /** One of the three whom the player guides. */
  isHero = false;
  prevState: string | null = null;
  /** What he stands on now. */
  readonly grounds = new Set<PhysicsMovie>();
  /** How long he has had no ground, in frames. */
  framesFalling = 0;
  /** How long he does not fall all the same: at the top of a hop that is one frame. */
  private _framesHeld = 0;
  /** How long he has been in his state, in frames. */
  framesInState = 0;
  private _goPoint: Point | null = null;
  private _state: string | null = null;
  private _frame: string | null = null;

  static {
    register(Character, "VurArev::Character");
  }

  override get pushable(): boolean {
    return false;
  }

  override get standable(): boolean {
    return false;
  }

  constructor(type: string) {
    super(type);
    this.hearsContacts = true;
    this.ani_mc = new WumbaAnim(this.myMC.in_mc);
    if (this.myMC.up_mc) this.myMC.up_mc.visible = false;
  }

  /** Who is meant by a body that reports a contact. */
  static getChar(movie: PhysicsMovie): Character | null {
    if (movie instanceof CharUpRect) return movie.char;
    return movie instanceof Character ? movie : null;
  }

  /** Where he is heading on foot. */
  get goPoint(): Point | null {
    return this._goPoint;
  }

  get isOnGround(): boolean {
    return this.grounds.size > 0;
  }

  override get myMass(): number {
    return (this.aBody?.mass ?? 0) + (this.rectBody?.mass ?? 0);
  }

  /** What he spits or swings is no part of him. Who is beaten has no body any more, and lies there. */
  override get box(): Rectangle {
    if (this.myShapes.length === 0) return super.box;
    const boxes = this.myShapes.map((shape) => {
      const { left, top, right, bottom } = shape.bounds(bounds);
      return new Rectangle(
        left * SCALE,
        top * SCALE,
        (right - left) * SCALE,
        (bottom - top) * SCALE,
      );
    });
    return boxes.reduce((all, one) => all.union(one));
  }

  get isStanding(): boolean {
    return this._state === Character._STAND;
  }

  get isGoing(): boolean {
    return this._state === Character._GO;
  }

  /** He may start to walk or jump. */
  get isGoState(): boolean {
    return !this.killed && (this.isStanding || this.isGoing);
  }

  get isFlying(): boolean {
    return this._state === Character._FLY || this._state === Character._FLY_DOWN;
  }

  get state(): string | null {
    return this._state;
  }

  set state(value: string) {
    if (this.cantChangeState()) return;
    this.prevState = this._state;
    this._state = value;
    if (value !== this.prevState) this.framesInState = 0;
    if (!this.statePreReaction()) return;
    this.showAnimation(this.stateAnimationSubstitutes[value] ?? value);
    this.statePostReaction();
  }

  protected cantChangeState(): boolean {
    return false;
  }

  /** Answers whether the state's animation is to be shown. */
  protected statePreReaction(): boolean {
    return true;
  }

  protected statePostReaction(): void {}

  /** Answers whether there is such an animation. One that is shown already goes on. */
  showAnimation(label: string): boolean {
    if (!this.ani_mc.hasLabel(label)) return false;
    const { cycled, stopEnd = false } = this.animParams[label] ?? { cycled: true };
    if (cycled && label === this._frame) return true;
    this._frame = label;
    this.ani_mc.showAnimation(label, cycled, stopEnd);
    return true;
  }

  get shownAnimation(): string | null {
    return this._frame;
  }

  override setEventListeners(on: boolean): void {
    super.setEventListeners(on);
    this.addRemEvList(this, Event.ENTER_FRAME, this.onEF, on);
  }

  override createMyObject(): void {
    this.myDensity = CHAR_DENSITY;
    this.myFriction = FRICTION;
    this.dontRotateMyMovie = true;
    super.createMyObject();
    this.aBody?.lockRotation(true);
    for (const wheel of this.myShapes) wheel.isWheel = true;
    this.radius = (this.myShapeMcs[0]?.width ?? 0) / 2;
    if (this.myMC.up_mc) this.createUpperBody(this.myMC.up_mc);
  }

  private createUpperBody(outline: MovieClip): void {
    const world = this.physWorld;
    const owner = new CharUpRect(this);
    this.myFixedRotation = true;
    // His feet grip; with his head he would stick to a low ceiling.
    this.myFriction = 0;
    const upper = this.createBody(null, outline, "physRect");
    this.myFriction = FRICTION;
    upper.userData = owner;
    owner.aBody = upper;
    owner.initMe();
    world.addChild(owner);
    outline.visible = GameSettings.VISIBLE_SHAPES;
    this.rectBody = upper;
    this.rectMovie = owner;
    const body = this.aBody;
    if (!body) return;
    const { x, y } = body;
    this.upJoint = world.m_world.createDistance(body, upper, x, y, x, y - 0.01);
  }

  /** Both bodies go: nobody is to run against one who is beaten. */
  override onTimerDeleteShapes(): void {
    super.onTimerDeleteShapes();
    this.rectMovie?.removeMovie();
    this.rectMovie = null;
    this.rectBody = null;
  }

  /** Both bodies move by the same way. */
  override setPos(
    point: Pick<Point, "x" | "y"> | null = null,
    angle = Number.NaN,
    moveClip = true,
  ): void {
    const body = this.aBody;
    if (!body) return;
    const [x, y] = [body.x, body.y];
    super.setPos(point, angle, moveClip, body);
    const upper = this.rectBody;
    if (!upper || !point) return;
    upper.place(upper.x + point.x / SCALE - x, upper.y + point.y / SCALE - y, upper.angle);
  }

  /** In metres per second, of both bodies. */
  override setVelocity(x: number, y: number): void {
    super.setVelocity(x, y);
    this.rectBody?.setVelocity(x, y);
  }

  jump(_kx = 0, vx = 0, vy = -1, _special = false): void {
    if (!this.isGoState || !this.aBody) return;
    this.state = Character._FLY;
    if (vx !== 0) {
      // Away from what he stands against, or he would rub along it. A step that stopped him is now
      // one that he may pass from below.
      this.setPos({ x: this.x - 2 * Math.sign(vx), y: this.y });
      this.setAllMyBitsB2();
    }
    // At once: by it he is judged to rise.
    this.setVelocity(vx * ACROSS, vy * THROW);
    if (Math.abs(vx) > 0.1) this.scaleX = Math.sign(vx);
  }

  jumpUp(factor = 1): void {
    this.jump(0, 0, -factor);
  }

  /** Who comes from below passes, and lands on the way down. */
  protected jumpingCharCollide(other: PhysicsMovie, shape: Shape, self: PhysicsMovie): boolean {
    if (!this.aBody || !other.jumpingThrough) return true;
    const passes = other.isLift ? other.y < this.y : this.risesAbove(shape);
    return !passes && !(self instanceof CharUpRect);
  }

  /** A wall on which he will not get stays a wall, or he would end up inside. */
  private risesAbove(shape: Shape): boolean {
    const { aBody, velocityY } = this;
    if (!aBody || this._state !== Character._FLY || velocityY >= 0) return false;
    if (!shape.body.isStatic || shape.body.angle !== 0) return true;
    return passesFromBelow(aBody.y + this.radius / SCALE, shape.bounds(bounds).top, velocityY);
  }

  override onContactMe(other: PhysicsMovie, contact: Contact, isAdd: boolean): void {
    if (!isAdd) this.grounds.delete(other);
    else if (contact.normalY <= STANDS_ON && this.canStandOn(other)) {
      this.grounds.add(other);
      // At the impact itself he still falls.
      const isDown = contact.velocityY < 0 && this.framesInState > TAKE_OFF;
      if (this.isFlying && isDown) this.land();
    }
    other.onContactChar(this, contact, isAdd);
  }

  protected canStandOn(_other: PhysicsMovie): boolean {
    return true;
  }

  /** Down from a jump or a fall. Who was on his way goes on. */
  land(): void {
    const { goPoint } = this;
    this.framesFalling = 0;
    this.stopPhysicsGo();
    if (goPoint && !this.isComeTo(goPoint)) this.state = Character._GO;
    else {
      this._goPoint = null;
      this.state = Character._STAND;
    }
  }

  /** Walks until his middle is above or below the point; null: no further. */
  go(point: Point | null, _single = false): void {
    this._goPoint = point;
    if (point) this.state = Character._GO;
    else this.stopGo();
  }

  onEF(): void {
    this.framesInState++;
    this.framesFalling = this.grounds.size > 0 ? 0 : this.framesFalling + 1;
    if (this.isGoState && this.framesFalling > FALL && this.velocityY > FALL_SPEED) {
      this.state = Character._FLY_DOWN;
    }
    const isThrown = this.framesFalling > 0 && this.velocityY < -THROWN;
    if (this.isGoState && isThrown) this.state = Character._FLY;
    // What leaves the world does not come back.
    const isAtTop = this.y < (this.physWorld.m_world.bounds.top + HEADROOM) * SCALE;
    if (isAtTop && this.velocityY < 0) this.setVelocity(this.velocityX, 0);
    // Whatever he came down on: he must not hang in the air.
    const isDown = this.grounds.size > 0 || (this.aBody?.isSleeping ?? false);
    if (this.isFlying && isDown && this.framesInState > 2 * TAKE_OFF) this.land();
    this.moveMe();
  }

  protected moveMe(): void {
    const { goPoint, aBody } = this;
    if (!this.isGoing || !goPoint || !aBody) return;
    if (this.isComeTo(goPoint)) {
      this.arrive();
      return;
    }
    const side = Math.sign(goPoint.x - this.x);
    this.speedVector.x = side;
    this.scaleX = side;
    aBody.wake();
    const pace = this.speed * WHEEL * (this.goVelocity / GO_VELOCITY);
    if (this.grounds.size === 0) {
      // Wedged between two slopes he has no ground to roll on, and would never come out.
      this._framesHeld = Math.abs(this.velocityY) < WEDGED ? this._framesHeld + 1 : 0;
      if (this.framesFalling > FALL && this._framesHeld > 1)
        this.setVelocity(side * pace, this.velocityY);
      return;
    }
    aBody.lockRotation(false);
    aBody.setAngularVelocity((side * pace * SCALE) / this.radius / DAMPING);
  }

  isComeTo(point: Pick<Point, "x">, tolerance = ARRIVED): boolean {
    return Math.abs(point.x - this.x) <= tolerance;
  }

  protected arrive(): void {
    this.stopGo();
  }

  /** Ends the walk. */
  stopGo(): void {
    this._goPoint = null;
    this.stopPhysicsGo();
    if (this.isGoing) this.state = Character._STAND;
  }

  /** Something throws him up: where he was going he might only be thrown again, for ever. */
  bounce(): void {
    this.stopGo();
  }

  /** The wheel is locked, and with its friction he stays where he is, or goes where his ground goes. */
  stopPhysicsGo(): void {
    this.speedVector.x = 0;
    this.aBody?.lockRotation(true);
    this.setVelocity(0, this.velocityY);
  }

  protected putToSleep(): void {
    this.aBody?.sleep();
  }

  wakeUp(): void {
    this.aBody?.wake();
  }

  die(_killer: PhysicsMovie): void {
    this.killed = true;
  }
}
