import { SimpleButton } from "zovir/display";
import { Event, MouseEvent } from "zovir/events";
import { Point } from "zovir/geom";
import { register } from "zovir/model";
import { count } from "../branding/counting";
import { fliesInto, flightsTo } from "../creatures/flight";
import { ItemThrow } from "../elements/ItemThrow";
import { Ladder } from "../elements/Ladder";
import { Thought } from "../elements/Thought";
import { Base } from "../framework/Base";
import { AREA } from "../framework/Cor";
import { usesFinger } from "../framework/finger";
import type { PhysicsMovie } from "../physics/PhysicsMovie";
import type { PhysicsWorld } from "../physics/PhysicsWorld";
import { isBlocked } from "../physics/sight";
import { play } from "../sound/play";
import { create } from "../symbols/create";
import type { CharacterHero } from "./CharacterHero";

const DEGREES = 180 / Math.PI;
/** In pixels: with a friend in his arms he needs so much room before him. */
const SWING = 34;
/** Where it points as long as no finger has aimed: up, before him, where it hides no face. In degrees. */
const AT_REST = -45;
/** In pixels: a press so near to the arrow's beginning means what is held there. */
const HELD = 16;

/** With a friend in his arms, at that height. */
export const canSwing = (hero: PhysicsMovie, side: number, y: number): boolean =>
  !isBlocked(hero, { x: hero.x, y }, { x: side * SWING });

/** Where there is more of the level: seldom does one throw the other way. */
export const roomySide = (x: number): number => (x < AREA.width / 2 ? 1 : -1);

/**
 * Turns so that the flight passes through the pointer, and what is thrown leaves the way it points. As
 * long as it is there, the pointer is for aiming only: a mouse throws where it is pressed. A finger aims
 * while it is down, wherever it came down, and throws when it is lifted.
 */
export class ThrowArrow extends Base {
  readonly i_mc = create("mc_throw_arrow");
  readonly in_mc = this.i_mc.in_mc;
  /** In degrees, clockwise from the right. */
  an = Number.NaN;
  /** NaN: no limit. */
  limitAngleUp = Number.NaN;
  limitAngleDown = Number.NaN;
  /** Null: a friend is thrown. */
  readonly item: ItemThrow | null;
  private _isHeld = false;
  /** One has pointed somewhere. */
  private _isAimed = false;
  /** In pixels, seen from him who throws; NaN in its first frame. */
  private _height = Number.NaN;

  static {
    register(ThrowArrow, "VurArev::ThrowArrow");
  }

  constructor(
    readonly physWorld: PhysicsWorld,
    private readonly _thrower: CharacterHero,
    readonly throwObject_mc: PhysicsMovie,
    /** Strength of the throw. */
    readonly m: number,
  ) {
    super();
    this.item = throwObject_mc instanceof ItemThrow ? throwObject_mc : null;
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
    this.addRemEvList(this.stage, MouseEvent.MOUSE_DOWN, this.onPress, on);
    this.addRemEvList(this.stage, MouseEvent.MOUSE_MOVE, this.onMoveMouse, on);
    this.addRemEvList(this.stage, MouseEvent.MOUSE_UP, this.onLift, on);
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
    if (!usesFinger()) {
      this.onMoveMouse();
      return;
    }
    this._isAimed = false;
    const { isSpecialState, scaleX } = this._thrower;
    const side = isSpecialState ? scaleX : roomySide(this.x);
    // One with limits is mirrored itself.
    this.aim(Number.isNaN(this.limitAngleUp) && side < 0 ? -180 - AT_REST : AT_REST);
  }

  /** It stays as high over the thrower as it was, for a lift may carry him. */
  private onEnterFrame(): void {
    this.visible = !this.physWorld.levelComplete;
    if (Number.isNaN(this._height)) this._height = this.y - this._thrower.y;
    else this.y = this._thrower.y + this._height;
  }

  /** Buttons beside the level are for themselves. */
  private onPress({ target }: MouseEvent): void {
    this._isHeld = !(target instanceof SimpleButton) && !this.physWorld.mouseWindow;
    // The press that took the thing up comes here, too, and does not aim yet.
    if (!this._isHeld || (this.item && Number.isNaN(this._height))) return;
    this.onMoveMouse();
    if (!usesFinger()) this.letGo();
  }

  private onLift(): void {
    const isAimed = usesFinger() && this._isHeld && this._isAimed;
    this._isHeld = false;
    if (isAimed) this.letGo();
  }

