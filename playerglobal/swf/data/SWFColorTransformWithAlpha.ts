/*
 * Adds alpha at the end of both groups by extending the steps that the inherited `parse` and
 * `publish` call. The inherited constructor may already run `parse`, so a field initialised in
 * this class would overwrite what was just read.
 */
import { register } from "../../kernel/register";
import type { SWFData } from "../SWFData";
import { SWFColorTransform } from "./SWFColorTransform";

/** The same with alpha as the fourth term of each group. */
export class SWFColorTransformWithAlpha extends SWFColorTransform {
  static {
    register(this, "zovir.__native.format.swf.data::SWFColorTransformWithAlpha", { plain: true });
  }

  override clone(): SWFColorTransformWithAlpha {
    return this._copyTo(new SWFColorTransformWithAlpha());
  }

  protected override _readMultipliers(data: SWFData, bits: number): void {
    // The three colours have to be read first, as alpha follows them in the bits.
    super._readMultipliers(data, bits);
    this.alphaMultiplier = data.readSB(bits) / 256;
  }

  protected override _readOffsets(data: SWFData, bits: number): void {
    super._readOffsets(data, bits);
    this.alphaOffset = data.readSB(bits);
  }

  protected override _multipliers(): number[] {
    return [...super._multipliers(), this.alphaMultiplier];
  }

  protected override _offsets(): number[] {
    return [...super._offsets(), this.alphaOffset];
  }

  protected override _emptyWidth(): number {
    // A transform without terms states a width of 1 here instead of 0; no terms follow either way.
    return 1;
  }
}
