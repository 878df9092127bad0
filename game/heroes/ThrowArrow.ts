import { Event, MouseEvent } from "zovir/events";
import type { Point } from "zovir/geom";
import { register } from "zovir/model";
import { count } from "../branding/counting";
import { Ladder } from "../elements/Ladder";
import { Base } from "../framework/Base";
import { AREA } from "../framework/Cor";
import { usesFinger } from "../framework/finger";
import { SCALE } from "../physics/GameSettings";
import { type PhysicsMovie, THROW } from "../physics/PhysicsMovie";
import type { PhysicsWorld } from "../physics/PhysicsWorld";
import { play } from "../sound/play";
import { create } from "../symbols/create";
import type { CharacterHero } from "./CharacterHero";
import { type Flight, flightTo } from "./flight";
import { REACH } from "./handling";
import { floorAt, isWall } from "./ways";

const DEGREES = 180 / Math.PI;
/** In degrees. */
const UP = -90;
/** In pixels: with a friend in his arms he needs so much room before him. */
const SWING = 34;
/** Where it points as long as nobody has aimed: up, before him, where it hides no face. In degrees. */
const AT_REST = -45;
/** Then it beckons that way; in pixels and frames. */
const BECKONS = { by: 5, period: 24 };

/** With a friend in his arms, at that height. */
export function canSwing({ physWorld: world, x }: PhysicsMovie, side: number, y: number): boolean {
  const end = (x + side * SWING) / SCALE;
  return !world.m_world.look(x / SCALE, y / SCALE, end, y / SCALE, isWall);
}

/** Where there is more of the level: seldom does one throw the other way. */
export const roomySide = (x: number): number => (x < AREA.width / 2 ? 1 : -1);

/** Points to where a thing is to fly. As long as it is there, the pointer is for aiming only. */
export class ThrowArrow extends Base {
  readonly i_mc = create("mc_throw_arrow");
  readonly in_mc = this.i_mc.in_mc;
  /** In degrees, clockwise from the right. */
  an = Number.NaN;
  /** NaN: no limit. */
  limitAngleUp = Number.NaN;
  limitAngleDown = Number.NaN;
  throwObject_mc: PhysicsMovie | null = null;
  /** Strength of the throw. */
  m = 1;
  /** One has pointed somewhere. */
  private _isAimed = false;
  private _frames = 0;

  static {
    register(ThrowArrow, "VurArev::ThrowArrow");
  }

  constructor(readonly physWorld: PhysicsWorld) {
    super();
    this.addChild(this.i_mc);
    this.buttonMode = false;
    this.mouseEnabled = false;
    this.mouseChildren = false;
  }

  override setEventListeners(on: boolean): void {
    super.setEventListeners(on);
    if (on) this.aimFirst();
    this.keepPointer(on);
    if (!this.stage) return;
    // A finger sends no movement before it presses.
    for (const type of [MouseEvent.MOUSE_DOWN, MouseEvent.MOUSE_MOVE]) {
      this.addRemEvList(this.stage, type, this.onPointer, on);
    }
    this.addRemEvList(this, Event.ENTER_FRAME, this.onEnterFrame, on);
  }

  /** Heroes and ladders do not hear the pointer meanwhile. */
  private keepPointer(on: boolean): void {
    this.physWorld.mouseBusy = on;
    this.blockLadders(on);
  }

  blockLadders(on: boolean): void {
    for (const ladder of this.physWorld.getInherited(Ladder)) ladder.setMouseEnbl(!on);
  }

  /** A finger that was lifted points nowhere. */
  aimFirst(): void {
    if (!usesFinger()) this.onMoveMouse();
    else {
      this._isAimed = false;
      this.aim(this._isAtWall ? UP : this._restsLeft ? -180 - AT_REST : AT_REST);
    }
  }

