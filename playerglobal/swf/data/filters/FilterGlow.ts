/*
 * Holds a glow filter record, with one byte packing three switches and the pass count. parse reads
 * the colour, blur and strength, splits that byte and makes the public filter; publish joins the
 * byte again. The masks cover all eight bits between them, so a parsed byte is written back
 * unchanged.
 */
import type { uint } from "../../../kernel/numbers";
import { register } from "../../../kernel/register";
import type { SWFData } from "../../SWFData";
import { ColorUtils } from "../../utils/ColorUtils";
import { colorAndAlpha, Filter, flagsText } from "./Filter";

const INNER = 0x80;
const KNOCKOUT = 0x40;
const COMPOSITE_SOURCE = 0x20;
const PASSES = 0x1f;

export class FilterGlow extends Filter {
  glowColor: uint = 0;
  blurX = 0;
  blurY = 0;
  strength = 0;
  innerGlow = false;
  knockout = false;
  compositeSource = false;
  passes: uint = 0;

  static {
    register(this, "zovir.__native.format.swf.data.filters::FilterGlow", { plain: true });
  }

  override parse(data: SWFData): void {
    this.glowColor = data.readRGBA();
    this.blurX = data.readFIXED();
    this.blurY = data.readFIXED();
    this.strength = data.readFIXED8();
    // For 0x21 the result is compositeSource and one pass, with innerGlow and knockout false.
    const flags = data.readUI8();
    this.innerGlow = (flags & INNER) !== 0;
    this.knockout = (flags & KNOCKOUT) !== 0;
    this.compositeSource = (flags & COMPOSITE_SOURCE) !== 0;
    this.passes = flags & PASSES;
    // compositeSource isn't among the arguments; the record keeps it for publish and toString.
    this._makeFilter(
      "GlowFilter",
      ...colorAndAlpha(this.glowColor),
      this.blurX,
      this.blurY,
      this.strength,
      this.passes,
      this.innerGlow,
      this.knockout,
    );
  }

  override publish(data: SWFData): void {
    data.writeRGBA(this.glowColor);
    data.writeFIXED(this.blurX);
    data.writeFIXED(this.blurY);
    data.writeFIXED8(this.strength);
    // The mask on passes keeps a large count out of the switches: 33 is written as 1 instead of
    // setting 0x20.
    data.writeUI8(
      (this.innerGlow ? INNER : 0) |
        (this.knockout ? KNOCKOUT : 0) |
        (this.compositeSource ? COMPOSITE_SOURCE : 0) |
        (this.passes & PASSES),
    );
  }

  override clone(): FilterGlow {
    return this._copyTo(new FilterGlow(this.id));
  }

  override toString(_indent = 0): string {
    const flags = flagsText({
      InnerGlow: this.innerGlow,
      Knockout: this.knockout,
      CompositeSource: this.compositeSource,
    });
    return (
      `[GlowFilter] GlowColor: ${ColorUtils.rgbToString(this.glowColor)}, BlurX: ${this.blurX}` +
      `, BlurY: ${this.blurY}, Strength: ${this.strength}, Passes: ${this.passes}${flags}`
    );
  }
}
