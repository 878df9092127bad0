import { Event } from "zovir/events";
import { register } from "zovir/model";
import { PhysicsMovie } from "../physics/PhysicsMovie";
import { playLoop } from "../sound/play";
import type { SoundFabric } from "../sound/SoundFabric";

/** In radians a second; a mirrored one turns the other way. */
const SPEED = -0.4;
/** In frames, and in radians: so long it hardly moves when somebody is caught in it. */
const JAM = { frames: 18, turn: 0.1 };

/** Turns slowly, all the time, whoever sits in it. */
export class RollingWheel extends PhysicsMovie {
  override jumpingThrough = false;
  override myRestitution = 0;
  private _isJammed = false;
  private _sound: SoundFabric | null = null;
  private _frames = 0;
  private _angle = 0;

  static {
    register(RollingWheel, "VurArev::RollingWheel");
  }

  override get machine(): boolean {
    return true;
  }

  /** Friends who are caught between its arms and a wall slip through. */
  override isSolidFor(): boolean | undefined {
    return this._isJammed ? false : undefined;
  }

  override setEventListeners(on: boolean): void {
    super.setEventListeners(on);
    this.addRemEvList(this, Event.ENTER_FRAME, this.onEF, on);
    if (!on) this._sound = playLoop(false, this._sound, "mechanism4_loop");
  }

  override createMyObject(): void {
    super.createMyObject();
    this.createPin(SPEED * Math.sign(this.scaleX));
    this._sound = playLoop(true, this._sound, "mechanism4_loop", this.x);
  }

  onEF(): void {
    const { aBody } = this;
    if (!aBody || ++this._frames < JAM.frames) return;
    this._isJammed = Math.abs(aBody.angle - this._angle) < JAM.turn;
    this._frames = 0;
    this._angle = aBody.angle;
    if (!this._isJammed) return;
    // All that touches it is judged again.
    this.setAllMyBitsB2();
    aBody.wake();
  }
}
