/*
 * Shows four arrow buttons as separate parts of one skin, each in its own state, where the base
 * class shows the skin as one button. The inherited refresh paints first, then asks partFor where
 * each icon belongs.
 */
import type { DisplayObject } from "zovir/display";
import { register } from "zovir/model";
import type { ArrowsModel } from "../models/KeyPadModel";
import { BaseComponent, partOf } from "./BaseComponent";

export class DevArrows extends BaseComponent<ArrowsModel> {
  static {
    register(DevArrows, "com.varnokware.themes.developer::DevArrows");
  }

  /**
   * A code that matches none of the first three falls to the right button.
   */
  protected override partFor(keyCode: number): DisplayObject {
    const { up, down, left } = this.model.buttons;
    if (keyCode === up.keyCode) return partOf(this.skin, "btnUp");
    if (keyCode === down.keyCode) return partOf(this.skin, "btnDown");
    return partOf(this.skin, keyCode === left.keyCode ? "btnLeft" : "btnRight");
  }

  protected override paint(): void {
    const { up, down, left, right } = this.model.buttons;
    this.show(partOf(this.skin, "btnUp"), up);
    this.show(partOf(this.skin, "btnDown"), down);
    this.show(partOf(this.skin, "btnLeft"), left);
    this.show(partOf(this.skin, "btnRight"), right);
  }
}
