import { register } from "zovir/model";
import type { PhysicsMovie } from "../physics/PhysicsMovie";
import { PhysicsLift } from "./PhysicsLift";

/** A lift that one of its switches has to make grow first. */
export class AppearingLift extends PhysicsLift {
  /** The name of that switch; "0": it is there from the start. Written so in the levels. */
  apeearSwitch = "";
  override isLift = false;
  override objInfoParams: string[] = [...this.objInfoParams, "apeearSwitch"];
  private _appeared = false;

  static {
    register(AppearingLift, "VurArev::AppearingLift");
  }

  override createMyObject(): void {
    super.createMyObject();
    this._appeared = this.apeearSwitch === "0";
    if (this._appeared) this.myMC.gotoAndStop(this.myMC.totalFrames);
  }

  override contactMySwitch(on: boolean, switcher: PhysicsMovie | null): void {
    if (this._appeared) super.contactMySwitch(on, switcher);
    else if (switcher?.classS === this.apeearSwitch) {
      this._appeared = true;
      this.myMC.play();
    }
  }
}
