import { register } from "zovir/model";
import { PhysicsMovie } from "../physics/PhysicsMovie";

/** Lifts his hat to whoever taps him, and when a partner switch is pulled. */
export class PoliteOctopus extends PhysicsMovie {
  static {
    register(PoliteOctopus, "VurArev::PoliteOctopus");
  }

  override contactMySwitch(on: boolean): void {
    if (on) this.greet();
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
