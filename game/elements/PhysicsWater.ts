import { Event } from "zovir/events";
import { register } from "zovir/model";
import { GameSettings, SCALE } from "../physics/GameSettings";
import { PhysicsMovie } from "../physics/PhysicsMovie";

/** In pixels: so much higher than its body it is painted. */
const WAVES = 18;

/** Rises or flows, from the start or when its switch says so. */
export class PhysicsWater extends PhysicsMovie {
  /** In metres a frame. */
  velocityUp = 0;
  velocityLeft = 0;
  /** Where its middle rises to, in the level; 0: nothing stops it. */
  stopY = 0;
  /** Where it began to rise, in metres. */
  private _ebb = 0;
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
    this._ebb ||= this.aBody?.y ?? 0;
    this.addEventListener(Event.ENTER_FRAME, this.onEnterFrameWater);
  }

  onEnterFrameWater(): void {
    const body = this.aBody;
    if (!body) return;
    if (this.velocityUp > 0 && this._isTooDeep) {
      if (body.y < this._ebb) body.place(body.x, body.y + this.velocityUp);
      return;
    }
    if (this.stopY !== 0 && this.y <= this.stopY) return;
    body.place(body.x - this.velocityLeft, body.y - this.velocityUp);
  }

  /** Who has stepped off the raft would never get up there: it brings the raft back to him. */
  private get _isTooDeep(): boolean {
    const { left, right, top } = this.myMC.getBounds(this.parent);
    return this.physWorld.wumbas.some(({ grounds, radius, x, y }) => {
      const isOnLand = grounds.size > 0 && ![...grounds].some((one) => one.canSwimInWater);
      return isOnLand && x > left && x < right && y + radius > top - WAVES;
    });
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
