/*
 * Slides by equal steps after its switch first goes on. contactMySwitch sets the step counter to
 * 0, and onEF moves the body and counts until the steps are used up, with the loop sounding
 * meanwhile. With useInMc, setPositionSpecial hands the shift to the inner clip, measured from the
 * places that createMyObject has noted.
 */
import type { MovieClip } from "zovir/display";
import { Event } from "zovir/events";
import { register, trace } from "zovir/model";
import { PhysicsMovie } from "../physics/PhysicsMovie";
import { playLoop } from "../sound/play";
import type { SoundFabric } from "../sound/SoundFabric";

const STEPS = 50;

/** Stays where it is until its switch is on, and then slides to its new place, once. */
export class PhysicsMoving1 extends PhysicsMovie {
  /** In pixels; the last step goes a fiftieth further. */
  dx = 0;
  dy = 0;
  /** 1: only the inner clip moves on the screen. */
  useInMc = 0;
  override jumpingThrough = true;
  override objInfoParams: string[] = [...this.objInfoParams, "dx", "dy", "useInMc"];
  private readonly _inner = this.myMC.getChildByName("in_mc") as MovieClip | null;
  /**
   * Past the last step, so it rests until a switch sets it to 0.
   */
  private _step = STEPS + 1;
  private _isOn = false;
  private _start = { x: 0, y: 0, innerX: 0, innerY: 0 };
  private _loop: SoundFabric | null = null;

  static {
    register(PhysicsMoving1, "VurArev.MyPhysics::PhysicsMoving1");
  }

  override setEventListeners(on: boolean): void {
    super.setEventListeners(on);
    this.addRemEvList(this, Event.ENTER_FRAME, this.onEF, on);
    if (!on) this._loop = playLoop(false, this._loop, "mechanism1_loop");
  }

  override createMyObject(): void {
    super.createMyObject();
    const { x, y, _inner } = this;
    this._start = { x, y, innerX: _inner?.x ?? 0, innerY: _inner?.y ?? 0 };
  }

  override contactMySwitch(on: boolean): void {
    // Switching off neither stops it nor brings it back, and a second switching on starts nothing.
    if (!on || this._isOn) return;
    this._isOn = true;
    this._step = 0;
    trace(this.dx / STEPS);
  }

  onEF(): void {
    const isMoving = this._step <= STEPS;
    this._loop = playLoop(isMoving, this._loop, "mechanism1_loop", this.x);
    if (!isMoving || !this.aBody) return;
    this._step++;
    const { x, y } = this.getPosW();
    // Steps 0 to 50 make 51 moves: dx=100 gives 2 pixels each, 102 in all.
    this.setPos({ x: x + this.dx / STEPS, y: y + this.dy / STEPS });
  }

  override setPositionSpecial(): void {
    const { _inner, _start } = this;
    if (!this.useInMc || !_inner) return;
    _inner.x = _start.innerX + this.x - _start.x;
    _inner.y = _start.innerY + this.y - _start.y;
    // Only after the inner clip has taken the shift: reset earlier, the difference would be 0.
    this.x = _start.x;
    this.y = _start.y;
  }
}
