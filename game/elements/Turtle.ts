import { register } from "zovir/model";
import { PhysicsMoving } from "./PhysicsMoving";
import { PullRing } from "./PullRing";

/** In frames: so long one has time to get on. */
const STOP = 4 * 24;

/**
 * An islet until it has to swim. From then on it is a taxi: it waits at both ends of its way, and stands
 * still while friends on its back climb on each other.
 */
export class Turtle extends PhysicsMoving {
  private _isAwake = false;
  /** At the far end of its way, or on the way back. */
  private _isThere = false;
  private _hasLeft = false;
  private _stop = 0;

  static {
    register(Turtle, "VurArev::Turtle");
  }

  /** Nobody sends it to sleep again. */
  override contactMySwitch(on: boolean): void {
    if (this._isAwake) return;
    this._isAwake = !on;
    // An islet gives way under nobody.
    this.setStatic(on);
    super.contactMySwitch(on);
  }

  override onEF(): void {
    if (this._stop > 0) this._stop--;
    if (this._isAwake && (this._stop > 0 || this.isNeededHere)) this.carryOn(0, 0);
    else {
      this._hasLeft = true;
      super.onEF();
    }
  }

  /** Somebody climbs on somebody, or there is nobody to fetch or to take back. */
  private get isNeededHere(): boolean {
    const { wumbas } = this.physWorld;
    const passengers = wumbas.filter((one) => one.grounds.has(this));
    if (passengers.some((one) => one.isSpecialState || one.gathering)) return true;
    const isBehind = ({ x }: { x: number }): boolean =>
      (this.x - x) * Math.sign(this.dx) > this.width / 2;
    // Who has missed a ring on the way gets there again.
    const hasMissed = this.physWorld.getInherited(PullRing).some(({ isSpent }) => !isSpent);
    const isCalled =
      hasMissed ||
      wumbas.some(isBehind) ||
      passengers.some(({ plan }) => plan !== null && isBehind(plan.aim));
    return this._isThere && !this._hasLeft && !isCalled;
  }

  protected override arrive(): void {
    super.arrive();
    this.carryOn(0, 0);
    this._isThere = !this._isThere;
    this._hasLeft = false;
    this._stop = STOP;
  }
}
