import type { MovieClip } from "zovir/display";
import { Event, MouseEvent } from "zovir/events";
import { GlowFilter } from "zovir/filters";
import { Point } from "zovir/geom";
import { register } from "zovir/model";
import { Character } from "../creatures/Character";
import { usesFinger } from "../framework/finger";
import { PhysicsMovie } from "../physics/PhysicsMovie";
import { playLoop } from "../sound/play";
import type { SoundFabric } from "../sound/SoundFabric";
import { create } from "../symbols/create";
import { PhysicsMovedBy } from "./PhysicsMovedBy";
import { Tip } from "./Tip";

/** In radians a frame. */
const FASTEST = 0.4;
/** Smaller turns let the last one run down. */
const SMALLEST = 0.1 * FASTEST;
const RUNS_DOWN = 0.9;
const DRIVE = 7;
/** In radians a frame, and in frames: a press on one side pushes that down. What is longer is no tap. */
const PUSH = { speed: 0.13, tap: 12, after: 3 };
/** In pixels: a press on the middle is one on the right, which raises what hangs on the wheel. */
const HUB = 12;
/** In pixels: a finger that does not turn the wheel is not quite still. */
const STILL = 5;
/** In degrees: whoever has turned so far has understood. */
const UNDERSTOOD = 45;
const HINTS = [
  { name: "mc_wheelHelper", x: -29, y: 20 },
  { name: "mc_wheelHelper2", x: 31, y: 20 },
] as const;

/** In pixels: a wheel on a post is not reached on foot. */
const HIGH = 60;

/** Turned by the finger, once a hero has come to it; it drives the device with its number. */
export class PhysicsWheel extends PhysicsMovie {
  /** Which hint is shown: 0 on the left, else on the right. */
  helpSide = 0;
  override myFixedRotation = true;
  override objInfoParams: string[] = [...this.objInfoParams, "helpSide"];
  /** Those who make it turnable by coming there. */
  checkSwitchWith: readonly PhysicsMovie[] = [];
  private myDevice: PhysicsMovedBy | null = null;
  private _isActivated = false;
  private _isOver = false;
  private _isTurning = false;
  private _hasPointer = false;
  private _offset = 0;
  private _pointerAngle = 0;
  private _lastStep = 0;
  private _lastPointer: Point | null = null;
  /** Where it was pressed, as long as nobody draws it round, and how many frames ago. */
  private _pressed: Point | null = null;
  private _frames = 0;
  /** Then it stops when it is let go, and else where its device is of use. */
  private _isHeld = false;
  /** To which a press turns it: 1 is clockwise. */
  private _side = 1;
  /** Where it was pressed when nobody was there. */
  private _called: Point | null = null;
  private _isTouched = false;
  private _startRotation = 0;
  private _hint: MovieClip | null = null;
  private _sound: SoundFabric | null = null;

  static {
    register(PhysicsWheel, "VurArev.MyPhysics::PhysicsWheel");
  }

  override createMyObject(): void {
    super.createMyObject();
    const devices = this.physWorld.getInherited(PhysicsMovedBy);
    this.myDevice = devices.find(({ id }) => id === this.id) ?? null;
    if (!this.myDevice) this.report("drives nothing");
    this._startRotation = this.rotation;
    for (const arrow of this.arrows) arrow.servesFor(this);
  }

  private get tips(): Tip[] {
    return this.physWorld.getPairsById(this).filter((one): one is Tip => one instanceof Tip);
  }

  /** Those beside it say to which side it turns. */
  private get arrows(): Tip[] {
    return this.tips.filter(({ arrow }) => arrow !== 0);
  }

  override setEventListeners(on: boolean): void {
    super.setEventListeners(on);
    this.addRemEvList(this, MouseEvent.MOUSE_OVER, this.onMOverOut, on);
    this.addRemEvList(this, MouseEvent.MOUSE_OUT, this.onMOverOut, on);
    this.addRemEvList(this, MouseEvent.MOUSE_DOWN, this.onPress, on);
    this.addRemEvList(this, Event.ENTER_FRAME, this.onEF, on);
    if (this.stage) this.addRemEvList(this.stage, MouseEvent.MOUSE_UP, this.onRelease, on);
    if (!on) this.loop(false);
  }

  /** Also when the hero who has come to it stands in front: he passes the press on. */
  override mouseDown(): void {
    if (this._isActivated) this.onPress();
    else {
      this._called = this.pointer;
      this.physWorld.readPointer();
      const hero = this.physWorld.currentWumba;
      const isLevel = hero !== null && hero.y - this.y < HIGH;
      // Whatever was pressed of it, or above it: they come to the wheel itself.
      if (isLevel && hero.canMouseGoJump) hero.go(new Point(this.x, hero.y));
      else super.mouseDown();
      hero?.comeToUse(this);
    }
  }

  override onContactChar(_character: Character): void {
    this._isTouched = true;
    this.jumpingThrough = true;
  }

  get isActivated(): boolean {
    return this._isActivated;
  }

  private activate(): void {
    this._isActivated = true;
    this.filters = [new GlowFilter(0xffffff)];
    this.buttonMode = true;
    this.mouseChildren = false;
    for (const tip of this.tips) if (!tip.visible) tip.contactMySwitch(true);
    // Arrows that stay tell more than the one that goes.
    if (this.arrows.length > 0) return;
    const { name, x, y } = HINTS[this.helpSide === 0 ? 0 : 1];
    this._hint = this.addChildExt(this, create(name), x, y);
    this._hint.mouseChildren = false;
  }

