/*
 * Holds a colour matrix record of twenty floats, with no count in the data. parse appends them to
 * colorMatrix and publish writes the first twenty back, so parse belongs on a fresh record.
 */
import { register } from "../../../kernel/register";
import type { SWFData } from "../../SWFData";
import { Filter } from "./Filter";

const VALUES = 20;
const VALUES_OF_ROW = 5;

export class FilterColorMatrix extends Filter {
  /** A row for each of red, green, blue and alpha: four factors and an offset. */
  colorMatrix: number[] = [];

  static {
    register(this, "zovir.__native.format.swf.data.filters::FilterColorMatrix", { plain: true });
  }

  override parse(data: SWFData): void {
    for (let i = 0; i < VALUES; i++) this.colorMatrix.push(data.readFLOAT());
    // The public filter gets a copy of the array, so it doesn't share this record's state.
    this._makeFilter("ColorMatrixFilter", this.colorMatrix.slice());
  }

  override publish(data: SWFData): void {
    for (let i = 0; i < VALUES; i++) data.writeFLOAT(this.colorMatrix[i]);
  }

  override clone(): FilterColorMatrix {
    return this._copyTo(new FilterColorMatrix(this.id));
  }

  override toString(indent = 0): string {
    const rows = ["R", "G", "B", "A"].map((channel, row) => {
      // Blue is row 2, so its values are those at 10 to 14.
      const start = row * VALUES_OF_ROW;
      const values = this.colorMatrix.slice(start, start + VALUES_OF_ROW);
      return `\n${" ".repeat(indent + 2)}[${channel}] ${values.join(", ")}`;
    });
    return `[ColorMatrixFilter]${rows.join("")}`;
  }
}
