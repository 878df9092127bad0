import { register } from "zovir/model";
import { PhysicsSwitcher } from "./PhysicsSwitcher";

/** An alarm clock. Turns on, or waits for the tap, as soon as nobody sleeps any more. */
export class WakeUpSwitch extends PhysicsSwitcher {
  static {
    register(WakeUpSwitch, "VurArev::WakeUpSwitch");
  }

  override onEnterFrameContact(): void {
    if (this.switcherOn) return;
    if (this.physWorld.wumbas.every(({ state }) => state !== "deep_sleep")) this.turnOn(true);
  }
}
