import type { DisplayObject } from "zovir/display";
import { Event } from "zovir/events";
import { GlowFilter } from "zovir/filters";
import type { Point } from "zovir/geom";
import { register, trace } from "zovir/model";
import { getTimer } from "zovir/utils";
import type { Shape } from "../physics/engine/World";
import { SCALE } from "../physics/GameSettings";
import { PhysicsMovie, type Use } from "../physics/PhysicsMovie";
import { play } from "../sound/play";

/** Flips that follow each other faster make one sound. In milliseconds. */
const SOUND_PAUSE = 500;
/** In milliseconds. */
const SWAYS = 3000;
/** In pixels: a button is flat, a finger is not. */
const ABOVE = 20;

/**
 * Somebody who touches it arms it, and a tap then flips it; with `autoOn` the touch does it alone.
 * Its partners hear of each flip.
 */
export class PhysicsSwitcher extends PhysicsMovie {
  static readonly EVENT_SWITCH = "switch_event";

  /** 1: once on, always on. */
  onlyOn = 0;
  /** 1: on as long as it is touched. */
  autoOn = 0;
  /** The thing that the heroes must have found before; "0": none. */
  opensWith = "0";
  /** 1: touched when its own middle lies within the other. */
  contactCenter = 0;
  /** "1" for that of a lever, "0" for none. */
  sound = "1";
  sound_manual = "";
  override jumpingThrough = true;
  override objInfoParams: string[] = [
    ..."x y scaleX scaleY rotation id onlyOn autoOn sound opensWith inFront".split(" "),
  ];
  override startIndexForPanel = 5;
  /** Those whose touch counts; all who press switches, unless somebody says otherwise. */
  checkSwitchWith: readonly PhysicsMovie[] | null = null;
  protected myDevices: PhysicsMovie[] = [];
  protected readonly hit_mc: DisplayObject = this.myMC.getChildByName("hit_mc") ?? this;
  protected switcherOn = false;
  private _isArmed = false;
  private _soundTime = Number.NEGATIVE_INFINITY;
  private _touchTime = Number.NEGATIVE_INFINITY;

  static {
    register(PhysicsSwitcher, "VurArev.MyPhysics::PhysicsSwitcher");
  }

  get isOn(): boolean {
    return this.switcherOn;
  }
  /** It will never switch again. */
  get isSpent(): boolean {
    return this.onlyOn !== 0 && this.switcherOn;
  }

  override setEventListeners(on: boolean): void {
    super.setEventListeners(on);
    this.addRemEvList(this, Event.ENTER_FRAME, this.onEnterFrameContact, on);
    this.physWorld.addElementEvent(this, PhysicsSwitcher.EVENT_SWITCH, on);
  }

  override createMyObject(): void {
    super.createMyObject();
    this.myDevices = this.id ? this.physWorld.getPairsById(this) : [];
    if (this.sound_manual) this.sound = this.sound_manual;
    if (this.sound === "1") this.sound = "lever_sound";
  }

  onEnterFrameContact(): void {
    this.checkSwitchWith ??= this.physWorld.physObjs.filter((one) => one.isContactSwitches);
    const { opensWith } = this;
    const isLocked = opensWith && opensWith !== "0" && !this.physWorld.inventory[opensWith];
    const isTouched = (one: PhysicsMovie): boolean => one.canOpenSwitchs && this.contact(one);
    this.turnOn(!isLocked && this.checkSwitchWith.some(isTouched));
  }

  /** Whether one points at it. */
  isAt({ x, y }: Pick<Point, "x" | "y">): boolean {
    const { left, right, top, bottom } = this.myMC.getBounds(this.parent);
    return this.visible && x > left && x < right && y > top - ABOVE && y < bottom;
  }

  /** Nobody pulls a lever through the floor on which it stands. */
  private _isOutOfReach(other: PhysicsMovie): boolean {
    const { m_world: world, wumbas } = this.physWorld;
    const hero = wumbas.find((one) => one === other);
    if (!hero || hero.isSpecialState || this.autoOn) return false;
    // What hangs down to the floor may lie in it with its end.
    const { left, right, top } = this.hit_mc.getBounds(this.parent);
    const x = (left + right) / 2 / SCALE;
    const isFloor = ({ body }: Shape): boolean => body.isStatic && body.userData !== this;
    return world.look(hero.x / SCALE, hero.y / SCALE, x, top / SCALE, isFloor) !== null;
  }

