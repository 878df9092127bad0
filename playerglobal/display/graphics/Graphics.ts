import { KernelPicture } from "../../filters/kernels/KernelPicture";
import { Shader } from "../../filters/kernels/Shader";
import { AS3Object } from "../../kernel/AS3Object";
import { Error } from "../../kernel/errors/Error";
import { TypeError } from "../../kernel/errors/topLevel";
import { uint } from "../../kernel/numbers";
import { register } from "../../kernel/register";
import { strict } from "../../kernel/typeTests";
import type { Vector$int, Vector$Number } from "../../language/vector/typedVectors";
import type { Vector$any } from "../../language/vector/Vector";
import { BitmapData } from "../../render/bitmap/BitmapData";
import type { CacheDisplayObject } from "../../render/cache/CacheDisplayObject";
import { noteChange } from "../../render/pictureChanges";
import { CommandList, type GradientArguments, NOTHING } from "../../render/vector/CommandList";
import { ARGUMENTS_LENGTH, Command } from "../../render/vector/commands";
import type { DisplayObject } from "../DisplayObject";
import type { DisplayObjectInternal } from "../engine/DisplayObjectInternal";
import { Matrix } from "../geometry/Matrix";
import type { Rectangle } from "../geometry/Rectangle";
import { giveUpCache, hitsGraphicsAt, requestCache } from "./graphicsCache";
import type { IGraphicsData } from "./graphicsData";
import { readData, writeData } from "./graphicsExchange";
import {
  addEllipse,
  addPath,
  addRect,
  addRoundRect,
  addRoundRectComplex,
  addTriangles,
} from "./graphicsShapes";
import { readShape } from "./graphicsTag";

/** A shape tag, as far as a drawing surface needs to know it. */
export interface ShapeSource {
  readonly root: object | null;
  exportShape(exporter: object, ratio: number): void;
}

/**
 * Records drawing; nothing is drawn here. The renderer reads the recorded list when it needs a
 * picture of it, which is then kept until the list changes.
 *
 * Members that begin with "__" and write take their values as they are, and leave it to the caller
 * to tell of the change by `__modified`.
 */
export class Graphics extends AS3Object {
  static readonly BEGIN_FILL = Command.BEGIN_FILL;
  static readonly BEGIN_GRADIENT_FILL = Command.BEGIN_GRADIENT_FILL;
  static readonly BEGIN_BITMAP_FILL = Command.BEGIN_BITMAP_FILL;
  static readonly LINE_STYLE = Command.LINE_STYLE;
  static readonly LINE_GRADIENT_STYLE = Command.LINE_GRADIENT_STYLE;
  static readonly LINE_BITMAP_STYLE = Command.LINE_BITMAP_STYLE;
  static readonly MOVE_TO = Command.MOVE_TO;
  static readonly LINE_TO = Command.LINE_TO;
  static readonly CURVE_TO = Command.CURVE_TO;
  static readonly CUBIC_CURVE_TO = Command.CUBIC_CURVE_TO;
  static readonly END_FILL = Command.END_FILL;
  /** By command code. */
  static readonly ARGUMENTS_LENGTH = ARGUMENTS_LENGTH;

  /** Changed since the last drawn frame. */
  _dirty = false;
  /** The picture that this drawing has made itself. */
  _cache: CacheDisplayObject | null = null;
  /** Else the picture that another drawing of the same list made. */
  _suitableCache: CacheDisplayObject | null = null;
  /** That picture was made for another pose and serves only while the drawing moves. */
  _isForMotion = false;
  /** Not 0 when the drawing was last drawn as a mask. */
  _maskMode = 0;
  /** A `RenderingMode`; "quality" keeps simple drawings, too, from being drawn without a raster. */
  _renderingMode: string | null = null;
  /** Its own list, or that of the drawing which it shows until it is drawn on. */
  __list: CommandList = NOTHING;
  /** Revision of the list when it was last looked through for changed bitmaps. */
  private _checkedRevision = 0;

