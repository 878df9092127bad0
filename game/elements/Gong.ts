import { register } from "zovir/model";
import { PhysicsSwitcher } from "./PhysicsSwitcher";

/** Rings when somebody gets there, and again when it is pressed while he still does. */
export class Gong extends PhysicsSwitcher {
  override classGeneral = PhysicsSwitcher;

  static {
    register(Gong, "VurArev::Gong");
  }

  override turnOn(on: boolean): void {
    super.turnOn(on);
    this.buttonMode = this.isOn && !this.isSpent;
  }

  /** It is let go for a moment. */
  override mouseDown(): void {
    if (this.buttonMode) this.changeSwitcherState();
    else super.mouseDown();
  }
}
