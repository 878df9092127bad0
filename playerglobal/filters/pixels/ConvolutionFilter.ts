import { uint } from "../../kernel/numbers";
import { register } from "../../kernel/register";
import { strict } from "../../kernel/typeTests";
import type { WebGLContext2D } from "../../render/WebGLContext2D";
import { BitmapFilter } from "../BitmapFilter";
import type { WConvolutionFilter } from "./WConvolutionFilter";

/** In the order of the constructor. */
const valuesOf = (filter: ConvolutionFilter) =>
  [
    filter.matrixX,
    filter.matrixY,
    filter.matrix,
    filter.divisor,
    filter.bias,
    filter.preserveAlpha,
    filter.clamp,
    filter.color,
    filter.alpha,
  ] as const;

/** Adds up the pixels around each one, with the weights of a matrix: to blur, sharpen or emboss. */
export class ConvolutionFilter extends BitmapFilter {
  declare __wfilter: WConvolutionFilter | null;
  matrixX: number;
  matrixY: number;
  /** Row by row. */
  matrix: number[] | null;
  divisor: number;
  /** Added to every channel, from 0 to 255. */
  bias: number;
  /** Each pixel keeps its alpha; else that is summed up as well. */
  preserveAlpha: boolean;
  /** Beyond the edge, the edge's pixels go on; else `color` and `alpha` lie there. */
  clamp: boolean;
  color: uint;
  alpha: number;

  static {
    register(ConvolutionFilter, "zovir.filters::ConvolutionFilter");
  }

  constructor(
    matrixX: number = 0,
    matrixY: number = 0,
    matrix: number[] | null = null,
    divisor: number = 1,
    bias: number = 0,
    preserveAlpha: boolean = true,
    clamp: boolean = true,
    color: uint = 0,
    alpha: number = 0,
  ) {
    super();
    this.matrixX = Number(matrixX);
    this.matrixY = Number(matrixY);
    this.matrix = strict(matrix, Array);
    this.divisor = Number(divisor);
    this.bias = Number(bias);
    this.preserveAlpha = Boolean(preserveAlpha);
    this.clamp = Boolean(clamp);
    this.color = uint(color);
    this.alpha = Number(alpha);
  }

  override clone(): BitmapFilter {
    return new ConvolutionFilter(...valuesOf(this));
  }

  override __init(ctx: WebGLContext2D): void {
    this.__wfilter ??= ctx.filterManager().createConvolutionFilter();
    this.__wfilter.parameters = this;
  }

  override __getHash(): string {
    return this.__fixedHash ?? valuesOf(this).join();
  }
}
