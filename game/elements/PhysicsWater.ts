import { Event } from "zovir/events";
import { register } from "zovir/model";
import type { CharacterHero } from "../heroes/CharacterHero";
import { GameSettings, SCALE } from "../physics/GameSettings";
import { PhysicsMovie } from "../physics/PhysicsMovie";

/** In pixels: so much higher than its body it is painted. */
const CREST = 18;

/** In frames. */
const WAVE_EVERY = 96;

/** Rises or flows, from the start or when its switch says so. */
export class PhysicsWater extends PhysicsMovie {
  /** It waits until somebody has got on the raft; and again, once he has. */
  static readonly WAITS = "waits";

  /** In metres a frame. */
  velocityUp = 0;
  velocityLeft = 0;
  /** Where its middle rises to, in the level; 0: nothing stops it. */
  stopY = 0;
  /** 1: it waits for friends ashore, until they are aboard. */
  waits = 0;
  /** Where it began to rise, in metres. */
  private _ebb = 0;
  private _isWaiting = false;
  private _waitedFor = 0;
  override myFriction = 1;
  override myRestitution = 0;
  override collideMyBits: number = GameSettings.BITS_WATER;
  override objInfoParams: string[] = [
    ..."x y scaleX scaleY rotation velocityUp velocityLeft stopY waits id".split(" "),
  ];
  override startIndexForPanel = 5;

  static {
    register(PhysicsWater, "VurArev.MyPhysics::PhysicsWater");
  }

  override setEventListeners(on: boolean): void {
    super.setEventListeners(on);
    this.setContactListeners(on);
    this.physWorld.addElementEvent(this, PhysicsWater.WAITS, on);
    if (!on) this.removeEventListener(Event.ENTER_FRAME, this.onEnterFrameWater);
  }

  override createMyObject(): void {
    this.myDensity = 0;
    super.createMyObject();
    if (!this.id) this.start();
  }

  override contactMySwitch(): void {
    this.start();
  }

  private start(): void {
    if (this.velocityUp === 0 && this.velocityLeft === 0) return;
    this._ebb ||= this.aBody?.y ?? 0;
    this.addEventListener(Event.ENTER_FRAME, this.onEnterFrameWater);
  }

  onEnterFrameWater(): void {
    const body = this.aBody;
    if (!body) return;
    const up = this.waits ? this.riseFor(this.velocityUp) : this.velocityUp;
    if (this.stopY !== 0 && this.y <= this.stopY && up >= 0) return;
    body.place(body.x - this.velocityLeft, body.y - up);
  }

  /** A friend who has stepped off the raft could not get up to it again: the water sinks back to him. */
  private riseFor(up: number): number {
    const { left, right, top } = this.myMC.getBounds(this.parent);
    const ashore = this.physWorld.wumbas.filter(({ grounds, x }) => {
      const isOnLand = grounds.size > 0 && ![...grounds].some((one) => one.canSwimInWater);
      return isOnLand && x > left && x < right;
    });
    const room = Math.min(...ashore.map(({ radius, y }) => top - CREST - y - radius)) / SCALE;
    this.waitFor(room < up ? ashore : []);
    const ebb = (this.aBody?.y ?? 0) - this._ebb;
    return Math.max(-up, ebb, Math.min(up, room));
  }

  /** They wave to those aboard. */
  private waitFor(friends: readonly CharacterHero[]): void {
    const isWaiting = friends.length > 0;
    if (isWaiting !== this._isWaiting) this.dispatchEvent(new Event(PhysicsWater.WAITS));
    this._isWaiting = isWaiting;
    this._waitedFor = isWaiting ? this._waitedFor + 1 : 0;
    if (this._waitedFor % WAVE_EVERY !== 1) return;
    for (const one of friends) if (one.isStanding) one.moods.sayHello();
  }

  /** What was painted of it comes along. */
  override setPositionSpecial(): void {
    if (!this.painted || !this.aBody) return;
    this.painted.x = this.aBody.x * SCALE;
    this.painted.y = this.aBody.y * SCALE;
  }

  override onContactMe(other: PhysicsMovie, _contact: unknown, isAdd: boolean): void {
    if (isAdd && !other.isSwimDown) other.swimIfCan();
  }
}