  static {
    register(Graphics, "zovir.display::Graphics");
  }

  get _commands(): unknown[] {
    return this.__list.commands;
  }
  /** Entries in use; those behind it are stale. */
  get _commandsLength(): number {
    return this.__list.length;
  }
  get _bitmapsLength(): number {
    return this.__list.bitmaps.length;
  }
  /** The drawing whose list this one shows. */
  get _source(): Graphics | null {
    const { owner } = this.__list;
    return owner === this ? null : owner;
  }

  // Fills.

  beginFill(color: uint, alpha = 1): void {
    this._edit().fill(uint(color) & 0xffffff, Number(alpha));
  }

  beginGradientFill(
    type: string,
    colors: number[],
    alphas: number[],
    ratios: number[],
    matrix: Matrix | null = null,
    spreadMethod = "pad",
    interpolationMethod = "rgb",
    focalPointRatio = 0,
  ): void {
    this._edit().gradient(Command.BEGIN_GRADIENT_FILL, [
      type,
      ...copiedStops(colors, alphas, ratios),
      copyOf(matrix),
      spreadMethod,
      interpolationMethod,
      Number(focalPointRatio),
    ]);
  }

  beginBitmapFill(
    bitmap: BitmapData,
    matrix: Matrix | null = null,
    repeat = true,
    smooth = false,
  ): void {
    const image = given(bitmap);
    const list = this._edit();
    list.bitmap(Command.BEGIN_BITMAP_FILL, image, copyOf(matrix), Boolean(repeat), Boolean(smooth));
  }

  /** What the kernel draws follows its parameters; without a kernel the fill is empty. */
  beginShaderFill(shader: Shader, matrix: Matrix | null = null): void {
    this._edit();
    this.__beginShaderFill(strict(shader, Shader), copyOf(matrix));
  }

  endFill(): void {
    this._edit().endFill();
    this.__modified(0);
  }

  // Lines.

  lineStyle(
    thickness = Number.NaN,
    color: uint = 0,
    alpha = 1,
    pixelHinting = false,
    scaleMode = "normal",
    caps: string | null = null,
    joints: string | null = null,
    miterLimit = 3,
  ): void {
    this._edit().lineStyle(
      Number(thickness),
      uint(color),
      clamp(Number(alpha), 1),
      Boolean(pixelHinting),
      scaleMode,
      caps,
      joints,
      Number(miterLimit),
    );
  }

  lineGradientStyle(
    type: string,
    colors: number[],
    alphas: number[],
    ratios: number[],
    matrix: Matrix | null = null,
    spreadMethod = "pad",
    interpolationMethod = "rgb",
    focalPointRatio = 0,
  ): void {
    this._edit().gradient(Command.LINE_GRADIENT_STYLE, [
      type,
      ...copiedStops(colors, alphas, ratios),
      copyOf(matrix),
      spreadMethod,
      interpolationMethod,
      Number(focalPointRatio),
    ]);
  }

  lineBitmapStyle(
    bitmap: BitmapData,
    matrix: Matrix | null = null,
    repeat = true,
    smooth = false,
  ): void {
    const image = given(bitmap);
    const list = this._edit();
    list.bitmap(Command.LINE_BITMAP_STYLE, image, copyOf(matrix), Boolean(repeat), Boolean(smooth));
  }

  /** Without a kernel, the line keeps the colour of its style. */
  lineShaderStyle(shader: Shader, matrix: Matrix | null = null): void {
    this._edit();
    this.__lineShaderStyle(strict(shader, Shader), copyOf(matrix));
  }

  // Paths.

  moveTo(x: number, y: number): void {
    this._edit().moveTo(Number(x), Number(y));
    this.__modified(0);
  }

  lineTo(x: number, y: number): void {
    this._edit().lineTo(Number(x), Number(y));
    this.__modified(0);
  }

