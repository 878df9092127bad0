/*
 * Holds a pair of character codes and the adjustment between them. The caller says whether codes
 * take one byte or two; the record does not remember it, so reading and writing must be told the
 * same.
 */
import type { int, uint } from "../../kernel/numbers";
import { register } from "../../kernel/register";
import type { SWFData } from "../SWFData";

/** Moves two neighbouring characters together or apart, in the font's own units. */
export class SWFKerningRecord {
  code1: uint = 0;
  code2: uint = 0;
  adjustment: int = 0;

  static {
    register(this, "zovir.__native.format.swf.data::SWFKerningRecord", { plain: true });
  }

  constructor(data: SWFData | null = null, wideCodes = false) {
    if (data !== null) this.parse(data, wideCodes);
  }

  parse(data: SWFData, wideCodes: boolean): void {
    this.code1 = wideCodes ? data.readUI16() : data.readUI8();
    this.code2 = wideCodes ? data.readUI16() : data.readUI8();
    // Two signed bytes in either form, which makes a record 4 bytes long, or 6 with wide codes.
    this.adjustment = data.readSI16();
  }

  publish(data: SWFData, wideCodes: boolean): void {
    for (const code of [this.code1, this.code2]) {
      if (wideCodes) data.writeUI16(code);
      else data.writeUI8(code);
    }
    data.writeSI16(this.adjustment);
  }

  toString(): string {
    return `Code1: ${this.code1}, Code2: ${this.code2}, Adjustment: ${this.adjustment}`;
  }
}
