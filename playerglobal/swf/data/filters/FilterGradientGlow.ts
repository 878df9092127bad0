/*
 * Holds a gradient glow record, and serves as the base for the gradient bevel. The data has a
 * count, then all the colours, then all the ratios, and last the shared fields of SlantedFilter.
 * parse appends to both lists, so it needs a fresh record, and hands the public filter separate
 * lists of colours, alphas and ratios.
 */
import type { uint } from "../../../kernel/numbers";
import { register } from "../../../kernel/register";
import type { SWFData } from "../../SWFData";
import { ColorUtils } from "../../utils/ColorUtils";
import { SlantedFilter } from "./SlantedFilter";

/**
 * Four bits, which leaves 0x10 free for onTop.
 */
const PASSES = 0x0f;

export class FilterGradientGlow extends SlantedFilter {
  numColors: uint = 0;
  gradientColors: uint[] = [];
  gradientRatios: uint[] = [];

  static {
    register(this, "zovir.__native.format.swf.data.filters::FilterGradientGlow", { plain: true });
  }

  /**
   * parse and toString go through this getter, so a subclass changes the public filter by
   * overriding it.
   */
  get filterName(): string {
    return "GradientGlowFilter";
  }

  override parse(data: SWFData): void {
    this.numColors = data.readUI8();
    for (let i = 0; i < this.numColors; i++) this.gradientColors.push(data.readRGBA());
    for (let i = 0; i < this.numColors; i++) this.gradientRatios.push(data.readUI8());
    this._readSlant(data, PASSES);
    this._makeBevel(
      this.filterName,
      this.gradientColors.map(ColorUtils.rgb),
      this.gradientColors.map(ColorUtils.alpha),
      this.gradientRatios.slice(),
    );
  }

  override publish(data: SWFData): void {
    // numColors governs both loops below and must match the length of both lists.
    data.writeUI8(this.numColors);
    for (let i = 0; i < this.numColors; i++) data.writeRGBA(this.gradientColors[i]);
    for (let i = 0; i < this.numColors; i++) data.writeUI8(this.gradientRatios[i]);
    this._writeSlant(data, PASSES);
  }

  override clone(): FilterGradientGlow {
    return this._copyTo(new FilterGradientGlow(this.id));
  }

  override toString(indent = 0): string {
    const start = `\n${" ".repeat(indent + 2)}`;
    const colors = this.gradientColors.map(ColorUtils.rgbToString).join(", ");
    const ratios = this.gradientRatios.join(", ");
    return (
      `[${this.filterName}] ${this._slantText()}` +
      (colors === "" ? "" : `${start}GradientColors: ${colors}`) +
      (ratios === "" ? "" : `${start}GradientRatios: ${ratios}`)
    );
  }
}
