/*
 * Holds a drop shadow record: its colour, followed by the fields that SlantedFilter reads and
 * writes. parse derives hideObject from the flags once they are read, then makes the public
 * filter; publish goes by the flags alone.
 */
import type { uint } from "../../../kernel/numbers";
import { register } from "../../../kernel/register";
import type { SWFData } from "../../SWFData";
import { ColorUtils } from "../../utils/ColorUtils";
import { colorAndAlpha, degrees } from "./Filter";
import { SlantedFilter } from "./SlantedFilter";

/**
 * Takes five bits, including the one that would otherwise be onTop, so onTop is false after
 * parsing.
 */
const PASSES = 0x1f;

export class FilterDropShadow extends SlantedFilter {
  dropShadowColor: uint = 0;
  /** Has no bit of its own: without knockout, the file says only whether the source is drawn. */
  hideObject = false;

  static {
    register(this, "zovir.__native.format.swf.data.filters::FilterDropShadow", { plain: true });
  }

  override parse(data: SWFData): void {
    this.dropShadowColor = data.readRGBA();
    this._readSlant(data, PASSES);
    // Flags of 0x01 set neither bit, so the object is hidden; 0xe3 sets both, so it is not.
    this.hideObject = !(this.knockout || this.compositeSource);
    this._makeFilter(
      "DropShadowFilter",
      this.distance,
      degrees(this.angle),
      ...colorAndAlpha(this.dropShadowColor),
      this.blurX,
      this.blurY,
      this.strength,
      this.passes,
      this.innerShadow,
      this.knockout,
      this.hideObject,
    );
  }

  override publish(data: SWFData): void {
    data.writeRGBA(this.dropShadowColor);
    this._writeSlant(data, PASSES);
  }

  override clone(): FilterDropShadow {
    return this._copyTo(new FilterDropShadow(this.id));
  }

  override toString(_indent = 0): string {
    const color = ColorUtils.rgbToString(this.dropShadowColor);
    return `[DropShadowFilter] DropShadowColor: ${color}, ${this._slantText()}`;
  }
}
