import { Event } from "zovir/events";
import { register } from "zovir/model";
import { PhysicsMovie } from "../physics/PhysicsMovie";

/** Goes where a console or a wheel drives it, and hovers where it is left. */
export class PhysicsMovedBy extends PhysicsMovie {
  /** Metres per second at full drive. */
  m = 2;
  override myFixedRotation = true;
  protected _MoveX = 0;
  protected _MoveY = 0;

  static {
    register(PhysicsMovedBy, "VurArev.MyPhysics::PhysicsMovedBy");
  }

  override get machine(): boolean {
    return true;
  }

  override setEventListeners(on: boolean): void {
    super.setEventListeners(on);
    this.addRemEvList(this, Event.ENTER_FRAME, this.onEF, on);
    if (!on) this.moveByControl(0, 0);
  }

  override createMyObject(): void {
    super.createMyObject();
    if (this.aBody) this.aBody.gravityScale = 0;
  }

  onEF(): void {
    this.aBody?.setVelocity(this._MoveX * this.m, this._MoveY * this.m);
  }

  /** From -1 to 1 each; down and right are positive. */
  moveByControl(x: number, y: number): void {
    this._MoveX = x;
    this._MoveY = y;
  }
}
