import { int, uint } from "../kernel/numbers";
import { register } from "../kernel/register";
import type { WebGLContext2D } from "../render/WebGLContext2D";
import { BitmapFilter } from "./BitmapFilter";
import type { WNoiseFilter } from "./WNoiseFilter";

/** In the order of the constructor. */
const valuesOf = (filter: NoiseFilter) =>
  [
    filter.randomSeed,
    filter.low,
    filter.high,
    filter.channelOptions,
    filter.grayScale,
    filter.transparent,
  ] as const;

/** Fills bitmaps with random values, which are the same for the same seed. */
export class NoiseFilter extends BitmapFilter {
  declare __wfilter: WNoiseFilter | null;
  randomSeed: int;
  /** Values of each channel lie between these. */
  low: uint;
  high: uint;
  /** Sum of channel numbers; the other channels are black and opaque. */
  channelOptions: uint;
  grayScale: boolean;
  /** Whether alpha may be random, too. */
  transparent: boolean;
  override __replaceContent = true;

  static {
    register(NoiseFilter, "zovir.filters::NoiseFilter");
  }

  constructor(
    randomSeed: int = 0,
    low: uint = 0,
    high: uint = 255,
    channelOptions: uint = 7,
    grayScale: boolean = false,
    transparent: boolean = true,
  ) {
    super();
    this.randomSeed = int(randomSeed);
    this.low = uint(low);
    this.high = uint(high);
    this.channelOptions = uint(channelOptions);
    this.grayScale = Boolean(grayScale);
    this.transparent = Boolean(transparent);
  }

  override clone(): BitmapFilter {
    return new NoiseFilter(...valuesOf(this));
  }

  override __init(ctx: WebGLContext2D): void {
    this.__wfilter ??= ctx.filterManager().createNoiseFilter();
    this.__wfilter.parameters = this;
  }

  override __getHash(): string {
    return this.__fixedHash ?? valuesOf(this).join();
  }
}
