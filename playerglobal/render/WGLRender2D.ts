import type { Matrix } from "../display/geometry/Matrix";
import { Rectangle } from "../display/geometry/Rectangle";
import type { KeyboardEvent } from "../events/input/KeyboardEvent";
import type { WFilterManager } from "../filters/WFilterManager";
import {
  WContext3DClearMask,
  WContext3DMipFilter,
  WContext3DTextureFilter,
  WContext3DTriangleFace,
  WContext3DWrapMode,
} from "../gpu/constants";
import type { WProgram3D } from "../gpu/programs/WProgram3D";
import type { DeviceTexture, PixelReceiver } from "../gpu/resources";
import type { WContext3D } from "../gpu/WContext3D";
import { Error } from "../kernel/errors/Error";
import { logError } from "../kernel/log";
import { register } from "../kernel/register";
import { BlendMode } from "../swf/consts/BlendMode";
import type { DynamicAtlasEntry } from "./atlas/DynamicAtlasEntry";
import type { DynamicAtlasFloatScheme } from "./atlas/DynamicAtlasFloatScheme";
import { BORDER, ImageAtlas } from "./atlas/ImageAtlas";
import type { BitmapData } from "./bitmap/BitmapData";
import { SystemBitmapData } from "./bitmap/SystemBitmapData";
import { BLEND_FACTORS } from "./blendFactors";
import { ColorSwitch } from "./colorSwitches";
import { debugFlags } from "./debugFlags";
import { filterHook } from "./filterHook";
import { PIECE } from "./pieces";
import { placeOrigin } from "./pixelAlignment";
import { WGLBatchingShaders } from "./programs/WGLBatchingShaders";
import { QuadBuffer } from "./QuadBuffer";
import { renderDebug, useDebugKey } from "./renderDebug";
import { SingleDraw } from "./SingleDraw";
import type { WebGLContext2D } from "./WebGLContext2D";

/** Frames after which what was filtered counts as being at rest. */
const FILTERED_REST = 2;

const NO_CLIP = new Rectangle();
const part = new Rectangle();
const origin = { x: 0, y: 0 };

/**
 * Gathers draws into batches and gives them to the device. Small images are copied into an atlas
 * page, so that draws of many of them become one. What is not in a page is drawn on its own.
 */
export abstract class WGLRender2D {
  __frameNumber = 0;
  private readonly _atlas = new ImageAtlas(this);

  /** Of this frame, for the debug views. */
  __drawImageCount = 0;
  __drawSingleCount = 0;
  __drawBatchCount = 0;

  /** What all quads of the pending batch share. */
  private _page: BitmapData | null = null;
  private _target: BitmapData | null = null;
  private _mode = 0;
  private readonly _clip = new Rectangle();
  private _smoothing = false;
  private _smoothingMix = false;
  /** Bits of `ColorSwitch` that its quads need together. */
  private _colors = 0;
  /** From target pixels to clip space. */
  private _scaleX = 0;
  private _scaleY = 0;

  /** The part of the image that the current draw shows. */
  private _left = 0;
  private _top = 0;
  private _width = 0;
  private _height = 0;

  /** The last draw was a smoothed quad without a clip, and the context has since kept its state. */
  __canContinue = false;
  private _opaqueTarget = false;
  private _curProgram: WProgram3D | null = null;
  private _curMode = -1;
  private _filterManager: WFilterManager | null = null;
  readonly __quads: QuadBuffer;
  private readonly _shaders = new WGLBatchingShaders();
  private readonly _single: SingleDraw;

  static {
    register(this, "zovir.__native.renderer.webgl::WGLRender2D", { plain: true });
  }

  constructor(
    readonly __ctx: WebGLContext2D,
    readonly __wctx3D: WContext3D,
    /** One batch may hold smoothed and unsmoothed quads. */
    private readonly _mixesSmoothing: boolean,
  ) {
    this.__quads = new QuadBuffer(__wctx3D);
    this._single = new SingleDraw(this);
    __wctx3D.setCulling(WContext3DTriangleFace.NONE);
  }

  /** Used by the stage while the debug view is on; answers whether the key had a meaning. */
  static __onDebugKeyEvent(event: KeyboardEvent): boolean {
    return useDebugKey(event.keyCode);
  }

  /** Width of the atlas page; 0 before there is one. */
  get __atlasWH(): number {
    return this._atlas.width;
  }

  get __atlases(): readonly DynamicAtlasFloatScheme[] {
    return this._atlas.pages;
  }

