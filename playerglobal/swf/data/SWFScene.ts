import type { uint } from "../../kernel/numbers";
import { register } from "../../kernel/register";

/** A scene, by the number of its first frame. */
export class SWFScene {
  offset: uint;
  name: string;

  static {
    register(this, "zovir.__native.format.swf.data::SWFScene", { plain: true });
  }

  constructor(offset: uint = 0, name = "") {
    this.offset = offset;
    this.name = name;
  }

  toString(): string {
    return `Frame: ${this.offset}, Name: ${this.name}`;
  }
}
