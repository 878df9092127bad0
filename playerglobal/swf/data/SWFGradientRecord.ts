import type { uint } from "../../kernel/numbers";
import { register } from "../../kernel/register";
import type { SWFData } from "../SWFData";
import { colorText } from "../utils/ColorUtils";

/** A colour at a place, 0 to 255, of a gradient. */
export class SWFGradientRecord {
  ratio: uint = 0;
  color: uint = 0;
  /** The level it was read at, which decides whether its colour has an alpha in the file. */
  level: uint = 0;

  static {
    register(this, "zovir.__native.format.swf.data::SWFGradientRecord", { plain: true });
  }

  constructor(data: SWFData | null = null, level = 1) {
    if (data !== null) this.parse(data, level);
  }

  parse(data: SWFData, level = 1): void {
    this.level = level;
    this.ratio = data.readUI8();
    this.color = data.readColor(level);
  }

  publish(data: SWFData, level = 1): void {
    data.writeUI8(this.ratio);
    data.writeColor(this.color, level);
  }

  clone(): SWFGradientRecord {
    const copy = new SWFGradientRecord();
    copy.ratio = this.ratio;
    copy.color = this.color;
    copy.level = this.level;
    return copy;
  }

  toString(): string {
    return `[${this.ratio},${colorText(this.color, this.level)}]`;
  }
}