  /** Those who are on their way to it. */
  private get visitors(): Character[] {
    const half = this.width / 2;
    return this.checkSwitchWith
      .map((one) => Character.getChar(one))
      .filter((one) => one !== null)
      .filter(({ goPoint }) => goPoint && Math.abs(goPoint.x - this.x) < half);
  }

  /** They stay beside it, or they would hide it, and do what the press was for. */
  private receive(): void {
    for (const one of this.visitors) one.stopGo();
    if (!this._called) return;
    this.pressAt(this._called);
    this._called = null;
  }

  private get pointer(): Point {
    const { mouseX = 0, mouseY = 0 } = this.parent ?? {};
    return new Point(mouseX, mouseY);
  }

  /** Heroes leave the pointer alone while it is over the wheel, or turns it. Who aims keeps it. */
  private claimPointer(): void {
    const world = this.physWorld;
    const isMine = this._isActivated && (this._isOver || this._isTurning);
    if (isMine === this._hasPointer || (isMine && world.mouseBusy)) return;
    this._hasPointer = isMine;
    world.mouseBusy = isMine;
  }

  onMOverOut(event: MouseEvent): void {
    this._isOver = event.type === MouseEvent.MOUSE_OVER;
    this.claimPointer();
  }

  onPress(): void {
    if (!this._isActivated) return;
    this._isTurning = true;
    this.claimPointer();
    this._lastPointer = null;
    this.pressAt(this.pointer);
    this.grip();
  }

  private grip(): void {
    this._pointerAngle = this.getMouseAngle();
    this._offset = this._pointerAngle - (this.rotation * Math.PI) / 180;
  }

  onRelease(): void {
    const wasTurning = this._isTurning;
    this._isTurning = false;
    // A finger that is lifted is nowhere, and nobody says that it has gone.
    if (usesFinger()) this._isOver = false;
    this.claimPointer();
    if (wasTurning && !this._pressed) this.myDevice?.letGo();
  }

  /** Around its middle, as if it were not turned. */
  private getMouseAngle(): number {
    const { parent } = this;
    return parent ? Math.atan2(parent.mouseY - this.y, parent.mouseX - this.x) : 0;
  }

  onEF(): void {
    const isReached = (one: PhysicsMovie): boolean => one.myMC.hitTestObject(this.myMC);
    const isManned = this._isTouched || this.checkSwitchWith.some(isReached);
    if (isManned && !this._isActivated) {
      this.activate();
      this.receive();
    } else if (this.visitors.length === 0) {
      // They have been told something else.
      this._called = null;
    }
    this._isTouched = false;
    // Who had it may have let it go meanwhile.
    this.claimPointer();
    if (!this._isTurning && !this._pressed) {
      this.loop(false);
      return;
    }
    if (!this._isTurning && (this._isHeld || this.myDevice?.isThere(this._frames))) {
      this._pressed = null;
      this.myDevice?.letGo();
      return;
    }
    const drive = -DRIVE * (this._pressed ? this.push(this._pressed) : this.turn());
    this.myDevice?.moveByControl(0, drive);
    this.loop(Math.abs(drive) > 0.1);
  }

  /** Answers how far it has turned by a press alone. */
  private push({ x, y }: Point): number {
    const { mouseX = 0, mouseY = 0 } = this.parent ?? {};
    this._frames++;
    this._isHeld ||= this._isTurning && this._frames > PUSH.tap;
    if (this._isTurning && Math.hypot(mouseX - x, mouseY - y) > STILL) {
      this._pressed = null;
      if (this._frames > PUSH.after) this.grip();
      return this.turn();
    }
    // Who draws it round does not begin at once.
    if (this._isTurning && this._frames <= PUSH.after) return 0;
    const step = this._side * PUSH.speed;
    this.rotateTo((this.rotation * Math.PI) / 180 + step);
    return step;
  }

  /** In the middle it turns on, and back where it cannot go on. */
  private pressAt(point: Point): void {
    this._pressed = point;
    this._frames = 0;
    this._isHeld = false;
    if (Math.abs(point.x - this.x) >= HUB) this._side = Math.sign(point.x - this.x);
    else if (!this.myDevice?.canGo(-DRIVE * this._side)) this._side = -this._side;
  }

  private rotateTo(angle: number): void {
    this.setPos(null, angle);
    const turned = Math.abs(this.rotation - this._startRotation);
    if (this._hint && turned > UNDERSTOOD) this._hint.visible = false;
  }

  /** Follows the pointer, and answers how far it has turned since the last frame. */
  private turn(): number {
    const { mouseX = 0, mouseY = 0 } = this.parent ?? {};
    if (this._lastPointer?.x === mouseX && this._lastPointer.y === mouseY) return 0;
    this._lastPointer = new Point(mouseX, mouseY);
    const angle = this.getMouseAngle();
    let step = angle - this._pointerAngle;
    if (step > Math.PI) step -= 2 * Math.PI;
    if (step < -Math.PI) step += 2 * Math.PI;
    this._pointerAngle = angle;
    if (Math.abs(step) < SMALLEST) step = RUNS_DOWN * this._lastStep;
    this.rotateTo(angle - this._offset);
    this._lastStep = Math.max(-FASTEST, Math.min(FASTEST, step));
    return this._lastStep;
  }

  private loop(on: boolean): void {
    this._sound = playLoop(on, this._sound, "mechanism3_loop", this.x);
  }
}
