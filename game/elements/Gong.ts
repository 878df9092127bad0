import { register } from "zovir/model";
import { PhysicsSwitcher } from "./PhysicsSwitcher";

/** Rings when it is reached, and again for each press as long as somebody is there. */
export class Gong extends PhysicsSwitcher {
  override classGeneral = PhysicsSwitcher;

  static {
    register(Gong, "VurArev::Gong");
  }

  override turnOn(on: boolean): void {
    super.turnOn(on);
    this.buttonMode = this.isOn && !this.isSpent;
  }

  /** The gong is let go for a moment, to be struck again. */
  override mouseDown(): void {
    if (this.buttonMode) this.changeSwitcherState();
    else super.mouseDown();
  }
}
