/*
 * Plays one sound for as long as the element is in use: building it starts the sound, and
 * switching its listeners off stops it. Both go through one method, which keeps either a loop or a
 * timer, depending on whether there is a break between plays.
 */
import { TimerEvent } from "zovir/events";
import { register } from "zovir/model";
import { Timer } from "zovir/utils";
import { PhysicsMovie } from "../physics/PhysicsMovie";
import { play, playLoop } from "../sound/play";
import type { SoundFabric } from "../sound/SoundFabric";

/** A place that one hears. */
export class SoundElement extends PhysicsMovie {
  sound = "";
  /** 1: from everywhere, else from its place. */
  center = 1;
  /** In seconds. */
  delay = 0;
  /** In seconds; 0: without a break. */
  repeatEvery = 0;
  override objInfoParams: string[] = [
    ...this.objInfoParams,
    ..."sound center delay repeatEvery".split(" "),
  ];
  private _loop: SoundFabric | null = null;
  private _timer: Timer | null = null;

  static {
    register(SoundElement, "VurArev::SoundElement");
  }

  private get from(): number {
    return this.center === 1 ? Number.NaN : this.x;
  }

  override setEventListeners(on: boolean): void {
    super.setEventListeners(on);
    if (!on) this.playStopSound(false);
  }

  override createMyObject(): void {
    super.createMyObject();
    // The delay travels within the sound's own text: "wind" with a delay of 2 becomes "wind
    // delay=2".
    if (this.delay !== 0) this.sound += ` delay=${this.delay}`;
    this.playStopSound(true);
  }

  private playStopSound(on: boolean): void {
    if (this.repeatEvery === 0) {
      this._loop = playLoop(on, this._loop, this.sound, this.from);
      return;
    }
    this._timer?.stop();
    if (!on) return;
    // A timer first fires after a whole interval, so the first play is made here: with 5 it sounds
    // at 0, 5 and 10 seconds.
    this.playOne();
    this._timer = new Timer(1000 * this.repeatEvery);
    this._timer.addEventListener(TimerEvent.TIMER, this.playOne);
    this._timer.start();
  }

  playOne(): void {
    play(this.sound, this.from);
  }
}
