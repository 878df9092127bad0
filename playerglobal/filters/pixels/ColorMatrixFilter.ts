import { register } from "../../kernel/register";
import type { WebGLContext2D } from "../../render/WebGLContext2D";
import { BitmapFilter } from "../BitmapFilter";
import type { WColorMatrixFilter } from "./WColorMatrixFilter";

const IDENTITY = [1, 0, 0, 0, 0, 0, 1, 0, 0, 0, 0, 0, 1, 0, 0, 0, 0, 0, 1, 0];

/**
 * Mixes each channel of a pixel from all four: one row of the matrix for red, green, blue and
 * alpha, each with the shares of the old channels and a constant from 0 to 255.
 */
export class ColorMatrixFilter extends BitmapFilter {
  declare __wfilter: WColorMatrixFilter | null;
  matrix: number[];

  static {
    register(ColorMatrixFilter, "zovir.filters::ColorMatrixFilter");
  }

  constructor(matrix: number[] | null = null) {
    super();
    const given = matrix ?? IDENTITY;
    this.matrix = IDENTITY.map((_, i) => given[i]);
  }

  override clone(): BitmapFilter {
    return new ColorMatrixFilter(this.matrix);
  }

  override __init(ctx: WebGLContext2D): void {
    this.__wfilter ??= ctx.filterManager().createColorMatrixFilter();
    this.__wfilter.matrix = this.matrix;
  }

  override __isIdentical(): boolean {
    return IDENTITY.every((value, i) => value === this.matrix[i]);
  }

  override __getHash(): string {
    return this.__fixedHash ?? this.matrix.join();
  }
}