  curveTo(controlX: number, controlY: number, anchorX: number, anchorY: number): void {
    this._edit().curveTo(Number(controlX), Number(controlY), Number(anchorX), Number(anchorY));
    this.__modified(0);
  }

  cubicCurveTo(
    controlX1: number,
    controlY1: number,
    controlX2: number,
    controlY2: number,
    anchorX: number,
    anchorY: number,
  ): void {
    this._edit().cubicCurveTo(
      Number(controlX1),
      Number(controlY1),
      Number(controlX2),
      Number(controlY2),
      Number(anchorX),
      Number(anchorY),
    );
    this.__modified(0);
  }

  // Shapes.

  drawRect(x: number, y: number, width: number, height: number): void {
    addRect(this._edit(), Number(x), Number(y), Number(width), Number(height));
    this.__modified(0);
  }

  drawCircle(x: number, y: number, radius: number): void {
    addEllipse(this._edit(), Number(x), Number(y), Number(radius), Number(radius));
    this.__modified(0);
  }

  /** Half the width and half the height are taken as whole numbers. */
  drawEllipse(x: number, y: number, width: number, height: number): void {
    const radiusX = Number(width) >> 1;
    const radiusY = Number(height) >> 1;
    addEllipse(this._edit(), Number(x) + radiusX, Number(y) + radiusY, radiusX, radiusY);
    this.__modified(0);
  }

  drawRoundRect(
    x: number,
    y: number,
    width: number,
    height: number,
    ellipseWidth: number,
    ellipseHeight = Number.NaN,
  ): void {
    const list = this._edit();
    addRoundRect(
      list,
      Number(x),
      Number(y),
      Number(width),
      Number(height),
      Number(ellipseWidth),
      Number.isNaN(Number(ellipseHeight)) ? Number(ellipseWidth) : Number(ellipseHeight),
    );
    this.__modified(0);
  }

  drawRoundRectComplex(
    x: number,
    y: number,
    width: number,
    height: number,
    topLeftRadius: number,
    topRightRadius: number,
    bottomLeftRadius: number,
    bottomRightRadius: number,
  ): void {
    const list = this._edit();
    addRoundRectComplex(
      list,
      Number(x),
      Number(y),
      Number(width),
      Number(height),
      Number(topLeftRadius),
      Number(topRightRadius),
      Number(bottomLeftRadius),
      Number(bottomRightRadius),
    );
    this.__modified(0);
  }

  /** The values of a path that is too short count as 0. Filling is even-odd, whatever is asked. */
  drawPath(commands: Vector$int, data: Vector$Number, _winding = "evenOdd"): void {
    addPath(this._edit(), commands, data);
    this.__modified(0);
  }

  drawTriangles(
    vertices: Vector$Number | null,
    indices: Vector$int | null = null,
    _uvtData: Vector$Number | null = null,
    _culling = "none",
  ): void {
    if (vertices === null || vertices.length === 0) return;
    addTriangles(this._edit(), vertices, indices);
    this.__modified(0);
  }

  drawGraphicsData(graphicsData: Vector$any<IGraphicsData | null>): void {
    this._edit();
    writeData(this, graphicsData);
    this.__modified(0);
  }

  /** The objects share arrays, matrices and bitmaps with this drawing. */
  readGraphicsData(_recurse = true): Vector$any<IGraphicsData | null> {
    this.__consumePendingTag();
    return readData(this.__list);
  }

  copyFrom(sourceGraphics: Graphics | null): void {
    const source = strict(sourceGraphics, Graphics);
    if (source === this) return;
    if (source === null) {
      this.__clear();
      return;
    }
    source.__consumePendingTag();
    const { __list } = source;
    this._takeList(new CommandList(this).copyFrom(__list));
    this.__modified(0);
  }

  clear(): void {
    this.__clear();
  }

  // Unchecked writers. Gradients keep the lists and matrices that they are given.

