import { register } from "zovir/model";
import { BaseScreen } from "../framework/BaseScreen";
import { WorkZone } from "../levels/WorkZone";
import { create } from "../symbols/create";

/** Holds the level that is played. */
export class ScreenLevel extends BaseScreen {
  readonly myWorkZone: WorkZone;

  static {
    register(ScreenLevel, "VurArev.Screens::ScreenLevel");
  }

  constructor(level: number) {
    super();
    const clip = create("ClipLevel");
    this.myWorkZone = new WorkZone(level);
    clip.addChild(this.myWorkZone);
    this.addChild(clip);
  }
}
