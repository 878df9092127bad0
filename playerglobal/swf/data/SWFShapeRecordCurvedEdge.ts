/*
 * Reads, holds and writes a curved step of an outline as four signed deltas of one shared bit
 * width. The two directions are not mirror images: `parse` starts at the deltas and needs the
 * width from the constructor's caller, while `publish` works out the width anew and writes it in
 * front of them.
 */
import type { int, uint } from "../../kernel/numbers";
import { register } from "../../kernel/register";
import type { SWFData } from "../SWFData";
import { SWFShapeRecord } from "./SWFShapeRecord";

/** Fewest bits that the format can state for a delta. */
const LEAST_BITS = 2;

/** The control point counts from the current point, the anchor from the control point. */
export class SWFShapeRecordCurvedEdge extends SWFShapeRecord {
  controlDeltaX: int = 0;
  controlDeltaY: int = 0;
  anchorDeltaX: int = 0;
  anchorDeltaY: int = 0;
  protected numBits: uint;

  static {
    register(this, "zovir.__native.format.swf.data::SWFShapeRecordCurvedEdge", { plain: true });
  }

  constructor(data: SWFData | null = null, numBits = 0, level = 1) {
    super();
    this.numBits = numBits;
    // Has to follow the line that sets `numBits`, as `parse` reads every delta in that width.
    if (data !== null) this.parse(data, level);
  }

  override get type(): uint {
    return SWFShapeRecord.TYPE_CURVEDEDGE;
  }

  override parse(data: SWFData, _level = 1): void {
    this.controlDeltaX = data.readSB(this.numBits);
    this.controlDeltaY = data.readSB(this.numBits);
    this.anchorDeltaX = data.readSB(this.numBits);
    this.anchorDeltaY = data.readSB(this.numBits);
  }

  override publish(data: SWFData, _level = 1): void {
    const { controlDeltaX, controlDeltaY, anchorDeltaX, anchorDeltaY } = this;
    const deltas = [controlDeltaX, controlDeltaY, anchorDeltaX, anchorDeltaY];
    // One width has to fit the widest delta. For 5, -3, 0 and 2 that is 4 bits signed, so 2 goes
    // into the count and the deltas take 16 bits. The lower bound keeps the count from going
    // negative.
    this.numBits = Math.max(LEAST_BITS, data.calculateMaxBits(true, deltas));
    data.writeCount(4, this.numBits - LEAST_BITS);
    for (const delta of deltas) data.writeSB(this.numBits, delta);
  }

  override clone(): SWFShapeRecordCurvedEdge {
    const copy = new SWFShapeRecordCurvedEdge(null, this.numBits);
    copy.controlDeltaX = this.controlDeltaX;
    copy.controlDeltaY = this.controlDeltaY;
    copy.anchorDeltaX = this.anchorDeltaX;
    copy.anchorDeltaY = this.anchorDeltaY;
    return copy;
  }

  override toString(_indent = 0): string {
    return (
      `[SWFShapeRecordCurvedEdge] ControlDelta: ${this.controlDeltaX},${this.controlDeltaY}` +
      `, AnchorDelta: ${this.anchorDeltaX},${this.anchorDeltaY}`
    );
  }
}