  /** Who swings a friend turns to where one aims: an arrow across his face would hide him. */
  private turnThrower(): void {
    const { physWorld: world, x, y, _thrower: thrower } = this;
    const side = Math.sign(world.mouseX - thrower.x);
    if (!thrower.isSpecialState || side === 0 || side === thrower.scaleX) return;
    if (!canSwing(thrower, side, y)) return;
    thrower.scaleX = side;
    this.x = 2 * thrower.x - x;
  }

  onMoveMouse(): void {
    this._isAimed = true;
    this.turnThrower();
    this.aim(this._wayToPointer());
  }

  /** So that the flight passes through it; where it does not get there, straight to it. */
  private _wayToPointer(): number {
    const { item, physWorld: world } = this;
    const thrown = item?.realItem ?? this.throwObject_mc;
    const ways = flightsTo(thrown, this, { x: world.mouseX, y: world.mouseY }, this.m);
    const angles = ways.map(({ x, y }) => Math.atan2(y, x * Math.sign(this.scaleX)) * DEGREES);
    const { limitAngleDown: down, limitAngleUp: up } = this;
    const allowed = angles.find((one) => !(one < up) && !(one > down));
    return allowed ?? Math.atan2(this.mouseY, this.mouseX) * DEGREES;
  }

  private aim(aimed: number): void {
    if (aimed < this.limitAngleUp) this.an = this.limitAngleUp;
    else if (aimed > this.limitAngleDown) this.an = this.limitAngleDown;
    else this.an = aimed;
    this.in_mc.rotation = this.an;
  }

  /** Where it points. A mirrored one aims to the left within its limits. */
  getVector(): Point {
    const { x, y } = Point.polar(1, this.an / DEGREES);
    return new Point(x * Math.sign(this.scaleX), y);
  }

  /** `placeOnly`: whoever calls sets it in motion himself. */
  throwIt(placeOnly: boolean, element = this.throwObject_mc): void {
    element.setPos({ x: this.x, y: this.y });
    element.aBody?.wake();
    this.keepPointer(false);
    if (!placeOnly) {
      const { x, y } = this.getVector();
      element.throwMe(x, y, this.m);
      play("throw_sound", this.x);
    }
    count("alert", `throw ${element.classS}`);
  }

  /** Throws where the player has aimed. A press on the thrower gives it up, one on what he holds does not aim yet. */
  private letGo(): void {
    const { item, mouseX, mouseY, physWorld: world, _thrower: thrower } = this;
    const { box, myMC, scaleX } = thrower;
    // The thrower leans back from what he holds.
    box.offset(myMC.in_mc.x * scaleX, 0);
    const isHeld = Math.hypot(mouseX, mouseY) < HELD;
    const isRepeated = isHeld || (!item && world.party.isSaidAgain(thrower));
    if (isRepeated) this.aimFirst();
    else if (!box.contains(world.mouseX, world.mouseY)) this.throwNow();
    else if (item) item.targetState = "ready";
    else thrower.state = "stand";
  }

  throwNow(): void {
    const { item, physWorld, _thrower: thrower } = this;
    // The player may have aimed before the arrow was there.
    this.onMoveMouse();
    // Who aims at the sky means the direction.
    const thing = physWorld.physObjs.find((one) => (one.flips || one.use) && one.isAimedAt);
    const thrown = item?.realItem ?? this.throwObject_mc;
    const isHit = thing && fliesInto(thrown, this, this.getVector(), this.m, thing.box);
    if (isHit === false) Thought.say(thrower, "#far3");
    if (item) {
      this.throwIt(false, item.realItem);
      item.targetState = "action";
      thrower.showAnimation("fling");
    } else {
      physWorld.wumbasObj.wumbaMini.throwMyWumba(thrower, this);
      thrower.state = "stand";
    }
  }
}

export function addArrow(
  hero: CharacterHero,
  element: PhysicsMovie,
  strength: number,
  { x, y }: Pick<Point, "x" | "y">,
): void {
  hero.throw_mc = new ThrowArrow(hero.physWorld, hero, element, strength);
  hero.addChildExt(hero.physWorld, hero.throw_mc, x, y);
}

export function dropArrow(hero: CharacterHero): void {
  hero.throw_mc?.removeMe();
  hero.throw_mc = null;
}

/** He takes up a thing. */
export function aimAt(hero: CharacterHero, item: ItemThrow): void {
  if (hero.throw_mc) return;
  // They get down from each other first.
  if (hero.isSpecialState) hero.state = "stand";
  if (!hero.isGoState) return;
  hero.end();
  hero.state = "throwing";
  // Friends who came along stand behind him.
  hero.moveForwardLayer();
  addArrow(hero, item, item.canBeThrown, item.thrownFrom);
  item.throw_mc = hero.throw_mc;
  item.aBody?.setAngularVelocity(0.1);
  hero.showAnimation(item.isDrawn ? "pull" : "aim");
}
