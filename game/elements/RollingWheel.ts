import { register } from "zovir/model";
import { PhysicsMovie } from "../physics/PhysicsMovie";
import { playLoop } from "../sound/play";
import type { SoundFabric } from "../sound/SoundFabric";

/** In radians a second; a mirrored one turns the other way. */
const SPEED = -0.4;

/** Turns slowly, all the time, whoever sits in it. */
export class RollingWheel extends PhysicsMovie {
  override jumpingThrough = false;
  override myRestitution = 0;
  private _sound: SoundFabric | null = null;

  static {
    register(RollingWheel, "VurArev::RollingWheel");
  }

  override setEventListeners(on: boolean): void {
    super.setEventListeners(on);
    if (!on) this._sound = playLoop(false, this._sound, "mechanism4_loop");
  }

  override createMyObject(): void {
    super.createMyObject();
    this.createPin(SPEED * Math.sign(this.scaleX));
    this._sound = playLoop(true, this._sound, "mechanism4_loop", this.x);
  }
}
