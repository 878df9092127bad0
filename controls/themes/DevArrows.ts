import { register } from "zovir/model";
import type { ArrowsModel } from "../models/KeyPadModel";
import { BaseComponent, partOf } from "./BaseComponent";

export class DevArrows extends BaseComponent<ArrowsModel> {
  static {
    register(DevArrows, "com.varnokware.themes.developer::DevArrows");
  }

  protected override paint(): void {
    const { up, down, left, right } = this.model.buttons;
    this.show(partOf(this.skin, "btnUp"), up);
    this.show(partOf(this.skin, "btnDown"), down);
    this.show(partOf(this.skin, "btnLeft"), left);
    this.show(partOf(this.skin, "btnRight"), right);
  }
}
