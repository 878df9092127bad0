import { Event } from "zovir/events";
import { register } from "zovir/model";
import { PhysicsMovie, type Use } from "../physics/PhysicsMovie";

/** Lifts his hat to whoever taps him or comes down to him in a chain, and when a partner switch is pulled. */
export class PoliteOctopus extends PhysicsMovie {
  private _hasVisitors = false;

  static {
    register(PoliteOctopus, "VurArev::PoliteOctopus");
  }

  override setEventListeners(on: boolean): void {
    super.setEventListeners(on);
    this.addRemEvList(this, Event.ENTER_FRAME, this.onEnterFrame, on);
  }

  private onEnterFrame(): void {
    const hasVisitors = this.physWorld.wumbas.some(({ state }) => state === "hang");
    if (hasVisitors && !this._hasVisitors) this.greet();
    this._hasVisitors = hasVisitors;
  }

  override contactMySwitch(on: boolean): void {
    if (on) this.greet();
  }

  override get use(): Use {
    return "press";
  }

  override mouseDown(): void {
    this.greet();
  }

  /** From the start, though he may have greeted before. */
  private greet(): void {
    this.myMC.gotoAndStop(1);
    this.myMC.gotoAndPlay(2);
  }
}
