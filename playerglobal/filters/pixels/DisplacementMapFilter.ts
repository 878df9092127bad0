import { Point } from "../../display/geometry/Point";
import { constants } from "../../kernel/constants";
import { uint } from "../../kernel/numbers";
import { register } from "../../kernel/register";
import { as, strict } from "../../kernel/typeTests";
import { BitmapData } from "../../render/bitmap/BitmapData";
import type { WebGLContext2D } from "../../render/WebGLContext2D";
import { BitmapFilter } from "../BitmapFilter";
import type { WDisplacementMapFilter } from "./WDisplacementMapFilter";

/** What shows where a pixel would come from beyond the picture. */
export const DisplacementMapFilterMode = constants("zovir.filters::DisplacementMapFilterMode", {
  CLAMP: "clamp",
  COLOR: "color",
  IGNORE: "ignore",
  WRAP: "wrap",
});

/** In the order of the constructor. */
const valuesOf = (filter: DisplacementMapFilter) =>
  [
    filter.mapBitmap,
    filter.mapPoint,
    filter.componentX,
    filter.componentY,
    filter.scaleX,
    filter.scaleY,
    filter.mode,
    filter.color,
    filter.alpha,
  ] as const;

/** Shows for each pixel another one, as far away as the map's colour there says. */
export class DisplacementMapFilter extends BitmapFilter {
  declare __wfilter: WDisplacementMapFilter | null;
  mapBitmap: BitmapData | null;
  /** Where the map's upper left corner lies on the picture. */
  mapPoint: Point;
  /** The channels of the map, by their numbers in `BitmapDataChannel`. */
  componentX: uint;
  componentY: uint;
  /** In pixels, from the darkest to the brightest colour. */
  scaleX: number;
  scaleY: number;
  /** One of `DisplacementMapFilterMode`. */
  mode: string | null;
  color: uint;
  alpha: number;

  static {
    register(DisplacementMapFilter, "zovir.filters::DisplacementMapFilter");
  }

  constructor(
    mapBitmap: BitmapData | null = null,
    mapPoint: Point | null = null,
    componentX: uint = 0,
    componentY: uint = 0,
    scaleX: number = 0,
    scaleY: number = 0,
    mode: string | null = DisplacementMapFilterMode.WRAP,
    color: uint = 0,
    alpha: number = 0,
  ) {
    super();
    this.mapBitmap = strict(mapBitmap, BitmapData);
    this.mapPoint = strict(mapPoint, Point) ?? new Point();
    this.componentX = uint(componentX);
    this.componentY = uint(componentY);
    this.scaleX = Number(scaleX);
    this.scaleY = Number(scaleY);
    this.mode = as(mode, String);
    this.color = uint(color);
    this.alpha = Number(alpha);
  }

  override clone(): BitmapFilter {
    return new DisplacementMapFilter(...valuesOf(this));
  }

  override __init(ctx: WebGLContext2D): void {
    this.__wfilter ??= ctx.filterManager().createDisplacementMapFilter();
    this.__wfilter.parameters = this;
  }

  /** The hash is another one after each change of the map. */
  override __getHash(): string {
    const [map, ...rest] = valuesOf(this);
    return this.__fixedHash ?? [map?._uid, map?._version, ...rest].join();
  }
}
