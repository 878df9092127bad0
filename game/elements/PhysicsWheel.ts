import type { MovieClip } from "zovir/display";
import { Event, MouseEvent } from "zovir/events";
import { GlowFilter } from "zovir/filters";
import { Point } from "zovir/geom";
import { register } from "zovir/model";
import { Character } from "../creatures/Character";
import { usesFinger } from "../framework/finger";
import { PhysicsMovie, type Use } from "../physics/PhysicsMovie";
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
/** In degrees: whoever has turned so far has understood. */
const UNDERSTOOD = 45;
const HINTS = [
  { name: "mc_wheelHelper", x: -29, y: 20 },
  { name: "mc_wheelHelper2", x: 31, y: 20 },
] as const;

/** Turned by the finger, once a hero has come to it; it drives the device with its number. */
export class PhysicsWheel extends PhysicsMovie {
  /** Somebody has found out how. */
  static readonly TURNED = "turned";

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
  private _isTouched = false;
  private _startRotation = 0;
  private _hint: MovieClip | null = null;
  private _sound: SoundFabric | null = null;

  static {
    register(PhysicsWheel, "VurArev.MyPhysics::PhysicsWheel");
  }

  override get machine(): boolean {
    return true;
  }

  override get operable(): boolean {
    return true;
  }

  override get use(): Use {
    return "visit";
  }

  override createMyObject(): void {
    super.createMyObject();
    const devices = this.physWorld.getInherited(PhysicsMovedBy);
    this.myDevice = devices.find(({ id }) => id === this.id) ?? null;
    if (!this.myDevice) this.report("drives nothing");
    this._startRotation = this.rotation;
  }

  private get tips(): Tip[] {
    return this.physWorld.getPairsById(this).filter((one): one is Tip => one instanceof Tip);
  }

  override setEventListeners(on: boolean): void {
    super.setEventListeners(on);
    this.addRemEvList(this, MouseEvent.MOUSE_OVER, this.onMOverOut, on);
    this.addRemEvList(this, MouseEvent.MOUSE_OUT, this.onMOverOut, on);
    this.addRemEvList(this, MouseEvent.MOUSE_DOWN, this.onPress, on);
    this.addRemEvList(this, Event.ENTER_FRAME, this.onEF, on);
    this.physWorld.addElementEvent(this, PhysicsWheel.TURNED, on);
    if (this.stage) this.addRemEvList(this.stage, MouseEvent.MOUSE_UP, this.onRelease, on);
    if (!on) this.loop(false);
  }

  /** Also when the hero who has come to it stands in front: he passes the press on. */
  override mouseDown(): void {
    if (this._isActivated) this.onPress();
    else super.mouseDown();
  }

  override onContactChar(_character: Character): void {
    this._isTouched = true;
    this.jumpingThrough = true;
  }

  get isActivated(): boolean {
    return this._isActivated;
  }

  /** Once it can be turned, it stays so. */
  set isActivated(value: boolean) {
    if (!value || this._isActivated) return;
    this._isActivated = true;
    this.filters = [new GlowFilter(0xffffff)];
    this.buttonMode = true;
    this.mouseChildren = false;
    for (const tip of this.tips) if (!tip.visible) tip.contactMySwitch(true);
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
    this._pointerAngle = this.getMouseAngle();
    this._offset = this._pointerAngle - (this.rotation * Math.PI) / 180;
  }

  onRelease(): void {
    const wasTurning = this._isTurning;
    this._isTurning = false;
    // A finger that is lifted is nowhere, and nobody says that it has gone.
    if (usesFinger()) this._isOver = false;
    this.claimPointer();
    if (wasTurning) this.myDevice?.moveByControl(0, 0);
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
      this.isActivated = true;
      // They stay beside it, or they would hide it.
      for (const one of this.visitors) one.stopGo();
    }
    this._isTouched = false;
    // Who had it may have let it go meanwhile.
    this.claimPointer();
    if (!this._isTurning) {
      this.loop(false);
      return;
    }
    // A mirrored one drives its device the other way.
    const drive = -DRIVE * Math.sign(this.scaleX) * this.turn();
    this.myDevice?.moveByControl(0, drive);
    this.loop(Math.abs(drive) > 0.1);
  }

  private rotateTo(angle: number): void {
    this.setPos(null, angle);
    const turned = Math.abs(this.rotation - this._startRotation);
    if (!this._hint?.visible || turned <= UNDERSTOOD) return;
    this._hint.visible = false;
    this.dispatchEvent(new Event(PhysicsWheel.TURNED));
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