  get __filterManager(): WFilterManager {
    if (!filterHook.current) throw new Error("The filters are not loaded.");
    this._filterManager ??= filterHook.current.createManager(this.__wctx3D.version);
    return this._filterManager;
  }

  /** Starts on the programs of a usual first frame while there is nothing to draw yet. */
  compileAhead(): void {
    const { __wctx3D: device, _shaders: shaders } = this;
    this._single.compileAhead();
    shaders.getProgram(device, false, false, false);
    shaders.getProgram(device, false, true, true);
    shaders.getProgram(device, false, true, true, this._mixesSmoothing);
  }

  /** Those of what fades: few first frames need them, most others do. */
  compileFades(): void {
    const { __wctx3D: device, _shaders: shaders } = this;
    this._single.compileFades();
    shaders.getProgram(device, true, false, false);
    shaders.getProgram(device, true, false, false, this._mixesSmoothing);
  }

  startFrame(): void {
    this.__drawImageCount = 0;
    this.__drawSingleCount = 0;
    this.__drawBatchCount = 0;
  }

  // Batches

  drawImage(
    bitmap: BitmapData,
    snap: boolean,
    smoothing: boolean,
    customProgram: boolean,
    region: Rectangle | null,
  ): void {
    // Bitmaps that share their content share its place in the atlas.
    const image = bitmap._source ?? bitmap;
    if (customProgram || !this._isBatchable(image)) {
      this.drawSingleImage(image, snap, smoothing, customProgram, region, false, false);
      return;
    }
    if (debugFlags.renderDebug && renderDebug(this)) return;
    this.__drawImageCount++;
    this._measure(image, region);
    const entry = image._atlasEntry!;
    entry.refresh(image._uid);
    const page = this._atlas.pages[entry._aIndex]._sysBitmapData;
    const clip = this._isClipNeeded() ? this.__ctx.__clipRect : NO_CLIP;
    if (!this._continuesBatch(page, clip, smoothing)) this._startBatch(page, clip, smoothing);
    this._useColor();
    this._addQuad(entry, snap, smoothing);
    this.__canContinue = smoothing && this.__ctx.__clipRect.width === 0 && !debugFlags.renderDebug;
  }

  /** See the context's method of that name. */
  continueBatch(bitmap: BitmapData, matrix: Matrix, above: Matrix): boolean {
    const quads = this.__quads;
    if (!this.__canContinue || quads.count === quads.capacity) return false;
    const image = bitmap._source ?? bitmap;
    const entry = image._atlasEntry;
    if (entry === null || entry._userData !== image._uid) return false;
    if (image._versionInAtlas !== image._version) return false;
    const { a, b, c, d, tx, ty } = above;
    const { _scaleX: scaleX, _scaleY: scaleY } = this;
    const x = (matrix.tx * a + matrix.ty * c + tx) * scaleX - 1;
    const y = (matrix.tx * b + matrix.ty * d + ty) * scaleY + 1;
    if (!(x > -1 && x < 1 && y > -1 && y < 1)) return false;
    this.__drawImageCount++;
    entry._frame = this.__frameNumber;
    const width = image.__usedWidth;
    const height = image.__usedHeight;
    const texelX = -1 / this._atlas.width;
    const texelY = 1 / this._atlas.height;
    const left = (entry._posX + BORDER) * texelX;
    const top = (entry._posY + BORDER) * texelY;
    quads.add(
      x,
      y,
      (matrix.a * a + matrix.b * c) * width * scaleX,
      (matrix.a * b + matrix.b * d) * width * scaleY,
      (matrix.c * a + matrix.d * c) * height * scaleX,
      (matrix.c * b + matrix.d * d) * height * scaleY,
      left,
      top,
      left + width * texelX,
      top + height * texelY,
    );
    return true;
  }

  /** Draws parts of one image, pixel on pixel; they share all that the state of the context says. */
  drawPieces(
    bitmap: BitmapData,
    pieces: readonly number[],
    from: number,
    to: number,
    x: number,
    y: number,
  ): void {
    const image = bitmap._source ?? bitmap;
    if (debugFlags.renderDebug || !this._isBatchable(image)) {
      this._drawEachPiece(bitmap, pieces, from, to, x, y);
      return;
    }
    this.__drawImageCount += to - from;
    const entry = image._atlasEntry!;
    entry.refresh(image._uid);
    const page = this._atlas.pages[entry._aIndex]._sysBitmapData;
    const { __clipRect } = this.__ctx;
    const clip = __clipRect.width === 0 ? NO_CLIP : __clipRect;
    const quads = this.__quads;
    for (let done = from; done < to; ) {
      if (!this._continuesBatch(page, clip, false)) this._startBatch(page, clip, false);
      this._useColor();
      const next = Math.min(to, done + quads.capacity - quads.count);
      this._addPieces(entry, pieces, done, next, x, y);
      done = next;
    }
  }

