/*
 * Stores a morph line with its options and either a morph fill or a pair of colours. The morphing
 * itself is inherited and reads the fields that are filled in here.
 */
import { register } from "../../kernel/register";
import type { SWFData } from "../SWFData";
import { SWFMorphLineStyle } from "./SWFMorphLineStyle";

export class SWFMorphLineStyle2 extends SWFMorphLineStyle {
  static {
    register(this, "zovir.__native.format.swf.data::SWFMorphLineStyle2", { plain: true });
  }

  override parse(data: SWFData, level = 1): void {
    this.startWidth = data.readUI16();
    this.endWidth = data.readUI16();
    this._readOptions(data);
    // The flag picks what follows the options. With a fill, no colours are in the data and those
    // fields keep their earlier values.
    if (this.hasFillFlag) {
      this.fillType = data.readMORPHFILLSTYLE(level);
    } else {
      this.startColor = data.readRGBA();
      this.endColor = data.readRGBA();
    }
  }

  override publish(data: SWFData, level = 1): void {
    data.writeUI16(this.startWidth);
    data.writeUI16(this.endWidth);
    this._writeOptions(data);
    // Must make the same choice as parse; a set flag needs a fill that is not null.
    if (this.hasFillFlag) {
      data.writeMORPHFILLSTYLE(this.fillType!, level);
    } else {
      data.writeRGBA(this.startColor);
      data.writeRGBA(this.endColor);
    }
  }

  override toString(): string {
    return (
      `[SWFMorphLineStyle2] ${this._widths()}, StartCaps: ${this.startCapsStyle}` +
      `, EndCaps: ${this.endCapsStyle}, Joint: ${this.jointStyle}, ` +
      (this.hasFillFlag ? `Fill: ${this.fillType}` : this._colors())
    );
  }
}
