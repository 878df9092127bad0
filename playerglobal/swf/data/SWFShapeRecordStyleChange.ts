/*
 * Holds an outline step that draws nothing itself but changes what the next ones draw with. The
 * bits of `states` rule it: `parse`, `publish` and `toString` take up only the parts whose bit is
 * set, in one fixed order. The constructor gets `states` and the index widths from its caller;
 * `publish` does not write `states`, so that is left to its caller as well. New styles come last
 * and replace the widths.
 */
import type { int, uint } from "../../kernel/numbers";
import { register } from "../../kernel/register";
import type { SWFData } from "../SWFData";
import type { SWFFillStyle } from "./SWFFillStyle";
import type { SWFLineStyle } from "./SWFLineStyle";
import { SWFShapeRecord } from "./SWFShapeRecord";
import { readFillStyles, readLineStyles, styleListText, writeStyles } from "./styleLists";

/** Bits of `states`. */
export const MOVE_TO = 1;
export const FILL_STYLE_0 = 2;
export const FILL_STYLE_1 = 4;
export const LINE_STYLE = 8;
export const NEW_STYLES = 16;

/** Moves the pen, chooses styles by their index (from 1 on; 0 for none), or brings new ones. */
export class SWFShapeRecordStyleChange extends SWFShapeRecord {
  /**
   * A field whose bit is missing here is neither written nor printed, whatever its value; set the
   * bit along with the field.
   */
  states: uint;
  /** Counted from the shape's origin, in spite of the name. */
  moveDeltaX: int = 0;
  moveDeltaY: int = 0;
  fillStyle0: uint = 0;
  fillStyle1: uint = 0;
  lineStyle: uint = 0;
  /** Widths of the indexes; those that new styles bring hold for the records after this one. */
  numFillBits: uint;
  numLineBits: uint;
  fillStyles: SWFFillStyle[] = [];
  lineStyles: SWFLineStyle[] = [];

  static {
    register(this, "zovir.__native.format.swf.data::SWFShapeRecordStyleChange", { plain: true });
  }

  constructor(
    data: SWFData | null = null,
    states = 0,
    numFillBits = 0,
    numLineBits = 0,
    level = 1,
  ) {
    super();
    this.states = states;
    this.numFillBits = numFillBits;
    this.numLineBits = numLineBits;
    // Comes last, since `parse` relies on `states` and both widths.
    if (data !== null) this.parse(data, level);
  }

  override get type(): uint {
    return SWFShapeRecord.TYPE_STYLECHANGE;
  }

  override parse(data: SWFData, level = 1): void {
    const { states } = this;
    if (states & MOVE_TO) {
      const bits = data.readUB(5);
      this.moveDeltaX = data.readSB(bits);
      this.moveDeltaY = data.readSB(bits);
    }
    if (states & FILL_STYLE_0) this.fillStyle0 = data.readUB(this.numFillBits);
    if (states & FILL_STYLE_1) this.fillStyle1 = data.readUB(this.numFillBits);
    if (states & LINE_STYLE) this.lineStyle = data.readUB(this.numLineBits);
    // Has to stay last: it overwrites `numFillBits` and `numLineBits`, while the indexes above are
    // still in the old widths.
    if (states & NEW_STYLES) this._readNewStyles(data, level);
  }

  override publish(data: SWFData, level = 1): void {
    const { states } = this;
    if (states & MOVE_TO) {
      // The position brings its own width in five bits, apart from the index widths. A move to
      // 200,-40 needs 9 bits signed, so 9 stands in front and the whole takes 5 + 9 + 9 = 23 bits.
      const bits = data.calculateMaxBits(true, [this.moveDeltaX, this.moveDeltaY]);
      data.writeUB(5, bits);
      data.writeSB(bits, this.moveDeltaX);
      data.writeSB(bits, this.moveDeltaY);
    }
    if (states & FILL_STYLE_0) data.writeUB(this.numFillBits, this.fillStyle0);
    if (states & FILL_STYLE_1) data.writeUB(this.numFillBits, this.fillStyle1);
    if (states & LINE_STYLE) data.writeUB(this.numLineBits, this.lineStyle);
    if (states & NEW_STYLES) this._writeNewStyles(data, level);
  }

  override clone(): SWFShapeRecordStyleChange {
    const copy = new SWFShapeRecordStyleChange(
      null,
      this.states,
      this.numFillBits,
      this.numLineBits,
    );
    copy.moveDeltaX = this.moveDeltaX;
    copy.moveDeltaY = this.moveDeltaY;
    copy.fillStyle0 = this.fillStyle0;
    copy.fillStyle1 = this.fillStyle1;
    copy.lineStyle = this.lineStyle;
    // The copy gets new lists with cloned styles, so neither record shares a list with the other.
    copy.fillStyles = this.fillStyles.map((style) => style.clone());
    copy.lineStyles = this.lineStyles.map((style) => style.clone());
    return copy;
  }

  override toString(indent = 0): string {
    const { states } = this;
    const parts: string[] = [];
    if (states & MOVE_TO) parts.push(`MoveTo: ${this.moveDeltaX},${this.moveDeltaY}`);
    if (states & FILL_STYLE_0) parts.push(`FillStyle0: ${this.fillStyle0}`);
    if (states & FILL_STYLE_1) parts.push(`FillStyle1: ${this.fillStyle1}`);
    if (states & LINE_STYLE) parts.push(`LineStyle: ${this.lineStyle}`);
    const text = `[SWFShapeRecordStyleChange] ${parts.join(", ")}`;
    if (!(states & NEW_STYLES)) return text;
    const fills = styleListText("New FillStyles", this.fillStyles, indent + 2);
    return text + fills + styleListText("New LineStyles", this.lineStyles, indent + 2);
  }

  private _readNewStyles(data: SWFData, level: number): void {
    // Gives up what is left of the current byte, as the style lists start on a whole one; the two
    // widths after them do so too.
    data.bitsPending = 0;
    this.fillStyles = readFillStyles(data, level);
    this.lineStyles = readLineStyles(data, level);
    data.bitsPending = 0;
    this.numFillBits = data.readUB(4);
    this.numLineBits = data.readUB(4);
  }

  private _writeNewStyles(data: SWFData, level: number): void {
    data.bitsPending = 0;
    writeStyles(data, this.fillStyles, level);
    writeStyles(data, this.lineStyles, level);
    // An index runs from 0 to the length of its list, so the width has to hold the length itself,
    // not one less: 4 styles need 3 bits, as index 4 is 100 in binary.
    this.numFillBits = data.calculateMaxBits(false, [this.fillStyles.length]);
    this.numLineBits = data.calculateMaxBits(false, [this.lineStyles.length]);
    data.bitsPending = 0;
    data.writeUB(4, this.numFillBits);
    data.writeUB(4, this.numLineBits);
  }
}
