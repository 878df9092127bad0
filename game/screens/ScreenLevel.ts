import type { DisplayObject } from "zovir/display";
import { register } from "zovir/model";
import { BaseScreen } from "../framework/BaseScreen";
import { WorkZone } from "../levels/WorkZone";
import { create } from "../symbols/create";

/** Holds the level that is played. */
export class ScreenLevel extends BaseScreen {
  /** Makes what lies over each level; players have nothing there. */
  static tools: (() => DisplayObject) | null = null;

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
    if (ScreenLevel.tools) this.addChild(ScreenLevel.tools());
  }
}
