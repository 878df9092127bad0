import type { DisplayObjectInternal } from "../../display/engine/DisplayObjectInternal";
import { Matrix } from "../../display/geometry/Matrix";
import { WContext3D } from "../../gpu/WContext3D";
import { register } from "../../kernel/register";
import type { BitmapData } from "../bitmap/BitmapData";
import { frameClock } from "../frameClock";
import type { WebGLContext2D } from "../WebGLContext2D";
import type { CacheDisplayObjectPart } from "./CacheDisplayObjectPart";
import { CacheDisplayObjectPartFill } from "./CacheDisplayObjectPartFill";
import { CacheDisplayObjectPartStroke } from "./CacheDisplayObjectPartStroke";

const USUAL_TEXTURE_SIDE = 4096;
/** Two on each side: one for soft edges, one for rounding up to whole pixels. */
const EMPTY_PIXELS = 4;
/** Quality scales are whole multiples of a twentieth, and never 0. */
const QUALITY_STEPS = 20;

/**
 * How much larger the area may be that a raster is shown on. Only what was askew when it was made comes to
 * this within the scales: turned in something squeezed flat, it has the same scales, but nothing to show.
 */
const MOST_SPREAD = 1.6;

/** Of a raster that was made for another drawing. */
const MOST_GROWTH = 1.1;

/** Of a raster at low stage quality. A few backgrounds would take more than all else of a scene. */
const MOST_PIXELS = 7 * 2 ** 17;

/** At low stage quality, shapes larger than `from` are rastered more and more coarsely. */
const quality = { lowest: 1, from: Number.MAX_SAFE_INTEGER };
const QUALITIES: Readonly<Record<string, { lowest: number; share: number }>> = {
  low: { lowest: 0.5, share: 1 / 16 },
  medium: { lowest: 0.75, share: 1 / 8 },
};

const linear = new Matrix();
const change = new Matrix();

/**
 * What a vector drawing is drawn from: textured quads and lines. A raster is made for one place on
 * the surface and serves as long as the scale there stays close.
 */
export class CacheDisplayObject {
  /** How far scales may be apart before a raster is made anew. */
  static readonly INTERMEDIATE_MATRIX_RATIO = 1.25;

  /** Frame of the last `__use`; caches that go unused are disposed of. */
  _usedInFrame = 0;
  /** Of the list of commands that it shows. */
  _revision = 0;
  _maskMode = 0;
  /** So many drawings show it; the last one disposes of it. */
  _users = 0;
  /** Consists of quads and lines, which serve at any scale. */
  _simplified = false;

  protected readonly _parts: CacheDisplayObjectPart[] = [];
  private readonly _inverseWorld: Matrix | null = null;
  private readonly _world: Matrix | null = null;
  private readonly _scaleX: number;
  private readonly _scaleY: number;
  private _tagRatio = 0;

  static {
    register(this, "zovir.__native.display::CacheDisplayObject", { plain: true });
  }

  /** Without a world transform, the parts are in the shape's own space. */
  constructor(
    world: Matrix | null,
    protected readonly _qualityScale: number,
  ) {
    this._scaleX = _qualityScale;
    this._scaleY = _qualityScale;
    if (world === null) return;
    this._world = new Matrix().__copyFrom(world, 0);
    this._inverseWorld = this._world.clone();
    this._inverseWorld.invert();
    this._scaleX *= world.__getAbsoluteScaleX();
    this._scaleY *= world.__getAbsoluteScaleY();
  }

  /** How finely a shape of that size on the surface is rastered; 1 is pixel by pixel. */
  static calcQualityScale(width: number, height: number): number {
    const side = Math.max(width, height, 1);
    const { lowest, from } = quality;
    const above = Math.min(Math.max((side - from) / from, 0), 1);
    const fitting = CacheDisplayObject.largestScale(side);
    const wanted = (lowest + (1 - lowest) * (1 - above)) * Math.min(fitting, 1);
    const pixels = lowest < 1 ? width * height * wanted ** 2 : 0;
    const scale = wanted * Math.sqrt(Math.min(MOST_PIXELS / pixels, 1));
    return Math.max(Math.trunc(scale * QUALITY_STEPS), 1) / QUALITY_STEPS;
  }

  /**
   * At this scale a side of that length, with the empty pixels around it, takes half of the largest
   * texture. One pixel more would double the texture's side.
   */
  static largestScale(side: number): number {
    const half = (WContext3D.sMaxTextureWidth || USUAL_TEXTURE_SIDE) / 2;
    return (half - EMPTY_PIXELS) / side;
  }

