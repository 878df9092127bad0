/*
 * Adds a start and an end focal point to the stored form of a morph gradient. The fields
 * themselves belong to the base class, which neither reads nor writes them.
 */
import { register } from "../../kernel/register";
import type { SWFData } from "../SWFData";
import { SWFMorphGradient } from "./SWFMorphGradient";

export class SWFMorphFocalGradient extends SWFMorphGradient {
  static {
    register(this, "zovir.__native.format.swf.data::SWFMorphFocalGradient", { plain: true });
  }

  override parse(data: SWFData, level = 1): void {
    super.parse(data, level);
    // Both points follow the whole list of records, start before end.
    this.startFocalPoint = data.readFIXED8();
    this.endFocalPoint = data.readFIXED8();
  }

  override publish(data: SWFData, level = 1): void {
    super.publish(data, level);
    data.writeFIXED8(this.startFocalPoint);
    data.writeFIXED8(this.endFocalPoint);
  }

  override toString(): string {
    const { startFocalPoint, endFocalPoint } = this;
    return `FocalPoint: ${startFocalPoint},${endFocalPoint} (${this.records.join(",")})`;
  }
}
