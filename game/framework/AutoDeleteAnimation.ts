/*
 * Plays one labelled animation and takes itself off its parent when the inner clip ends or,
 * failing that, when a timer that starts on the stage runs out.
 */
import { TimerEvent } from "zovir/events";
import { register } from "zovir/model";
import { Timer } from "zovir/utils";
import type { ClipClass } from "./BaseAnimation";
import { BaseAnimation1f } from "./BaseAnimation1f";

/** In milliseconds; an animation that ends earlier is gone earlier. */
const LONGEST = 2000;

/** Plays once and is gone. */
export class AutoDeleteAnimation extends BaseAnimation1f {
  private readonly timer = new Timer(LONGEST, 1);

  static {
    register(AutoDeleteAnimation, "VurArev::AutoDeleteAnimation");
  }

  constructor(clipClass: ClipClass, label: string) {
    super(clipClass);
    // With a one-frame inner clip the end comes right here, where there is no parent yet and
    // removeMe does nothing; the timer then removes it.
    this.showAnimation(label, false);
  }

  override setEventListeners(on: boolean): void {
    super.setEventListeners(on);
    this.addRemTimer(this.timer, TimerEvent.TIMER, this.removeMe, on, true);
  }

  override onEndAnimation(): void {
    this.removeMe();
  }
}
