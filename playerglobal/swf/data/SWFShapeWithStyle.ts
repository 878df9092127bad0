/*
 * Puts a fill list and a line list in front of what `SWFShape` handles. `parse` and `publish` keep
 * the same order: align to a byte, fills, lines, then the base class for the rest.
 */
import { register } from "../../kernel/register";
import type { SWFData } from "../SWFData";
import { SWFShape } from "./SWFShape";
import { readFillStyles, readLineStyles, styleListText, writeStyles } from "./styleLists";

/** A shape that brings its styles along. */
export class SWFShapeWithStyle extends SWFShape {
  static {
    register(this, "zovir.__native.format.swf.data::SWFShapeWithStyle", { plain: true });
  }

  override parse(data: SWFData, level = 1): void {
    // Bits left over from an earlier read are given up, so that the lists start on a whole byte.
    data.bitsPending = 0;
    this.fillStyles = readFillStyles(data, level);
    this.lineStyles = readLineStyles(data, level);
    super.parse(data, level);
  }

  override publish(data: SWFData, level = 1): void {
    data.bitsPending = 0;
    writeStyles(data, this.fillStyles, level);
    writeStyles(data, this.lineStyles, level);
    super.publish(data, level);
  }

  override toString(indent = 0): string {
    const fills = styleListText("FillStyles", this.fillStyles, indent);
    return fills + styleListText("LineStyles", this.lineStyles, indent) + super.toString(indent);
  }
}
