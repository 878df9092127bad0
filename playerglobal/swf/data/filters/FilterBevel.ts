/*
 * Reads the two colours and the slant settings of a bevel and builds the filter from them. The
 * colours come first in both `parse` and `publish`; the rest is left to `SlantedFilter`, which
 * gets the same mask for reading and writing.
 */
import type { uint } from "../../../kernel/numbers";
import { register } from "../../../kernel/register";
import type { SWFData } from "../../SWFData";
import { ColorUtils } from "../../utils/ColorUtils";
import { colorAndAlpha } from "./Filter";
import { SlantedFilter } from "./SlantedFilter";

const PASSES = 0x0f;

export class FilterBevel extends SlantedFilter {
  /** The highlight stands first in the file. */
  highlightColor: uint = 0;
  shadowColor: uint = 0;

  static {
    register(this, "zovir.__native.format.swf.data.filters::FilterBevel", { plain: true });
  }

  override parse(data: SWFData): void {
    this.highlightColor = data.readRGBA();
    this.shadowColor = data.readRGBA();
    this._readSlant(data, PASSES);
    const highlight = colorAndAlpha(this.highlightColor);
    // Each colour is spread into two arguments, so the call gets the name, highlight colour and
    // alpha, then shadow colour and alpha.
    this._makeBevel("BevelFilter", ...highlight, ...colorAndAlpha(this.shadowColor));
  }

  override publish(data: SWFData): void {
    data.writeRGBA(this.highlightColor);
    data.writeRGBA(this.shadowColor);
    this._writeSlant(data, PASSES);
  }

  override clone(): FilterBevel {
    // `_copyTo` takes over the fields and clones the built filter, so nothing is parsed again.
    return this._copyTo(new FilterBevel(this.id));
  }

  override toString(_indent = 0): string {
    const shadow = ColorUtils.rgbToString(this.shadowColor);
    const highlight = ColorUtils.rgbToString(this.highlightColor);
    const colors = `ShadowColor: ${shadow}, HighlightColor: ${highlight}`;
    return `[BevelFilter] ${colors}, ${this._slantText()}`;
  }
}
