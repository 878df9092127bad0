/*
 * Reads and writes a line as a width and a colour whose form depends on the level. The fill and
 * the inherited options are held and copied here, but parse and publish pass them by; a subclass
 * can store them.
 */
import type { uint } from "../../kernel/numbers";
import { register } from "../../kernel/register";
import type { SWFData } from "../SWFData";
import { colorText } from "../utils/ColorUtils";
import { StrokeOptions } from "./StrokeOptions";
import type { SWFFillStyle } from "./SWFFillStyle";

/** The line of the first three levels: round, with a width in twips and a colour. */
export class SWFLineStyle extends StrokeOptions {
  width: uint = 0;
  color: uint = 0;
  fillType: SWFFillStyle | null = null;
  /**
   * Kept for the text form only; publish goes by the level it is given.
   */
  protected _level: uint = 0;

  static {
    register(this, "zovir.__native.format.swf.data::SWFLineStyle", { plain: true });
  }

  constructor(data: SWFData | null = null, level = 1) {
    super();
    if (data !== null) this.parse(data, level);
  }

  parse(data: SWFData, level = 1): void {
    this._level = level;
    this.width = data.readUI16();
    this.color = data.readColor(level);
  }

  publish(data: SWFData, level = 1): void {
    data.writeUI16(this.width);
    data.writeColor(this.color, level);
  }

  clone(): SWFLineStyle {
    return this._copyTo(new SWFLineStyle());
  }

  override toString(): string {
    return `[SWFLineStyle] Width: ${this.width} Color: ${colorText(this.color, this._level)}`;
  }

  /**
   * Fills a copy that the caller has made, so a subclass can pass its own type and get that type
   * back.
   */
  protected _copyTo<T extends SWFLineStyle>(copy: T): T {
    copy.__copyOptions(this);
    copy.width = this.width;
    copy.color = this.color;
    // The fill is cloned too, so the copy does not share it; null stays null.
    copy.fillType = this.fillType?.clone() ?? null;
    copy._level = this._level;
    return copy;
  }
}
