/*
 * Reads, writes and describes a convolution filter record. The matrix has no length of its own in
 * the data: matrixX times matrixY gives it, for reading and for writing. parse fills the fields in
 * stream order and ends by making the public filter, whose arguments come in another order.
 */
import type { uint } from "../../../kernel/numbers";
import { register } from "../../../kernel/register";
import type { SWFData } from "../../SWFData";
import { ColorUtils } from "../../utils/ColorUtils";
import { colorAndAlpha, Filter, flagsText } from "./Filter";

const CLAMP = 2;
const PRESERVE_ALPHA = 1;

export class FilterConvolution extends Filter {
  matrixX: uint = 0;
  matrixY: uint = 0;
  divisor = 0;
  bias = 0;
  /** Row by row. */
  matrix: number[] = [];
  defaultColor: uint = 0;
  clamp = false;
  preserveAlpha = false;

  static {
    register(this, "zovir.__native.format.swf.data.filters::FilterConvolution", { plain: true });
  }

  override parse(data: SWFData): void {
    this.matrixX = data.readUI8();
    this.matrixY = data.readUI8();
    this.divisor = data.readFLOAT();
    this.bias = data.readFLOAT();
    // A width of 2 and a height of 1 bring two floats; a zero in either brings none. Values are
    // appended, so the record must be fresh.
    for (let left = this.matrixX * this.matrixY; left > 0; left--) {
      this.matrix.push(data.readFLOAT());
    }
    this.defaultColor = data.readRGBA();
    const flags = data.readUI8();
    this.clamp = (flags & CLAMP) !== 0;
    this.preserveAlpha = (flags & PRESERVE_ALPHA) !== 0;
    this._makeFilter(
      "ConvolutionFilter",
      this.matrixX,
      this.matrixY,
      this.matrix.slice(),
      this.divisor,
      this.bias,
      this.preserveAlpha,
      this.clamp,
      ...colorAndAlpha(this.defaultColor),
    );
  }

  override publish(data: SWFData): void {
    data.writeUI8(this.matrixX);
    data.writeUI8(this.matrixY);
    data.writeFLOAT(this.divisor);
    data.writeFLOAT(this.bias);
    // The dimensions set how much is written, not matrix.length, so whoever changes the matrix
    // must keep them in step.
    for (let i = 0; i < this.matrixX * this.matrixY; i++) data.writeFLOAT(this.matrix[i]);
    data.writeRGBA(this.defaultColor);
    // Only these two bits are written; a flags byte of 0x02 is clamp alone.
    data.writeUI8((this.clamp ? CLAMP : 0) | (this.preserveAlpha ? PRESERVE_ALPHA : 0));
  }

  override clone(): FilterConvolution {
    return this._copyTo(new FilterConvolution(this.id));
  }

  override toString(indent = 0): string {
    const flags = flagsText({ Clamp: this.clamp, PreserveAlpha: this.preserveAlpha });
    const text =
      `[ConvolutionFilter] DefaultColor: ${ColorUtils.rgbToString(this.defaultColor)}` +
      `, Divisor: ${this.divisor}, Bias: ${this.bias}${flags}`;
    if (this.matrix.length === 0) return text;
    const rows = Array.from({ length: this.matrixY }, (_, row) => {
      // With a width of 3, row 1 covers the indexes 3 to 5.
      const values = this.matrix.slice(row * this.matrixX, (row + 1) * this.matrixX);
      return `\n${" ".repeat(indent + 4)}[${row}] ${values.join(", ")}`;
    });
    return `${text}\n${" ".repeat(indent + 2)}Matrix:${rows.join("")}`;
  }
}
