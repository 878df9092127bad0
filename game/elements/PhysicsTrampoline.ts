import type { MovieClip } from "zovir/display";
import { Event, MouseEvent, TextEvent } from "zovir/events";
import { GlowFilter } from "zovir/filters";
import { register } from "zovir/model";
import { getTimer } from "zovir/utils";
import { Character } from "../creatures/Character";
import type { CharacterHero } from "../heroes/CharacterHero";
import type { Contact } from "../physics/Contact";
import type { Shape } from "../physics/engine/World";
import { SCALE } from "../physics/GameSettings";
import { PhysicsMovie, type Use } from "../physics/PhysicsMovie";
import { play } from "../sound/play";

/** In metres per second: whatever lands here leaves at these speeds, however heavy it is. */
const UP = 13.5;
const SIDEWAYS = 1.8;
/** Slower than this counts as standing still. */
const STILL = 0.1;
/** Of the contact's normal: what comes against the sides is not thrown. */
const FROM_ABOVE = 0.7;
/** In milliseconds. */
const SOUND_PAUSE = 50;

/** A springboard. Some are turned on and off by a tap. */
export class PhysicsTrampoline extends PhysicsMovie {
  /** The text is its number. */
  static readonly EVENT_ON = "tramp_on";
  /** It is awake now. */
  static readonly WAKES = "wakes";

  isOn = 1;
  onOff = false;
  /** 1: once awake, it stays awake. */
  onlyOn = 0;
  kPower = 1;
  override myFixedRotation = true;
  override objInfoParams: string[] = [...this.objInfoParams, "isOn", "onlyOn", "inFront"];
  private readonly in_mc = this.myMC.getChildByName("in_mc") as MovieClip;
  private _soundTime = Number.NEGATIVE_INFINITY;

  static {
    register(PhysicsTrampoline, "VurArev.MyPhysics::PhysicsTrampoline");
  }

  override get machine(): boolean {
    return true;
  }

  override get use(): Use {
    return this.isOn === 0 ? "" : "mount";
  }

  /** Friends walk past it, and who jumps on it is thrown. */
  override get standable(): boolean {
    return false;
  }

  /** Solid from above alone: a friend who jumps up inside of it would be pressed into the ground. */
  override isSolidFor({ isFlying, y }: CharacterHero, shape: Shape): boolean {
    const { top } = shape.bounds({ left: 0, top: 0, right: 0, bottom: 0 });
    return isFlying && y < top * SCALE;
  }

  override setEventListeners(on: boolean): void {
    super.setEventListeners(on);
    this.addRemEvList(this, Event.ENTER_FRAME, this.onEF, on);
    this.physWorld.addElementEvent(this, PhysicsTrampoline.WAKES, on);
    this.setContactListeners(on);
  }

  override createMyObject(): void {
    super.createMyObject();
    if (this.onOff) {
      this.buttonMode = true;
      this.addEventListener(MouseEvent.ROLL_OVER, this.onMOverOut);
      this.addEventListener(MouseEvent.ROLL_OUT, this.onMOverOut);
      this.addRemOverOutSetter(this.myMC, true);
    }
    if (this.isOn !== 0) return;
    this.in_mc.gotoAndStop("off");
    const curling = this.in_mc.getChildAt(0) as MovieClip;
    curling.gotoAndStop?.(curling.totalFrames);
  }

  onMOverOut(event: MouseEvent): void {
    const isOver = event.type === MouseEvent.ROLL_OVER && this.buttonMode;
    this.filters = isOver ? [new GlowFilter(0xffffff, 1, 8, 8, 3)] : [];
  }

  override mouseDown(): void {
    if (!this.buttonMode) {
      super.mouseDown();
      return;
    }
    this.isOn = 1 - this.isOn;
    this.in_mc.gotoAndStop(this.isOn === 1 ? "on" : "off");
    play("caterpillar_transform", this.x);
    if (this.isOn === 0) return;
    if (this.onlyOn !== 0) {
      this.buttonMode = false;
      this.filters = [];
    }
    const event = new TextEvent(PhysicsTrampoline.EVENT_ON, false, false, String(this.id));
    this.physWorld.dispatchEvent(event);
    this.dispatchEvent(new Event(PhysicsTrampoline.WAKES));
  }

  onEF(): void {
    if (this.in_mc.currentFrameLabel === "press") this.in_mc.gotoAndStop("relax");
  }

  override onContactMe(other: PhysicsMovie, contact: Contact, isAdd: boolean): void {
    const isLanding = isAdd && contact.normalY >= FROM_ABOVE && other.velocityY !== 0;
    if (!isLanding || this.isOn === 0) return;
    const thrown = Character.getChar(other) ?? other;
    const isForth = other.velocityX > -STILL;
    if (thrown instanceof Character) thrown.bounce();
    const turned = (this.rotation * Math.PI) / 180;
    const up = UP * this.kPower;
    // A tilted one throws straight along its own axis.
    if (turned !== 0) thrown.setVelocity(up * Math.sin(turned), -up * Math.cos(turned));
    else thrown.setVelocity(isForth ? SIDEWAYS : -SIDEWAYS, -up);
    if (thrown instanceof Character) thrown.state = Character._FLY;
    this.in_mc.gotoAndStop("press");
    const now = getTimer();
    if (now - this._soundTime >= SOUND_PAUSE) play("caterpillar_jump", this.x);
    this._soundTime = now;
  }
}