  /** Follows the stage's size and its `quality`. */
  static setup(width: number, height: number, stageQuality: string): void {
    const level = QUALITIES[stageQuality];
    quality.lowest = level?.lowest ?? 1;
    quality.from = level ? Math.max(width, height, 1) * level.share : Number.MAX_SAFE_INTEGER;
  }

  createFill(): CacheDisplayObjectPartFill {
    const part = CacheDisplayObjectPartFill.__pool.get();
    this._parts.push(part);
    return part;
  }

  createStroke(): CacheDisplayObjectPartStroke {
    const part = CacheDisplayObjectPartStroke.__pool.get();
    this._parts.push(part);
    return part;
  }

  /** 0 for a plain cache, 1 for one that is drawn in nine slices. */
  getType(): number {
    return 0;
  }
  getSize(): number {
    return this._parts.length;
  }
  getPartAt(index: number): CacheDisplayObjectPart {
    return this._parts[index];
  }
  getTagRatio(): number {
    return this._tagRatio;
  }
  setTagRatio(ratio: number): void {
    this._tagRatio = ratio;
  }

  isCacheValid(world: Matrix, qualityScale: number): number {
    if (this._world === null) return 1;
    if (this._parts.length === 0) return 0;
    const ratio = this.getCacheRatio(world, qualityScale);
    if (ratio > CacheDisplayObject.INTERMEDIATE_MATRIX_RATIO) return 0;
    const area = areaOf(world) * qualityScale ** 2;
    return area <= areaOf(this._world) * this._qualityScale ** 2 * MOST_SPREAD ? 1 : 0;
  }

  /** How far the scale asked for is from that of the raster, as larger by smaller. */
  getCacheRatio(world: Matrix, qualityScale: number): number {
    return Math.max(
      ratioOf(world.__getAbsoluteScaleX() * qualityScale, this._scaleX),
      ratioOf(world.__getAbsoluteScaleY() * qualityScale, this._scaleY),
    );
  }

  /** What is drawn so much larger looks soft: another drawing then has a raster of its own made. */
  isCoarse(world: Matrix, qualityScale: number): boolean {
    if (this._world === null) return false;
    const x = world.__getAbsoluteScaleX() * qualityScale;
    const y = world.__getAbsoluteScaleY() * qualityScale;
    return Math.max(x / this._scaleX, y / this._scaleY) > MOST_GROWTH;
  }

  /** It is drawn pixel on pixel there. */
  isMadeFor(world: Matrix): boolean {
    return this._world === null || this._world.__equals(world, false);
  }

  /** Sets the context's transform from the given one, which leads to the target. */
  draw(owner: DisplayObjectInternal, ctx: WebGLContext2D, world: Matrix, smoothing: boolean): void {
    const differs = this._changeTo(world);
    // A coarser raster does not lie pixel on pixel.
    const isStretched = this._inverseWorld !== null && this._qualityScale !== 1;
    for (const part of this._parts) {
      if (part.hasAlpha === 0) continue;
      const { colorTransform } = part;
      if (colorTransform === null) ctx.saveTransform();
      else ctx.save().colorTransform(colorTransform);
      part.draw(owner, ctx, world, differs, smoothing || isStretched);
      if (colorTransform === null) ctx.restoreTransform();
      else ctx.restore();
    }
  }

  /** The next call answers the same object. */
  private _changeTo(world: Matrix): Matrix | null {
    if (this._inverseWorld === null) return change.__copyFrom(world, 0);
    if (this.isMadeFor(world)) return null;
    return change.__copyFrom(this._inverseWorld).__concat(linear.__copyFrom(world, 0));
  }

  /** The point is given where the transform leads. */
  hitTest(x: number, y: number, world: Matrix): boolean {
    const differs = this._changeTo(world);
    for (const part of this._parts) if (part.hitTest(x, y, world, differs)) return true;
    return false;
  }

  /** With `collect` the textures are answered for another use instead of destroyed. */
  dispose(collect: boolean): BitmapData[] | null {
    const textures: BitmapData[] | null = collect ? [] : null;
    for (const part of this._parts) {
      const texture = part.dispose(collect);
      if (texture !== null) textures!.push(texture);
    }
    this._parts.length = 0;
    return textures;
  }

  __use(): this {
    this._usedInFrame = frameClock.frame;
    for (const part of this._parts) part.__use();
    return this;
  }
}

/** Of what was a square of one pixel. */
function areaOf({ a, b, c, d }: Matrix): number {
  return Math.abs(a * d - b * c);
}

function ratioOf(a: number, b: number): number {
  if (a === b) return 1;
  return a > b ? a / b : b / a;
}
