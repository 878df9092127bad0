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
    const { wumbas } = this.physWorld;
    const isBusy = wumbas.some(
      (one) => one.grounds.has(this) && (one.isSpecialState || one.gathering),
    );
    if (this._stop > 0) this._stop--;
    if (this._isAwake && (isBusy || this._stop > 0)) this.carryOn(0, 0);
    else super.onEF();
  }

  protected override arrive(): void {
    super.arrive();
    this.carryOn(0, 0);
    this._stop = STOP;
  }
}
