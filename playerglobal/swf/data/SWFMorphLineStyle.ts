/*
 * Holds the widths and colours of a line at both ends of a morph and derives the plain line for a
 * ratio. In this basic form just widths and colours are stored; the inherited options and the fill
 * are left untouched by parse and publish. A subclass that stores them can use the same morphing
 * method, which already takes them into account.
 */
import type { uint } from "../../kernel/numbers";
import { register } from "../../kernel/register";
import type { SWFData } from "../SWFData";
import { ColorUtils } from "../utils/ColorUtils";
import { StrokeOptions } from "./StrokeOptions";
import { SWFLineStyle } from "./SWFLineStyle";
import type { SWFMorphFillStyle } from "./SWFMorphFillStyle";

/** The line of a morph shape at its start and at its end. */
export class SWFMorphLineStyle extends StrokeOptions {
  startWidth: uint = 0;
  endWidth: uint = 0;
  startColor: uint = 0;
  endColor: uint = 0;
  fillType: SWFMorphFillStyle | null = null;

  static {
    register(this, "zovir.__native.format.swf.data::SWFMorphLineStyle", { plain: true });
  }

  constructor(data: SWFData | null = null, level = 1) {
    super();
    if (data !== null) this.parse(data, level);
  }

  parse(data: SWFData, _level = 1): void {
    // Both widths come before both colours.
    this.startWidth = data.readUI16();
    this.endWidth = data.readUI16();
    this.startColor = data.readRGBA();
    this.endColor = data.readRGBA();
  }

  publish(data: SWFData, _level = 1): void {
    data.writeUI16(this.startWidth);
    data.writeUI16(this.endWidth);
    data.writeRGBA(this.startColor);
    data.writeRGBA(this.endColor);
  }

  /** The plain line at a ratio from 0, the start, to 1. */
  getMorphedLineStyle(ratio = 0): SWFLineStyle {
    // A plain line style is the result for subclasses too, with the options copied onto it.
    const line = new SWFLineStyle();
    line.__copyOptions(this);
    // Widths are whole numbers, so fractions are cut off: 20 to 45 at ratio 0.5 gives 32.5, kept
    // as 32.
    line.width = Math.trunc(this.startWidth + (this.endWidth - this.startWidth) * ratio);
    // With the flag set, the fill must not be null, and the line's colour stays at its default.
    if (this.hasFillFlag) line.fillType = this.fillType!.getMorphedFillStyle(ratio);
    else line.color = ColorUtils.interpolate(this.startColor, this.endColor, ratio);
    return line;
  }

  override toString(): string {
    return `[SWFMorphLineStyle] ${this._widths()}, ${this._colors()}`;
  }

  protected _widths(): string {
    return `StartWidth: ${this.startWidth}, EndWidth: ${this.endWidth}`;
  }

  protected _colors(): string {
    const start = ColorUtils.rgbaToString(this.startColor);
    return `StartColor: ${start}, EndColor: ${ColorUtils.rgbaToString(this.endColor)}`;
  }
}