  __clear(): void {
    if (this.__list.owner === this) this.__list.clear();
    else this._takeList(new CommandList(this));
    this.__modified(0);
  }
  __beginFill(color: number, alpha = 1): void {
    this._own().fill(color & 0xffffff, alpha);
  }
  __beginGradientFill(...gradient: Gradient): void {
    this._own().gradient(Command.BEGIN_GRADIENT_FILL, completed(gradient));
  }
  __beginBitmapFill(
    bitmap: BitmapData,
    matrix: Matrix | null = null,
    repeat = true,
    smooth = false,
  ): void {
    this._own().bitmap(Command.BEGIN_BITMAP_FILL, bitmap, matrix, repeat, smooth);
  }
  __beginShaderFill(shader: Shader | null, matrix: Matrix | null): void {
    const list = this._own();
    if (!shader?.data?.__ready) {
      list.fill(0, 0);
      return;
    }
    const picture = new KernelPicture(shader, matrix, false);
    list.bitmap(Command.BEGIN_BITMAP_FILL, picture, picture.placement, false, true);
  }
  __endFill(): void {
    this._own().endFill();
  }
  __lineStyle(
    thickness = Number.NaN,
    color = 0,
    alpha = 1,
    pixelHinting = false,
    scaleMode = "normal",
    caps: string | null = null,
    joints: string | null = null,
    miterLimit = 3,
  ): void {
    const list = this._own();
    list.lineStyle(thickness, color, alpha, pixelHinting, scaleMode, caps, joints, miterLimit);
  }
  __lineGradientStyle(...gradient: Gradient): void {
    this._own().gradient(Command.LINE_GRADIENT_STYLE, completed(gradient));
  }
  __lineBitmapStyle(
    bitmap: BitmapData,
    matrix: Matrix | null = null,
    repeat = true,
    smooth = false,
  ): void {
    this._own().bitmap(Command.LINE_BITMAP_STYLE, bitmap, matrix, repeat, smooth);
  }
  __lineShaderStyle(shader: Shader | null, matrix: Matrix | null): void {
    if (!shader?.data?.__ready) return;
    const picture = new KernelPicture(shader, matrix, true);
    this._own().bitmap(Command.LINE_BITMAP_STYLE, picture, null, false, true);
  }
  __moveTo(x: number, y: number): void {
    this._own().moveTo(x, y);
  }
  __lineTo(x: number, y: number): void {
    this._own().lineTo(x, y);
  }
  __curveTo(controlX: number, controlY: number, x: number, y: number): void {
    this._own().curveTo(controlX, controlY, x, y);
  }

  /** Makes the next drawing show the present list. */
  __modified(_value: number): void {
    noteChange();
    this._dirty = true;
    if (this.__list.owner === this) this.__list.changed();
  }

  // Whose list it is.

  /** The drawing's own list, for a writer that knows what it does. */
  private _own(): CommandList {
    this.__consumeSources();
    return this.__list;
  }

  /** The list for a change by program code, after which it is no longer that of a shape. */
  private _edit(): CommandList {
    const list = this._own();
    if (list.pendingTag !== null) readShape(this);
    list.forgetTag();
    return list;
  }

  /** Ends the link to another drawing by taking a copy of its list. */
  __consumeSources(): void {
    const { __list } = this;
    if (__list.owner === this) return;
    __list.owner?.__consumePendingTag();
    this._takeList(new CommandList(this).copyFrom(__list));
  }

  private _takeList(list: CommandList): void {
    noteChange();
    this.__disposeCache(false);
    this.__list = list;
  }

  /** Reads the shape when its commands are needed. */
  __consumePendingTag(): void {
    const { __list } = this;
    if (__list.pendingTag !== null) readShape(__list.owner!);
  }

  /** Makes the drawing show a shape, which is read on first need. */
  __fromTag(tag: ShapeSource, ratio: number): this {
    this.__clear();
    this.__list.pendingTag = tag;
    this.__list.tagRatio = ratio;
    return this;
  }