  /** A friend who breathes or waves beside a plate does not press it by his hands. */
  private _isTouchedBy(other: PhysicsMovie): boolean {
    const friend = this.autoOn ? this.physWorld.wumbas.find((one) => one === other) : undefined;
    if (!friend?.isStanding) return other.myMC.hitTestObject(this.hit_mc);
    return other.box.intersects(this.hit_mc.getBounds(this.parent));
  }

  protected contact(other: PhysicsMovie): boolean {
    if (!this.contactCenter) return this._isTouchedBy(other) && !this._isOutOfReach(other);
    const { left, right, top, bottom } = other.myMC.getBounds(this.parent);
    return this.x > left && this.x < right && this.y > top && this.y < bottom;
  }

  /** Something is open only as long as the other one stays there, and no lever that stays on holds it, too. */
  isHeldBy(other: PhysicsMovie): boolean {
    const { myDevices } = this;
    const isHeld = this.autoOn !== 0 && !this.isSpent && myDevices.length > 0;
    const staysOpen = myDevices.some((one) => one instanceof PhysicsSwitcher && one.isSpent);
    return isHeld && !staysOpen && this.contact(other);
  }

  /** Nobody else and nothing else keeps it on. */
  isHeldOnlyBy(hero: PhysicsMovie): boolean {
    const isOther = (one: PhysicsMovie): boolean =>
      one !== hero && one.canOpenSwitchs && this.contact(one);
    return this.isHeldBy(hero) && !this.checkSwitchWith?.some(isOther);
  }

  /** Called on every frame; it acts on changes only. */
  turnOn(on: boolean): void {
    if (this.isSpent) return;
    if (on) this._touchTime = getTimer();
    if (on !== this._isArmed) this.arm(on);
    if (this.autoOn && this.switcherOn !== on) this.changeSwitcherState();
  }

  private arm(on: boolean): void {
    this._isArmed = on;
    if (!this.autoOn) this.addRemOverOutSetter(this.myMC, on);
    this.filters = on ? [new GlowFilter(0xffffff, 1, 10, 10, 2)] : [];
    this.buttonMode = on;
  }

  changeSwitcherState(): void {
    if (this.isSpent) return;
    this.switcherOn = !this.switcherOn;
    this.myMC.gotoAndStop(this.switcherOn ? "on" : "off");
    this.dispatchEvent(new Event(PhysicsSwitcher.EVENT_SWITCH));
    if (this.switcherOn) trace(`switch ${this.classS} on`);
    this.playFlip();
    if (this.onlyOn) this.arm(false);
    this.sayContact(this.switcherOn);
  }

  private playFlip(): void {
    const now = getTimer();
    if (!this.sound || this.sound === "0" || now - this._soundTime <= SOUND_PAUSE) return;
    play(this.sound, this.x);
    this._soundTime = now;
  }

  protected sayContact(on: boolean): void {
    for (const device of this.myDevices) device.contactMySwitch(on, this);
  }

  /** On top of a tower or at the end of a chain a friend sways: he gets hold of it at the next swing. */
  private get _isAtHand(): boolean {
    const isSwaying = this.physWorld.currentWumba?.isSpecialState ?? false;
    return this._isArmed || (isSwaying && getTimer() - this._touchTime < SWAYS);
  }

  override get flips(): boolean {
    return this.use === "work";
  }

  override get operable(): boolean {
    return !this.isSpent;
  }

  /** One that goes on by itself is a place to go to, also while somebody stands there. */
  override get hearsPress(): boolean {
    return super.hearsPress && this.autoOn === 0;
  }

  override get use(): Use {
    return this.autoOn || this.isSpent ? "" : "work";
  }

  override get handle(): DisplayObject {
    return this.hit_mc;
  }

  /** One that nobody has at hand is a place like any other. */
  override mouseDown(): void {
    if (!this._isAtHand || this.autoOn) {
      super.mouseDown();
      return;
    }
    this.physWorld.wumbas.find((one) => one.isStanding && this.contact(one))?.pull(this);
    this.changeSwitcherState();
  }

  /** For switches that are no use to a finger: the place is one like any other. */
  protected nothingMouseDown(): void {
    super.mouseDown();
  }
}
