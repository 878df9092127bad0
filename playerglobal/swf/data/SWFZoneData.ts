/*
 * Holds one pair of 16-bit floats, a coordinate and a range, read and written in that order. Both
 * are NaN until parsed or set, which tells an unset zone from one at 0.
 */
import { register } from "../../kernel/register";
import type { SWFData } from "../SWFData";

export class SWFZoneData {
  alignmentCoordinate = Number.NaN;
  range = Number.NaN;

  static {
    register(this, "zovir.__native.format.swf.data::SWFZoneData", { plain: true });
  }

  constructor(data: SWFData | null = null) {
    if (data !== null) this.parse(data);
  }

  parse(data: SWFData): void {
    this.alignmentCoordinate = data.readFLOAT16();
    this.range = data.readFLOAT16();
  }

  publish(data: SWFData): void {
    data.writeFLOAT16(this.alignmentCoordinate);
    data.writeFLOAT16(this.range);
  }

  toString(): string {
    return `(${this.alignmentCoordinate},${this.range})`;
  }
}
