/*
 * Holds a straight step of an outline and keeps it short in the file: a slanted line has both
 * deltas, a level or upright one a single delta. The two flags decide which deltas `parse` and
 * `publish` touch, X before Y. `parse` starts at the flags and needs the width from the
 * constructor's caller; `publish` works it out anew and writes it first.
 */
import type { int, uint } from "../../kernel/numbers";
import { register } from "../../kernel/register";
import type { SWFData } from "../SWFData";
import { SWFShapeRecord } from "./SWFShapeRecord";

/** Fewest bits that the format can state for a delta. */
const LEAST_BITS = 2;

export class SWFShapeRecordStraightEdge extends SWFShapeRecord {
  /** Both deltas stand in the file; otherwise only the one that `vertLineFlag` names. */
  generalLineFlag = false;
  vertLineFlag = false;
  deltaY: int = 0;
  deltaX: int = 0;
  protected numBits: uint;

  static {
    register(this, "zovir.__native.format.swf.data::SWFShapeRecordStraightEdge", { plain: true });
  }

  constructor(data: SWFData | null = null, numBits = 0, level = 1) {
    super();
    this.numBits = numBits;
    if (data !== null) this.parse(data, level);
  }

  override get type(): uint {
    return SWFShapeRecord.TYPE_STRAIGHTEDGE;
  }

  override parse(data: SWFData, _level = 1): void {
    const general = data.readUB(1) === 1;
    this.generalLineFlag = general;
    // The second flag bit exists only when the first is 0; `&&` keeps it from being read for a
    // general line, where it would eat the first bit of `deltaX`.
    this.vertLineFlag = !general && data.readUB(1) === 1;
    this.deltaX = this.vertLineFlag ? 0 : data.readSB(this.numBits);
    this.deltaY = general || this.vertLineFlag ? data.readSB(this.numBits) : 0;
  }

  override publish(data: SWFData, _level = 1): void {
    const { generalLineFlag, vertLineFlag } = this;
    // Only deltas that go into the file count for the width. A vertical line of 100 needs 8 bits
    // signed: 6 as the count, the flags 0 and 1, then 100, which makes 14 bits.
    const deltas: number[] = [];
    if (generalLineFlag || !vertLineFlag) deltas.push(this.deltaX);
    if (generalLineFlag || vertLineFlag) deltas.push(this.deltaY);
    this.numBits = Math.max(LEAST_BITS, data.calculateMaxBits(true, deltas));
    data.writeCount(4, this.numBits - LEAST_BITS);
    data.writeUB(1, generalLineFlag ? 1 : 0);
    if (!generalLineFlag) data.writeUB(1, vertLineFlag ? 1 : 0);
    for (const delta of deltas) data.writeSB(this.numBits, delta);
  }

  override clone(): SWFShapeRecordStraightEdge {
    const copy = new SWFShapeRecordStraightEdge(null, this.numBits);
    copy.generalLineFlag = this.generalLineFlag;
    copy.vertLineFlag = this.vertLineFlag;
    copy.deltaX = this.deltaX;
    copy.deltaY = this.deltaY;
    return copy;
  }

  override toString(_indent = 0): string {
    const deltas = this.generalLineFlag
      ? `General: ${this.deltaX},${this.deltaY}`
      : this.vertLineFlag
        ? `Vertical: ${this.deltaY}`
        : `Horizontal: ${this.deltaX}`;
    return `[SWFShapeRecordStraightEdge] ${deltas}`;
  }
}
