import type { DisplayObjectContainer } from "zovir/display";
import { register } from "zovir/model";
import { Base } from "./Base";

/** A button with a text, which can be switched off; subclasses show both. */
export class BaseBtn extends Base {
  text: string | null = null;
  isActive = true;

  static {
    register(BaseBtn, "VurArev.GameTemplate::BaseBtn");
  }

  constructor() {
    super();
    // Subclasses show from the start whether it is on.
    this.Active = this.isActive;
  }

  override get isButton(): boolean {
    return true;
  }

  get Text(): string | null {
    return this.text;
  }
  set Text(value: string | null) {
    this.text = value;
  }

  get Active(): boolean {
    return this.isActive;
  }
  set Active(value: boolean) {
    this.isActive = value;
  }
}

/** It draws nothing itself. */
export class Btn extends BaseBtn {
  static {
    register(Btn, "VurArev::Btn");
  }

  static addButton(
    parent: DisplayObjectContainer,
    text: string,
    x: number,
    y: number,
    scale = 1,
  ): Btn {
    const button = new Btn();
    button.Text = text;
    return button.addChildExt(parent, button, x, y, scale);
  }
}