  private _drawEachPiece(
    bitmap: BitmapData,
    pieces: readonly number[],
    from: number,
    to: number,
    x: number,
    y: number,
  ): void {
    const ctx = this.__ctx;
    for (let at = PIECE * from; at < PIECE * to; at += PIECE) {
      if (pieces[at + 4] === 0) continue;
      ctx.setTransform(1, 0, 0, 1, x + pieces[at], y + pieces[at + 1]);
      part.__setTo(pieces[at + 2], pieces[at + 3], pieces[at + 4], pieces[at + 5]);
      this.drawImage(bitmap, false, false, false, part);
    }
  }

  private _addPieces(
    entry: DynamicAtlasEntry,
    pieces: readonly number[],
    from: number,
    to: number,
    shiftX: number,
    shiftY: number,
  ): void {
    const { _scaleX: scaleX, _scaleY: scaleY, __quads: quads } = this;
    const texelX = 1 / this._atlas.width;
    const texelY = 1 / this._atlas.height;
    const imageX = entry._posX + BORDER;
    const imageY = entry._posY + BORDER;
    for (let i = PIECE * from; i < PIECE * to; i += PIECE) {
      const width = pieces[i + 4];
      if (width === 0) continue;
      const height = pieces[i + 5];
      const x = (shiftX + pieces[i]) * scaleX - 1;
      const y = (shiftY + pieces[i + 1]) * scaleY + 1;
      const left = (imageX + pieces[i + 2]) * texelX;
      const top = (imageY + pieces[i + 3]) * texelY;
      const right = left + width * texelX;
      const bottom = top + height * texelY;
      quads.add(x, y, width * scaleX, 0, 0, height * scaleY, left, top, right, bottom);
    }
  }

  /** Whether the image can be drawn from the atlas, where it is brought if need be. */
  private _isBatchable(image: BitmapData): boolean {
    const ctx = this.__ctx;
    if (ctx.__samp1BD !== null || ctx.__samp2BD !== null) return false;
    if (ctx.__blendMode !== BlendMode.NORMAL_1 && this._blendsByProgram()) return false;
    // What changes all the time is not worth a copy, nor is what is filtered in every second frame.
    const age = this.__frameNumber - image._updatedInFrame;
    if (age === 0 || (age <= FILTERED_REST && image._type === SystemBitmapData.FILTERS)) {
      return false;
    }
    if (image._type === SystemBitmapData.BUFFER) return false;
    return (
      (image._versionInAtlas === image._version && image._atlasEntry?._userData === image._uid) ||
      (image.__hasTexture() && this._atlas.add(image, false))
    );
  }

  private _blendsByProgram(): boolean {
    const { __blendMode: mode, __renderToBitmapData: target } = this.__ctx;
    return mode === BlendMode.SHADER || (target !== null && BLEND_FACTORS[mode] === undefined);
  }

  /** Finds the part to draw. Whatever lies outside the image is left out. */
  private _measure(image: BitmapData, region: Rectangle | null): void {
    const width = image.__usedWidth;
    const height = image.__usedHeight;
    if (region === null) {
      this._left = 0;
      this._top = 0;
      this._width = width;
      this._height = height;
      return;
    }
    this._left = within(region.x, width);
    this._top = within(region.y, height);
    this._width = within(region.x + Math.max(region.width, 0), width) - this._left;
    this._height = within(region.y + Math.max(region.height, 0), height) - this._top;
  }

  /** A plain copy that fills the clip exactly goes without it: so a row of copies is one batch. */
  private _isClipNeeded(): boolean {
    const { __clipRect: clip, __matrix: matrix, __renderToBitmapData: target } = this.__ctx;
    if (clip.width === 0) return false;
    if (matrix.a !== 1 || matrix.d !== 1 || matrix.b !== 0 || matrix.c !== 0) return true;
    let right = matrix.tx + this._width;
    let bottom = matrix.ty + this._height;
    if (target !== null) {
      right = Math.min(right, target._width);
      bottom = Math.min(bottom, target._height);
    }
    return (
      clip.x !== Math.max(matrix.tx, 0) ||
      clip.y !== Math.max(matrix.ty, 0) ||
      clip.x + clip.width !== right ||
      clip.y + clip.height !== bottom
    );
  }

