import { Event } from "zovir/events";
import { register } from "zovir/model";
import { GameSettings, SCALE } from "../physics/GameSettings";
import { PhysicsMovie } from "../physics/PhysicsMovie";

/** Rises or flows, from the start or when its switch says so. */
export class PhysicsWater extends PhysicsMovie {
  /** In metres a frame. */
  velocityUp = 0;
  velocityLeft = 0;
  /** Where its middle rises to, in the level; 0: nothing stops it. */
  stopY = 0;
  override myFriction = 1;
  override myRestitution = 0;
  override collideMyBits: number = GameSettings.BITS_WATER;
  override objInfoParams: string[] = [
    ..."x y scaleX scaleY rotation velocityUp velocityLeft stopY id".split(" "),
  ];
  override startIndexForPanel = 5;

  static {
    register(PhysicsWater, "VurArev.MyPhysics::PhysicsWater");
  }

  override setEventListeners(on: boolean): void {
    super.setEventListeners(on);
    this.setContactListeners(on);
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
    this.addEventListener(Event.ENTER_FRAME, this.onEnterFrameWater);
  }

  onEnterFrameWater(): void {
    const body = this.aBody;
    if (this.stopY !== 0 && this.y <= this.stopY) return;
    body?.place(body.x - this.velocityLeft, body.y - this.velocityUp);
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
