import { register } from "zovir/model";
import { PhysicsMoving } from "./PhysicsMoving";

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
    else super.onEF();
  }

  /** Somebody climbs on somebody, or there is nobody left to fetch. */
  private get isNeededHere(): boolean {
    const { wumbas } = this.physWorld;
    const isBusy = wumbas.some(
      (one) => one.grounds.has(this) && (one.isSpecialState || one.gathering),
    );
    return isBusy || (this._isThere && wumbas.every(({ x }) => x > this.x - this.width / 2));
  }

  protected override arrive(): void {
    super.arrive();
    this.carryOn(0, 0);
    this._isThere = !this._isThere;
    this._stop = STOP;
  }
}