  private _continuesBatch(page: BitmapData, clip: Rectangle, smoothing: boolean): boolean {
    const ctx = this.__ctx;
    const quads = this.__quads;
    if (quads.count === 0 || quads.count === quads.capacity) return false;
    if (page !== this._page || ctx.__renderToBitmapData !== this._target) return false;
    if (ctx.__blendMode !== this._mode || !this._clip.__equals(clip)) return false;
    if (smoothing === this._smoothing) return true;
    this._smoothingMix = this._mixesSmoothing;
    return this._mixesSmoothing;
  }

  private _startBatch(page: BitmapData, clip: Rectangle, smoothing: boolean): void {
    this.drawBatch();
    // Text that shows nothing has set a colour, but no quad took it.
    if (this._colors !== 0) this.__quads.clear();
    const ctx = this.__ctx;
    const target = ctx.__renderToBitmapData;
    this._page = page;
    this._target = target;
    this._mode = ctx.__blendMode;
    this._clip.__setTo(clip.x, clip.y, clip.width, clip.height);
    this._smoothing = smoothing;
    this._smoothingMix = false;
    this._colors = 0;
    // A texture made only now might be cleared or filled by draws of its own.
    const texture = target === null ? null : target.__getTexture();
    this._scaleX = 2 / (texture === null ? this.__wctx3D.backBufferWidth : texture.__width);
    this._scaleY = -2 / (texture === null ? this.__wctx3D.backBufferHeight : texture.__height);
  }

  private _addQuad(entry: DynamicAtlasEntry, snap: boolean, smoothing: boolean): void {
    const { __matrix: matrix } = this.__ctx;
    const { a, b, c, d } = matrix;
    const { _width: width, _height: height, _scaleX: scaleX, _scaleY: scaleY } = this;
    placeOrigin(matrix, width, height, snap, smoothing, origin);
    const x = origin.x * scaleX - 1;
    const y = origin.y * scaleY + 1;
    const rightX = a * width * scaleX;
    const rightY = b * width * scaleY;
    const downX = c * height * scaleX;
    const downY = d * height * scaleY;

    // No image touches the left edge of its page: the sign of u is free to ask for smoothing.
    const texelX = (smoothing ? -1 : 1) / this._atlas.width;
    const texelY = 1 / this._atlas.height;
    const left = (entry._posX + BORDER + this._left) * texelX;
    const top = (entry._posY + BORDER + this._top) * texelY;
    const right = left + width * texelX;
    const bottom = top + height * texelY;
    this.__quads.add(x, y, rightX, rightY, downX, downY, left, top, right, bottom);
  }

  /** For the quads that come next. A batch without any colours needs no numbers for them. */
  private _useColor(): void {
    this._colors |= this.__ctx.__colorSwitches;
    if (this._colors !== 0) this.__quads.setColor(this.__ctx.__colorTransform);
  }

  /** Draws what is pending. */
  drawBatch(): void {
    const quads = this.__quads;
    if (quads.count === 0) return;
    this.__canContinue = false;
    const target = this._target;
    if (target !== null && !target.__hasTexture()) {
      quads.clear();
      return;
    }
    this.__drawBatchCount++;
    const page = this._page!.__getTexture()!;
    if (target === this._page) logError("A batch would draw an atlas page into itself.");
    this.__setDestBitmapData(target);
    this.__setClipRect(this._clip);
    this.__setBlendMode(this._mode);
    const colors = this._colors;
    const alphaOnly = colors === ColorSwitch.ALPHA_ONLY;
    const withFactors = (colors & (ColorSwitch.MULTIPLIER | ColorSwitch.ALPHA_ONLY)) !== 0;
    const withOffsets = (colors & ColorSwitch.OFFSET) !== 0;
    const { _smoothingMix: mix, __wctx3D: device } = this;
    this.__setProgram(this._shaders.getProgram(device, alphaOnly, withFactors, withOffsets, mix));
    this.__setTexture(0, page, this._smoothing && !mix);
    if (mix) this.__setTexture(1, page, true);
    quads.draw(withFactors, withOffsets);
  }

  // Single draws and what both kinds need of the device

