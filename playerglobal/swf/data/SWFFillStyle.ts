/*
 * Holds one fill of a shape and moves it between file data and memory. The type byte comes first
 * and selects a kind, and the kind decides which fields are used: a colour, a gradient with its
 * matrix, or the number of a bitmap with its matrix. The level is handed on to the readers and
 * writers of colours and gradients. Bitmap matrices are converted on the way in and back on the
 * way out, so the rest of the program sees them in pixels.
 */
import type { uint } from "../../kernel/numbers";
import { register } from "../../kernel/register";
import type { SWFData } from "../SWFData";
import { colorText } from "../utils/ColorUtils";
import { FOCAL_GRADIENT, fillKindOf, fillNameOf } from "./fillTypes";
import type { SWFGradient } from "./SWFGradient";
import type { SWFMatrix } from "./SWFMatrix";

/** Matrices of bitmap fills count in twips in the file. */
const TWIPS = 20;

/** How an area of a shape is filled: `type` is one of the codes of `fillTypes`. */
export class SWFFillStyle {
  type: uint = 0;
  rgb: uint = 0;
  /**
   * Null unless the fill is a gradient; `publish` and the text of a focal gradient count on it
   * being set for that kind.
   */
  gradient: SWFGradient | null = null;
  gradientMatrix: SWFMatrix | null = null;
  bitmapId: uint = 0;
  /** From pixels of the bitmap to pixels of the shape. */
  bitmapMatrix: SWFMatrix | null = null;
  /**
   * Remembered from `parse` for printing the colour; `publish` goes by its own argument instead.
   */
  protected _level: uint = 0;

  static {
    register(this, "zovir.__native.format.swf.data::SWFFillStyle", { plain: true });
  }

  constructor(data: SWFData | null = null, level = 1) {
    if (data !== null) this.parse(data, level);
  }

  parse(data: SWFData, level = 1): void {
    this._level = level;
    this.type = data.readUI8();
    const kind = fillKindOf(this.type);
    if (kind === "solid") {
      this.rgb = data.readColor(level);
    } else if (kind === "gradient") {
      this.gradientMatrix = data.readMATRIX();
      // Focal gradients belong to the gradient kind but have a reader and a writer of their own.
      const focal = this.type === FOCAL_GRADIENT;
      this.gradient = focal ? data.readFOCALGRADIENT(level) : data.readGRADIENT(level);
    } else {
      this.bitmapId = data.readUI16();
      // Divides by 20, as a pixel has 20 twips: a scale stored as 20 becomes 1.
      this.bitmapMatrix = data.readMATRIX().divideByUnits(TWIPS);
    }
  }

  publish(data: SWFData, level = 1): void {
    const kind = fillKindOf(this.type);
    data.writeUI8(this.type);
    if (kind === "solid") {
      data.writeColor(this.rgb, level);
    } else if (kind === "gradient") {
      data.writeMATRIX(this.gradientMatrix!);
      if (this.type === FOCAL_GRADIENT) data.writeFOCALGRADIENT(this.gradient!, level);
      else data.writeGRADIENT(this.gradient!, level);
    } else {
      data.writeUI16(this.bitmapId);
      // Dividing by 1/20 multiplies by 20 and undoes the step in `parse`. The clone keeps the
      // fill's own matrix in pixels.
      data.writeMATRIX(this.bitmapMatrix!.clone().divideByUnits(1 / TWIPS));
    }
  }

  clone(): SWFFillStyle {
    const copy = new SWFFillStyle();
    copy.type = this.type;
    copy.rgb = this.rgb;
    copy.gradient = this.gradient?.clone() ?? null;
    copy.gradientMatrix = this.gradientMatrix?.clone() ?? null;
    copy.bitmapId = this.bitmapId;
    copy.bitmapMatrix = this.bitmapMatrix?.clone() ?? null;
    // Carried over so that the copy prints its colour in the same way.
    copy._level = this._level;
    return copy;
  }

  toString(): string {
    // Two hexadecimal digits, so a type of 0 prints as "00" and 16 as "10".
    const code = this.type.toString(16).padStart(2, "0");
    return `[SWFFillStyle] Type: ${code} (${fillNameOf(this.type)}), ${this._details()}`;
  }

  private _details(): string {
    const kind = fillKindOf(this.type);
    if (kind === "solid") return `Color: ${colorText(this.rgb, this._level)}`;
    if (kind === "bitmap") return `BitmapID: ${this.bitmapId}`;
    const text = `Gradient: ${this.gradient}, Matrix: ${this.gradientMatrix}`;
    // Only focal gradients go on to print a focal point.
    if (this.type !== FOCAL_GRADIENT) return text;
    return `${text}, FocalPoint: ${this.gradient!.focalPoint}`;
  }
}
