/*
 * Packs and unpacks the drawing options of a line as 16 bits of flags, with a miter limit behind
 * them if the joint asks for it. The methods that read and write are protected, so a subclass
 * decides where in its own data the options stand. `__copyOptions` takes any `StrokeOptions`,
 * which lets one kind of line style pass its options to another.
 */
import type { uint } from "../../kernel/numbers";
import { LineCapsStyle, LineJointStyle } from "../consts/styles";
import type { SWFData } from "../SWFData";

const START_CAPS = 14;
const JOINT = 12;
const HAS_FILL = 1 << 11;
const NO_H_SCALE = 1 << 10;
const NO_V_SCALE = 1 << 9;
const PIXEL_HINTING = 1 << 8;
const NO_CLOSE = 1 << 2;

/** What plain and morphed line styles have in common: how the line is drawn, besides its colour. */
export class StrokeOptions {
  startCapsStyle: uint = LineCapsStyle.ROUND;
  endCapsStyle: uint = LineCapsStyle.ROUND;
  jointStyle: uint = LineJointStyle.ROUND;
  hasFillFlag = false;
  noHScaleFlag = false;
  noVScaleFlag = false;
  pixelHintingFlag = false;
  noClose = false;
  miterLimitFactor = 3;

  protected _readOptions(data: SWFData): void {
    // The high byte comes first. Bytes 0x60 and 0x02 make 0x6002: start caps 1 from the top two
    // bits, joint 2 from the next two, end caps 2 from the lowest two.
    const flags = (data.readUI8() << 8) | data.readUI8();
    this.startCapsStyle = flags >> START_CAPS;
    this.jointStyle = (flags >> JOINT) & 3;
    this.hasFillFlag = (flags & HAS_FILL) !== 0;
    this.noHScaleFlag = (flags & NO_H_SCALE) !== 0;
    this.noVScaleFlag = (flags & NO_V_SCALE) !== 0;
    this.pixelHintingFlag = (flags & PIXEL_HINTING) !== 0;
    this.noClose = (flags & NO_CLOSE) !== 0;
    this.endCapsStyle = flags & 3;
    // Without a miter joint no limit is in the file and the field keeps its value, 3 by default.
    if (this.jointStyle === LineJointStyle.MITER) this.miterLimitFactor = data.readFIXED8();
  }

  protected _writeOptions(data: SWFData): void {
    // Each style is cut to two bits, so that a larger value cannot spill into its neighbours.
    const flags =
      ((this.startCapsStyle & 3) << START_CAPS) |
      ((this.jointStyle & 3) << JOINT) |
      (this.hasFillFlag ? HAS_FILL : 0) |
      (this.noHScaleFlag ? NO_H_SCALE : 0) |
      (this.noVScaleFlag ? NO_V_SCALE : 0) |
      (this.pixelHintingFlag ? PIXEL_HINTING : 0) |
      (this.noClose ? NO_CLOSE : 0) |
      (this.endCapsStyle & 3);
    data.writeUI8(flags >> 8);
    data.writeUI8(flags & 255);
    if (this.jointStyle === LineJointStyle.MITER) data.writeFIXED8(this.miterLimitFactor);
  }

  __copyOptions(source: StrokeOptions): void {
    this.startCapsStyle = source.startCapsStyle;
    this.endCapsStyle = source.endCapsStyle;
    this.jointStyle = source.jointStyle;
    this.hasFillFlag = source.hasFillFlag;
    this.noHScaleFlag = source.noHScaleFlag;
    this.noVScaleFlag = source.noVScaleFlag;
    this.pixelHintingFlag = source.pixelHintingFlag;
    this.noClose = source.noClose;
    this.miterLimitFactor = source.miterLimitFactor;
  }
}