  /** Makes the target draw the source's commands until it is changed. */
  static __clone__lazy(source: Graphics, target: Graphics): void {
    if (source === target || source.__list === target.__list) return;
    target._takeList(source.__list);
    target._dirty = true;
  }

  /** Null while the shape has not been read, and after changes. */
  __getSourceTag(): ShapeSource | null {
    return this.__list.tag;
  }

  // For the renderer.

  /** True also while the shape behind the drawing has not been read yet. */
  __hasCommands(): boolean {
    return this.__list.length > 0 || this.__list.pendingTag !== null;
  }

  /** Unites the bounds, under the matrix, into the rectangle. */
  __getBounds(rect: Rectangle, matrix: Matrix | null = null): void {
    this.__consumePendingTag();
    this.__list.addBoundsTo(rect, matrix);
  }

  /** Whether a bitmap of this drawing has another picture than when it was last asked. */
  __validateBitmaps(): boolean {
    const { __list } = this;
    __list.checkBitmaps();
    if (__list.revision === this._checkedRevision) return false;
    this._checkedRevision = __list.revision;
    return true;
  }

  /** Whether there is a picture of the present list. */
  __hasCache(): boolean {
    const cache = this._cache ?? this._suitableCache;
    return cache !== null && cache._revision === this.__list.revision;
  }

  /** The picture to draw the object from; null when it would be too small to be seen. */
  __getCache(
    owner: DisplayObjectInternal,
    world: Matrix,
    maskMode: number | null = null,
  ): CacheDisplayObject | null {
    return requestCache(this, owner, world, maskMode);
  }

  /** Gives the picture up; with `collect`, its bitmaps are handed out for reuse. */
  __disposeCache(collect: boolean, mayRest = false): BitmapData[] | null {
    return giveUpCache(this, collect, mayRest);
  }

  /** In pixels of the drawing surface; with `shape`, only what is painted is hit. */
  __hitTest(
    owner: DisplayObject,
    x: number,
    y: number,
    shape: boolean,
    transform: Matrix,
  ): boolean {
    return hitsGraphicsAt(this, owner.__internal, x, y, shape, transform);
  }
}

type Gradient = [
  type: string,
  colors: number[],
  alphas: number[],
  ratios: number[],
  matrix?: Matrix | null,
  spreadMethod?: string,
  interpolationMethod?: string,
  focalPointRatio?: number,
];

function completed(gradient: Gradient): GradientArguments {
  const [type, colors, alphas, ratios, matrix, spread, interpolation, focalPoint] = gradient;
  clampAll(alphas, 1);
  clampAll(ratios, 255);
  return [
    type,
    colors,
    alphas,
    ratios,
    matrix ?? null,
    spread ?? "pad",
    interpolation ?? "rgb",
    focalPoint ?? 0,
  ];
}

/** The caller's lists are clamped as well. */
function copiedStops(
  colors: number[] | null,
  alphas: number[],
  ratios: number[],
): [number[] | null, number[], number[]] {
  if (!alphas) Error.throwError(TypeError, 2007, "alphas");
  if (!ratios) Error.throwError(TypeError, 2007, "ratios");
  clampAll(alphas, 1);
  clampAll(ratios, 255);
  return [colors ? [...colors] : null, [...alphas], [...ratios]];
}

function clampAll(values: number[], highest: number): void {
  for (let i = 0; i < values.length; i++) values[i] = clamp(values[i], highest);
}

function clamp(value: number, highest: number): number {
  return Math.min(Math.max(value || 0, 0), highest);
}

function copyOf(matrix: Matrix | null): Matrix | null {
  return strict(matrix, Matrix)?.clone() ?? null;
}

function given(bitmap: BitmapData): BitmapData {
  return strict(bitmap, BitmapData) ?? Error.throwError(TypeError, 2007, "bitmap");
}
