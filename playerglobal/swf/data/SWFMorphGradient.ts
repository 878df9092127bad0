/*
 * Holds the modes and the paired colour records of a morphing gradient, and derives a plain
 * gradient for a given ratio. The stored form is two modes and a count, then the records; morphing
 * asks each record for its state at the ratio and collects the results.
 */
import type { uint } from "../../kernel/numbers";
import { register } from "../../kernel/register";
import type { SWFData } from "../SWFData";
import { SWFGradient } from "./SWFGradient";
import type { SWFMorphGradientRecord } from "./SWFMorphGradientRecord";

export class SWFMorphGradient {
  spreadMode: uint = 0;
  interpolationMode: uint = 0;
  records: SWFMorphGradientRecord[] = [];
  startFocalPoint = 0;
  endFocalPoint = 0;

  static {
    register(this, "zovir.__native.format.swf.data::SWFMorphGradient", { plain: true });
  }

  constructor(data: SWFData | null = null, level = 1) {
    if (data !== null) this.parse(data, level);
  }

  /**
   * The level has no effect here, since the records are read without one.
   */
  parse(data: SWFData, _level = 1): void {
    // The modes and count share one byte, which must start on a byte boundary.
    data.bitsPending = 0;
    this.spreadMode = data.readUB(2);
    this.interpolationMode = data.readUB(2);
    const count = data.readUB(4);
    // Adds to the list, so parse expects it to be empty; the four-bit count stops at 15.
    for (let i = 0; i < count; i++) this.records.push(data.readMORPHGRADIENTRECORD());
  }

  publish(data: SWFData, _level = 1): void {
    data.bitsPending = 0;
    data.writeUB(2, this.spreadMode);
    data.writeUB(2, this.interpolationMode);
    data.writeCount(4, this.records.length);
    for (const record of this.records) data.writeMORPHGRADIENTRECORD(record);
  }

  /** Only the colours and their places morph; modes and focal points are not carried over. */
  getMorphedGradient(ratio = 0): SWFGradient {
    const gradient = new SWFGradient();
    gradient.records = this.records.map((record) => record.getMorphedGradientRecord(ratio));
    return gradient;
  }

  toString(): string {
    return (
      `(${this.records.join(",")}), spread:${this.spreadMode}` +
      `, interpolation:${this.interpolationMode}`
    );
  }
}
