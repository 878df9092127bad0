/*
 * Holds the two modes and the colour records of a gradient and moves them between memory and file
 * data. Reading and writing follow the same order: two modes, a record count, then the records,
 * with the level passed on to each record.
 */
import type { uint } from "../../kernel/numbers";
import { register } from "../../kernel/register";
import type { SWFData } from "../SWFData";
import type { SWFGradientRecord } from "./SWFGradientRecord";

export class SWFGradient {
  spreadMode: uint = 0;
  interpolationMode: uint = 0;
  records: SWFGradientRecord[] = [];
  /** Only focal gradients have one of their own. */
  focalPoint = 0;

  static {
    register(this, "zovir.__native.format.swf.data::SWFGradient", { plain: true });
  }

  constructor(data: SWFData | null = null, level = 1) {
    if (data !== null) this.parse(data, level);
  }

  parse(data: SWFData, level = 1): void {
    // Drops bits left over from an earlier field, so the modes and count start on a fresh byte.
    data.bitsPending = 0;
    this.spreadMode = data.readUB(2);
    this.interpolationMode = data.readUB(2);
    // Four bits allow 15 records at most. Mode bits 01 and 00 with count 0011 make the byte 0x43.
    const count = data.readUB(4);
    // Records are appended, so parse expects an empty list.
    for (let i = 0; i < count; i++) this.records.push(data.readGRADIENTRECORD(level));
  }

  publish(data: SWFData, level = 1): void {
    data.bitsPending = 0;
    data.writeUB(2, this.spreadMode);
    data.writeUB(2, this.interpolationMode);
    data.writeCount(4, this.records.length);
    for (const record of this.records) data.writeGRADIENTRECORD(record, level);
  }

  /** A plain gradient, of a focal one too; it carries the focal point. */
  clone(): SWFGradient {
    const copy = new SWFGradient();
    copy.spreadMode = this.spreadMode;
    copy.interpolationMode = this.interpolationMode;
    copy.focalPoint = this.focalPoint;
    copy.records = this.records.map((record) => record.clone());
    return copy;
  }

  toString(): string {
    return (
      `(${this.records.join(",")}), SpreadMode: ${this.spreadMode}` +
      `, InterpolationMode: ${this.interpolationMode}`
    );
  }
}
