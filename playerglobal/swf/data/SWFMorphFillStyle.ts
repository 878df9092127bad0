/*
 * Holds both ends of a morphing fill and derives the plain fill between them. The type code sorts
 * a fill into solid, gradient or bitmap, and that kind decides which fields are read, written,
 * morphed and printed. Fields of the other kinds keep their defaults and are ignored. Reading and
 * writing must stay in step, since nothing but the type byte tells a reader what follows.
 */
import type { uint } from "../../kernel/numbers";
import { register } from "../../kernel/register";
import type { SWFData } from "../SWFData";
import { ColorUtils } from "../utils/ColorUtils";
import { MatrixUtils } from "../utils/MatrixUtils";
import { FOCAL_GRADIENT, fillKindOf, fillNameOf } from "./fillTypes";
import { SWFFillStyle } from "./SWFFillStyle";
import type { SWFMatrix } from "./SWFMatrix";
import type { SWFMorphGradient } from "./SWFMorphGradient";

/** The fill of a morph shape at its start and at its end. */
export class SWFMorphFillStyle {
  type: uint = 0;
  startColor: uint = 0;
  endColor: uint = 0;
  startGradientMatrix: SWFMatrix | null = null;
  endGradientMatrix: SWFMatrix | null = null;
  gradient: SWFMorphGradient | null = null;
  bitmapId: uint = 0;
  /** As in the file: in twips, unlike those of plain fills. */
  startBitmapMatrix: SWFMatrix | null = null;
  endBitmapMatrix: SWFMatrix | null = null;

  static {
    register(this, "zovir.__native.format.swf.data::SWFMorphFillStyle", { plain: true });
  }

  constructor(data: SWFData | null = null, level = 1) {
    if (data !== null) this.parse(data, level);
  }

  parse(data: SWFData, level = 1): void {
    // The type has to be read first, as it selects the layout of the rest.
    this.type = data.readUI8();
    const kind = fillKindOf(this.type);
    if (kind === "solid") {
      // Both colours have an alpha at any level; the level matters to the gradient branch alone.
      this.startColor = data.readRGBA();
      this.endColor = data.readRGBA();
    } else if (kind === "gradient") {
      this.startGradientMatrix = data.readMATRIX();
      this.endGradientMatrix = data.readMATRIX();
      const focal = this.type === FOCAL_GRADIENT;
      // A focal gradient has two more values after its records, so choosing the wrong reader would
      // leave the data at the wrong place for whatever comes next.
      this.gradient = focal ? data.readMORPHFOCALGRADIENT(level) : data.readMORPHGRADIENT(level);
    } else {
      this.bitmapId = data.readUI16();
      this.startBitmapMatrix = data.readMATRIX();
      this.endBitmapMatrix = data.readMATRIX();
    }
  }

  /**
   * Needs the fields of the current kind to be set: both matrices and the gradient for a gradient,
   * both matrices for a bitmap. Changing the type alone is not enough.
   */
  publish(data: SWFData, level = 1): void {
    const kind = fillKindOf(this.type);
    data.writeUI8(this.type);
    if (kind === "solid") {
      data.writeRGBA(this.startColor);
      data.writeRGBA(this.endColor);
    } else if (kind === "gradient") {
      data.writeMATRIX(this.startGradientMatrix!);
      data.writeMATRIX(this.endGradientMatrix!);
      if (this.type === FOCAL_GRADIENT) data.writeMORPHFOCALGRADIENT(this.gradient!, level);
      else data.writeMORPHGRADIENT(this.gradient!, level);
    } else {
      data.writeUI16(this.bitmapId);
      data.writeMATRIX(this.startBitmapMatrix!);
      data.writeMATRIX(this.endBitmapMatrix!);
    }
  }

  /** The plain fill at a ratio from 0, the start, to 1. */
  getMorphedFillStyle(ratio = 0): SWFFillStyle {
    const fill = new SWFFillStyle();
    // The type code carries over unchanged, so the plain fill is of the same kind as this one.
    fill.type = this.type;
    const kind = fillKindOf(this.type);
    if (kind === "solid") {
      fill.rgb = ColorUtils.interpolate(this.startColor, this.endColor, ratio);
    } else if (kind === "gradient") {
      const { startGradientMatrix, endGradientMatrix } = this;
      fill.gradientMatrix = MatrixUtils.interpolate(
        startGradientMatrix!,
        endGradientMatrix!,
        ratio,
      );
      fill.gradient = this.gradient!.getMorphedGradient(ratio);
    } else {
      const { startBitmapMatrix, endBitmapMatrix } = this;
      const matrix = MatrixUtils.interpolate(startBitmapMatrix!, endBitmapMatrix!, ratio);
      fill.bitmapId = this.bitmapId;
      // Brings the scale and skew to the pixel units of plain fills: an interpolated scale of 30
      // becomes 1.5. The translation is left out because it was already divided by 20 when the
      // matrices were read.
      fill.bitmapMatrix = matrix.divideByUnits(20);
    }
    return fill;
  }

  toString(): string {
    // In hexadecimal, so a type of 16 prints as 10.
    const code = this.type.toString(16);
    return `[SWFMorphFillStyle] Type: ${code} (${fillNameOf(this.type)}), ${this._details()}`;
  }

  private _details(): string {
    const kind = fillKindOf(this.type);
    if (kind === "gradient") return `Gradient: ${this.gradient}`;
    if (kind === "bitmap") return `BitmapID: ${this.bitmapId}`;
    // What remains after the two tests above is the solid kind.
    const start = ColorUtils.rgbaToString(this.startColor);
    return `StartColor: ${start}, EndColor: ${ColorUtils.rgbaToString(this.endColor)}`;
  }
}