  /** Draws from the bitmap's own texture; repeated or clamped, the quad is the unit square. */
  drawSingleImage(
    bitmap: BitmapData,
    snap: boolean,
    smoothing: boolean,
    customProgram: boolean,
    region: Rectangle | null,
    repeat: boolean,
    clamp: boolean,
  ): void {
    if (!bitmap.__hasTexture()) return;
    this.drawBatch();
    this.__drawSingleCount++;
    this._measure(bitmap, region);
    const { _left: left, _top: top, _width: width, _height: height } = this;
    const single = this._single;
    if (repeat || clamp) single.drawFill(bitmap, snap, smoothing, width, height, repeat);
    else single.drawPart(bitmap, snap, smoothing, customProgram, left, top, width, height);
  }

  /** Clears the target as far as the clip allows. */
  clear(red = 0, green = 0, blue = 0, alpha = 1): void {
    this.drawBatch();
    this.__setDestBitmapData(this.__ctx.__renderToBitmapData);
    this.__setClipRect(this.__ctx.__clipRect);
    this.__wctx3D.clear(red, green, blue, alpha, 1, 0, WContext3DClearMask.COLOR);
  }

  /** Makes the target's pixels those of the bitmap's pixel copy. */
  readTarget(bitmap: PixelReceiver): void {
    this.drawBatch();
    this.__setDestBitmapData(this.__ctx.__renderToBitmapData);
    this.__wctx3D.drawToBitmapData(bitmap);
  }

  __setDestBitmapData(target: BitmapData | null): void {
    this._opaqueTarget = target !== null && !target._transparent;
    const texture = target === null ? null : target.__getTexture();
    if (texture === null) this.__wctx3D.setRenderToBackBuffer();
    else this.__wctx3D.setRenderToTexture(texture);
  }

  /** Takes the pixels whose centres lie inside, as a quad of that size would. */
  __setClipRect(clip: Rectangle): void {
    const device = this.__wctx3D;
    if (clip.isEmpty()) {
      device.setScissorRectangle(null);
      return;
    }
    const x = firstPixel(clip.x);
    const y = firstPixel(clip.y);
    const width = firstPixel(clip.x + clip.width) - x;
    const height = firstPixel(clip.y + clip.height) - y;
    const texture = device.getRenderToTexture();
    scissor.__setTo(x, texture ? texture.__height - y - height : y, width, height);
    device.setScissorRectangle(scissor);
  }

  __setProgram(program: WProgram3D): void {
    if (this._curProgram === program) return;
    this._curProgram = program;
    this.__wctx3D.setProgram(program);
  }

  /** For the target that the device has now. A mode that only a program could blend is "normal". */
  __setBlendMode(mode: number): void {
    const actual = this._opaqueTarget ? (KEEPING_ALPHA.get(mode) ?? mode) : mode;
    if (this._curMode === actual) return;
    this._curMode = actual;
    const row = BLEND_FACTORS[actual] ?? BLEND_FACTORS[BlendMode.NORMAL_1]!;
    this.__wctx3D.setBlendFactorsSeparate(row[0], row[1], row[2], row[3], row[4], row[5]);
  }

  __setTexture(unit: number, texture: DeviceTexture, smoothing: boolean): void {
    const filter = smoothing ? WContext3DTextureFilter.LINEAR : WContext3DTextureFilter.NEAREST;
    const { CLAMP } = WContext3DWrapMode;
    this.__wctx3D.setSamplerStateAt(unit, CLAMP, filter, WContext3DMipFilter.MIPNONE);
    this.__wctx3D.setTextureAt(unit, texture);
  }

  /** Copies a bitmap into a page; answers whether it lies there now. */
  addImageToAtlas(bitmap: BitmapData, undeletable: boolean): boolean {
    return this._atlas.add(bitmap, undeletable);
  }

  /** After a drawing, when all that shows was just used: gives up what a former scene has needed. */
  tidy(): void {
    this._atlas.tidy();
  }
}

const scissor = new Rectangle();

/** An opaque target keeps its alpha when the source's alpha is to cut its colours. */
const KEEPING_ALPHA: ReadonlyMap<number, number> = new Map([
  [BlendMode.ALPHA, BlendMode.ALPHA_RGB],
  [BlendMode.ERASE, BlendMode.ERASE_RGB],
]);

function within(value: number, limit: number): number {
  return Math.min(Math.max(value, 0), limit);
}

/** The first pixel whose centre is not before the edge. */
function firstPixel(edge: number): number {
  return Math.ceil(edge - 0.5);
}