  /** He had to turn away from where one will throw. */
  private get _isAtWall(): boolean {
    const thrower = this._thrower;
    return !!thrower?.isSpecialState && !canSwing(thrower, roomySide(thrower.x), this.y);
  }

  /** One with limits is mirrored itself. */
  private get _restsLeft(): boolean {
    const thrower = this._thrower;
    const side = thrower?.isSpecialState ? thrower.scaleX : this._steadySide;
    return Number.isNaN(this.limitAngleUp) && side < 0;
  }

  /** He stands behind what he holds: at an edge that is on one side of it only. */
  private get _steadySide(): number {
    const { _thrower: thrower, x } = this;
    const side = roomySide(x);
    const isSteady = (to: number): boolean =>
      !thrower ||
      floorAt(thrower, x - to * REACH, thrower.y + thrower.radius, thrower.radius) !== null;
    return !isSteady(side) && isSteady(-side) ? -side : side;
  }

  private get _thrower(): CharacterHero | undefined {
    return this.physWorld.wumbas.find((one) => one.throw_mc === this);
  }

  private onEnterFrame(): void {
    this._frames++;
    if (!this._isAimed)
      this.beckon((1 - Math.cos((2 * Math.PI * this._frames) / BECKONS.period)) / 2);
  }

  private beckon(share: number): void {
    const way = this.an / DEGREES;
    this.in_mc.x = BECKONS.by * share * Math.cos(way);
    this.in_mc.y = BECKONS.by * share * Math.sin(way);
  }

  /** The press that took the thing up goes on to the stage, and does not aim yet. */
  private onPointer(): void {
    if (this._frames > 0 || !usesFinger()) this.onMoveMouse();
  }

  /** How far to the right one aims, from -1 to 1. */
  get way(): number {
    return Math.cos(this.an / DEGREES) * this.scaleX;
  }

  /** Who swings a friend turns to where one aims: an arrow across his face would hide him. */
  private turnThrower(): void {
    const { physWorld: world, x, y, _thrower: thrower } = this;
    const side = Math.sign(world.mouseX - (thrower?.x ?? 0));
    if (!thrower?.isSpecialState || side === 0 || side === thrower.scaleX) return;
    if (!canSwing(thrower, side, y)) return;
    thrower.scaleX = side;
    this.x = 2 * thrower.x - x;
  }

  onMoveMouse(): void {
    this._isAimed = true;
    this.beckon(0);
    this.turnThrower();
    this.aim(Math.atan2(this.mouseY, this.mouseX) * DEGREES);
  }

  private aim(aimed: number): void {
    if (aimed < this.limitAngleUp) this.an = this.limitAngleUp;
    else if (aimed > this.limitAngleDown) this.an = this.limitAngleDown;
    else this.an = aimed;
    this.in_mc.rotation = this.an;
  }

  /** That which takes it to the pointer, wherever that is by now. */
  flightFor(thrown: PhysicsMovie): Flight {
    const { physWorld: world, limitAngleUp: up, limitAngleDown: down } = this;
    // A mirrored arrow aims to the left within its limits.
    const allows = ({ x, y }: Pick<Point, "x" | "y">): boolean => {
      const angle = Math.atan2(y, x * Math.sign(this.scaleX)) * DEGREES;
      return !(angle < up || angle > down);
    };
    const tapped = { x: world.mouseX, y: world.mouseY };
    return flightTo(thrown, this, tapped, { fastest: THROW * this.m, allows });
  }

  /** `placeOnly`: whoever calls sets it in motion himself. */
  throwIt(placeOnly: boolean, element: PhysicsMovie | null = this.throwObject_mc): void {
    this.onMoveMouse();
    element?.setPos({ x: this.x, y: this.y });
    element?.aBody?.wake();
    this.keepPointer(false);
    if (!placeOnly && element) {
      const { x, y } = this.flightFor(element).velocity;
      element.setVelocity(x, y);
      play("throw_sound", this.x);
    }
    count("alert", `throw ${element?.classS}`);
  }
}
