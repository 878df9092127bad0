import type { DisplayObjectInternal } from "../display/engine/DisplayObjectInternal";
import { ColorTransform } from "../display/geometry/ColorTransform";
import { Matrix } from "../display/geometry/Matrix";
import { Rectangle } from "../display/geometry/Rectangle";
import type { Graphics } from "../display/graphics/Graphics";
import type { WFilterManager } from "../filters/WFilterManager";
import { createContext } from "../gpu/createContext";
import type { WProgram3D } from "../gpu/programs/WProgram3D";
import type { PixelReceiver } from "../gpu/resources";
import type { WTexture } from "../gpu/textures/WTexture";
import type { MatrixSource, WContext3D } from "../gpu/WContext3D";
import { Error } from "../kernel/errors/Error";
import { register } from "../kernel/register";
import { BlendMode } from "../swf/consts/BlendMode";
import type { BitmapDrawRegion } from "./BitmapDrawRegion";
import type { BitmapData } from "./bitmap/BitmapData";
import { SystemBitmapData } from "./bitmap/SystemBitmapData";
import { makeDiscRegion, makeWhiteRegion } from "./brushes";
import { colorSwitchesOf } from "./colorSwitches";
import { contextHook } from "./contextHook";
import { frameClock } from "./frameClock";
import { GLCanvasState, Part } from "./GLCanvasState";
import { WGL10Render2D } from "./WGL10Render2D";
import { WGL20Render2D } from "./WGL20Render2D";
import type { WGLRender2D } from "./WGLRender2D";

const DEVICE = { alpha: true, antialias: true, premultipliedAlpha: true, optimizeUniforms: true };

const modelMatrix = new Matrix();
const brushColor = new ColorTransform();
const clearedArea = new Rectangle();

/**
 * The one drawing context of a stage. Everything that reaches the screen or a bitmap passes through
 * it: it keeps the drawing state and hands every draw to its batching back end.
 *
 * The state fields are for reading. Changes go through the methods, which first keep what the next
 * `restore` brings back; so a save by itself costs next to nothing.
 */
export class WebGLContext2D {
  /** The visible part of the current target, in its pixels; caches and tests crop to it. */
  readonly contextScope = new Rectangle();
  readonly __canvas: HTMLCanvasElement;
  readonly __render2D: WGLRender2D;
  /** From the pixels of what is drawn to those of the target. */
  readonly __matrix = new Matrix();
  /** Of tiled and extended fills: from the quad to one copy of the image. */
  readonly __uv1Matrix = new Matrix();
  readonly __colorTransform = new ColorTransform();
  /** Bits of `ColorSwitch` that the colour transform needs. */
  __colorSwitches = 0;
  __blendMode: number = BlendMode.NORMAL_1;
  /** In target pixels; empty means no clipping. */
  readonly __clipRect = new Rectangle();
  /** Null: the stage surface. */
  __renderToBitmapData: BitmapData | null = null;
  __program: WProgram3D | null = null;
  __samp1BD: BitmapData | null = null;
  __samp2BD: BitmapData | null = null;
  /** The frame goes into the back buffer, since blend programs cannot read the surface. */
  __needBackBuffer = false;
  /** Made by the first frame that needs it. */
  __backBufferBitmapData: SystemBitmapData | null = null;

  readonly __states: GLCanvasState[] = [];
  __statesPos = -1;
  /** The record on top; without a save one that never takes anything. */
  private _top: GLCanvasState;
  private readonly _ground = new GLCanvasState();
  private readonly _transforms: Matrix[] = [];
  private _transformsPos = -1;
  private readonly _uvTransforms: Matrix[] = [];
  private _uvTransformsPos = -1;
  private _width = 0;
  private _height = 0;
  /** The surface lost its content. */
  private _blank = true;
  private _white: BitmapDrawRegion | null = null;
  private _disc: BitmapDrawRegion | null = null;

  static {
    register(this, "zovir.__native.renderer.webgl::WebGLContext2D", { plain: true });
  }

  constructor(canvas: HTMLCanvasElement) {
    this.__canvas = canvas;
    this._ground.kept = Part.ALL;
    this._top = this._ground;
    const device = createContext(canvas, DEVICE);
    this.__render2D =
      device.version === 2 ? new WGL20Render2D(this, device) : new WGL10Render2D(this, device);
  }

  // The frame, driven by the stage.

  /** Before the scripts of a frame run. */
  batchStart(): void {
    this.__render2D.startFrame();
  }
  batchStop(): void {
    this.__render2D.drawBatch();
  }
  flush(): void {
    this.__render2D.drawBatch();
  }
  frameNumber(frame: number): void {
    frameClock.frame = frame;
    this.__render2D.__frameNumber = frame;
    this.context().__frameNumber = frame;
  }
  frameRate(framesPerSecond: number): void {
    frameClock.frameRate = framesPerSecond;
    this.context().__frameRate = framesPerSecond;
  }
  /** Whether the context itself needs the stage drawn anew. */
  dirty(): boolean {
    return this._blank;
  }
  enter(withShaderBlend: boolean): void {
    // Left over from a frame that failed.
    while (this.__statesPos >= 0) this.restore();
    this._transformsPos = -1;
    this._uvTransformsPos = -1;
    if (withShaderBlend) {
      this.__backBufferBitmapData ??= SystemBitmapData.__popBuffer(
        this._width,
        this._height,
        true,
        false,
      );
    }
    this.__needBackBuffer = withShaderBlend;
    this.setRenderToBitmapData(null);
  }
  fill(argb: number): void {
    const alpha = (argb >>> 24) / 255;
    const share = alpha / 255;
    this.__render2D.clear(
      ((argb >> 16) & 255) * share,
      ((argb >> 8) & 255) * share,
      (argb & 255) * share,
      alpha,
    );
  }
  /** Leaves the target transparent, so that layers below the canvas show. */
  clear(): void {
    this.fill(0);
  }
  present(): void {
    this.flush();
    if (this.__needBackBuffer) this._showBackBuffer(this.__backBufferBitmapData!);
    this.context().present();
    this._blank = false;
    this.__render2D.tidy();
  }
  private _showBackBuffer(buffer: SystemBitmapData): void {
    this.__needBackBuffer = false;
    this.setRenderToBitmapData(null);
    this.saveAndReset();
    this.blendMode(BlendMode.DISABLED);
    this.drawImage(buffer, false, false, false, null);
    this.restore();
  }
  configureBackBuffer(width: number, height: number): void {
    if (this._width === width && this._height === height) return;
    this.flush();
    this.__backBufferBitmapData?.dispose();
    this.__backBufferBitmapData = null;
    this._width = width;
    this._height = height;
    this._blank = true;
    this.context().configureBackBuffer(width, height, 0, false);
    this._fitScope();
  }

  // The state. Every save is paired with one restore.

  save(): this {
    const at = ++this.__statesPos;
    this.__states[at] ??= new GLCanvasState();
    this._top = this.__states[at];
    this._top.kept = 0;
    return this;
  }
  restore(): this {
    if (this.__statesPos < 0) throw new Error("Restore of a drawing state that was not saved.");
    const state = this._top;
    this._top = --this.__statesPos < 0 ? this._ground : this.__states[this.__statesPos];
    if (state.kept !== 0) this._bringBack(state);
    return this;
  }
  /** The record below may not hold these parts yet; it needs them only once they change again. */
  private _bringBack(state: GLCanvasState): void {
    const { kept } = state;
    if (kept !== Part.MATRIX) this.__render2D.__canContinue = false;
    if (kept & Part.MATRIX) this.__matrix.__copyFrom(state.matrix);
    if (kept & Part.COLOR) {
      this.__colorTransform.__copyFrom(state.color);
      this.__colorSwitches = state.colorSwitches;
    }
    if (kept & Part.CLIP) copyRect(state.rect, this.__clipRect);
    if (kept & Part.SOURCES) {
      this.__blendMode = state.blendMode;
      this.__program = state.program;
      this.__samp1BD = state.samp1BD;
      this.__samp2BD = state.samp2BD;
    }
    if (kept & Part.TARGET) {
      this.__renderToBitmapData = state.renderToBitmapData;
      this._fitScope();
    }
    if (kept & (Part.SOURCES | Part.TARGET)) state.forgetObjects();
  }
  private _keepMatrix(): void {
    const top = this._top;
    if (top.kept & Part.MATRIX) return;
    top.kept |= Part.MATRIX;
    top.matrix.__copyFrom(this.__matrix);
  }
  /** Of all but the transform, the pending batch must be asked anew whether it can go on. */
  private _changingRecord(): GLCanvasState {
    this.__render2D.__canContinue = false;
    return this._top;
  }
  private _keepColor(): void {
    const top = this._changingRecord();
    if (top.kept & Part.COLOR) return;
    top.kept |= Part.COLOR;
    top.color.__copyFrom(this.__colorTransform);
    top.colorSwitches = this.__colorSwitches;
  }
  private _keepClip(): void {
    const top = this._changingRecord();
    if (top.kept & Part.CLIP) return;
    top.kept |= Part.CLIP;
    copyRect(this.__clipRect, top.rect);
  }
  private _keepSources(): void {
    const top = this._changingRecord();
    if (top.kept & Part.SOURCES) return;
    top.kept |= Part.SOURCES;
    top.blendMode = this.__blendMode;
    top.program = this.__program;
    top.samp1BD = this.__samp1BD;
    top.samp2BD = this.__samp2BD;
  }
  private _keepTarget(): void {
    const top = this._changingRecord();
    if (top.kept & Part.TARGET) return;
    top.kept |= Part.TARGET;
    top.renderToBitmapData = this.__renderToBitmapData;
  }

  /** The target stays; callers choose theirs next. */
  saveAndReset(): this {
    this.save();
    this.resetTransform();
    this._keepColor();
    this.__colorTransform.__identity();
    this.__colorSwitches = 0;
    this._keepClip();
    this.__clipRect.__identity();
    this._keepSources();
    this.__blendMode = BlendMode.NORMAL_1;
    this.__program = null;
    this.__samp1BD = null;
    this.__samp2BD = null;
    return this;
  }
  saveTransform(): void {
    this._keepMatrix();
    this._transformsPos = push(this._transforms, this._transformsPos, this.__matrix);
  }
  restoreTransform(): void {
    this.__matrix.__copyFrom(this._transforms[this._transformsPos--]);
  }
  saveUVTransform(): void {
    this._uvTransformsPos = push(this._uvTransforms, this._uvTransformsPos, this.__uv1Matrix);
  }
  restoreUVTransform(): void {
    this.__uv1Matrix.__copyFrom(this._uvTransforms[this._uvTransformsPos--]);
  }
  /** The live matrix, to be overwritten in place between `saveTransform` and `restoreTransform`. */
  getTransform(): Matrix {
    this._keepMatrix();
    return this.__matrix;
  }
  setTransform(a: number, b: number, c: number, d: number, tx: number, ty: number): void {
    this._keepMatrix();
    this.__matrix.__setTo(a, b, c, d, tx, ty);
  }
  setTransformFromMatrix(matrix: Matrix): void {
    this._keepMatrix();
    this.__matrix.__copyFrom(matrix);
  }
  resetTransform(): void {
    this._keepMatrix();
    this.__matrix.__identity();
  }
  /** Points go through the given matrix first. */
  modelTransform(matrix: Matrix): void {
    this._keepMatrix();
    const current = this.__matrix;
    const { a, b, c, d } = current;
    current.tx += matrix.tx * a + matrix.ty * c;
    current.ty += matrix.tx * b + matrix.ty * d;
    current.a = matrix.a * a + matrix.b * c;
    current.b = matrix.a * b + matrix.b * d;
    current.c = matrix.c * a + matrix.d * c;
    current.d = matrix.c * b + matrix.d * d;
  }
  translate(x: number, y: number): void {
    this._keepMatrix();
    this.__matrix.__translateTransformed(x, y);
  }
  scale(x: number, y: number): void {
    this._keepMatrix();
    const matrix = this.__matrix;
    matrix.a *= x;
    matrix.b *= x;
    matrix.c *= y;
    matrix.d *= y;
  }
  /** The given transform applies first. */
  colorTransform(transform: ColorTransform): void {
    if (colorSwitchesOf(transform) === 0) return;
    this._keepColor();
    this.__colorTransform.__concat(transform);
    this.__colorSwitches = colorSwitchesOf(this.__colorTransform);
  }
  setColorTransform(transform: ColorTransform): void {
    this._keepColor();
    this.__colorTransform.__copyFrom(transform);
    this.__colorSwitches = colorSwitchesOf(transform);
  }
  blendMode(mode: number): void {
    this._keepSources();
    this.__blendMode = mode > BlendMode.LAYER ? mode : BlendMode.NORMAL_1;
  }
  clipRect(rect: Rectangle): this {
    return this.clipRectSeparate(rect.x, rect.y, rect.width, rect.height);
  }
  /** Replaces the former clip. */
  clipRectSeparate(x: number, y: number, width: number, height: number): this {
    this._keepClip();
    if (width > 0 && height > 0) this.__clipRect.__setTo(x, y, width, height);
    else this.__clipRect.__identity();
    return this;
  }
  /** Null is the stage surface, or the back buffer while the frame goes there. */
  setRenderToBitmapData(target: BitmapData | null): this {
    const actual = target ?? (this.__needBackBuffer ? this.__backBufferBitmapData : null);
    if (this.__renderToBitmapData !== actual) {
      this._keepTarget();
      this.__renderToBitmapData = actual;
    }
    this._fitScope();
    return this;
  }
  private _fitScope(): void {
    const target = this.__renderToBitmapData;
    const scope = this.contextScope;
    scope.x = 0;
    scope.y = 0;
    scope.width = target === null ? this._width : target.__usedWidth;
    scope.height = target === null ? this._height : target.__usedHeight;
  }
  setProgram(program: WProgram3D | null): void {
    this._keepSources();
    this.__program = program;
  }
  setSampler1BitmapData(bitmap: BitmapData | null): void {
    this._keepSources();
    this.__samp1BD = bitmap;
  }
  setSampler2BitmapData(bitmap: BitmapData | null): void {
    this._keepSources();
    this.__samp2BD = bitmap;
  }

  // Drawing.

  drawImage(
    bitmap: BitmapData,
    snap: boolean,
    smoothing: boolean,
    customProgram: boolean,
    region: Rectangle | null,
  ): void {
    this.__render2D.drawImage(bitmap, snap, smoothing, customProgram, region);
  }
  /**
   * The short way for a whole image, smoothed, under two matrices. Where more is to be asked than whether
   * its first corner is in view, it draws nothing and answers false.
   */
  continueBatch(bitmap: BitmapData, matrix: Matrix, above: Matrix): boolean {
    return this.__render2D.continueBatch(bitmap, matrix, above);
  }
  /**
   * Draws some parts of one image upright, pixel on pixel, whatever the transform; all are moved by
   * (x, y), which are whole.
   */
  drawPieces(
    bitmap: BitmapData,
    pieces: readonly number[],
    from: number,
    to: number,
    x: number,
    y: number,
  ): void {
    this.__render2D.drawPieces(bitmap, pieces, from, to, x, y);
  }
  drawRect(
    x: number,
    y: number,
    width: number,
    height: number,
    color = 0,
    smoothing = false,
  ): void {
    const white = this._whiteRegion();
    modelMatrix.__setTo(width, 0, 0, height, x, y);
    this._drawBrush(white, color, smoothing);
  }
  /** Lines are at least one target pixel wide. */
  drawLine(
    x1: number,
    y1: number,
    x2: number,
    y2: number,
    thickness: number,
    color = 0,
    capAtStart = false,
    capAtEnd = false,
  ): void {
    const white = this._whiteRegion();
    const angle = Math.atan2(y2 - y1, x2 - x1);
    const width = Math.max(thickness, this._pixelAcross(Math.cos(angle), Math.sin(angle)));
    const length = Math.hypot(x2 - x1, y2 - y1);
    modelMatrix
      .__setTo(length, 0, 0, width, 0, -width / 2)
      .__rotate(angle)
      .__translate(x1, y1);
    this._drawBrush(white, color, true);
    if (capAtStart) this.drawCircle(x1, y1, width / 2, color);
    if (capAtEnd) this.drawCircle(x2, y2, width / 2, color);
  }
  /** How wide a line in that direction must be to cover one pixel of the target. */
  private _pixelAcross(directionX: number, directionY: number): number {
    const { a, b, c, d } = this.__matrix;
    const area = Math.abs(a * d - b * c);
    if (area === 0) return 0;
    return Math.hypot(a * directionX + c * directionY, b * directionX + d * directionY) / area;
  }
  drawCircle(x: number, y: number, radius: number, color = 0): void {
    const disc = this._discRegion();
    const side = disc._region.width;
    const scale = (2 * radius) / side;
    modelMatrix.__setTo(scale, 0, 0, scale, x - radius, y - radius);
    this._drawBrush(disc, color, true);
  }
  /** The outline lies inside the rectangle. */
  drawFrame(
    x: number,
    y: number,
    width: number,
    height: number,
    color: number,
    lineWidth: number,
    lineHeight: number,
    smoothing: boolean,
  ): void {
    const sideHeight = height - 2 * lineHeight;
    this.drawRect(x, y, width, lineHeight, color, smoothing);
    this.drawRect(x, y + height - lineHeight, width, lineHeight, color, smoothing);
    this.drawRect(x, y + lineHeight, lineWidth, sideHeight, color, smoothing);
    this.drawRect(x + width - lineWidth, y + lineHeight, lineWidth, sideHeight, color, smoothing);
  }
  /** Draws a white shape in a colour, under the shared model matrix. */
  private _drawBrush(brush: BitmapDrawRegion, color: number, smoothing: boolean): void {
    brushColor.color = color;
    this.save();
    this.modelTransform(modelMatrix);
    this.colorTransform(brushColor);
    this.drawImage(brush._bitmapData, false, smoothing, false, brush._region);
    this.restore();
  }
  /** Tiles the image across the quad. */
  drawRepeat(
    bitmap: BitmapData,
    snap: boolean,
    smoothing: boolean,
    imageMatrix: Matrix,
    quadMatrix: Matrix,
  ): BitmapData {
    return this._drawFill(bitmap, snap, smoothing, imageMatrix, quadMatrix, true);
  }
  /** The image's edge pixels go on to the quad's edges. */
  drawClamp(
    bitmap: BitmapData,
    snap: boolean,
    smoothing: boolean,
    imageMatrix: Matrix,
    quadMatrix: Matrix,
  ): BitmapData {
    return this._drawFill(bitmap, snap, smoothing, imageMatrix, quadMatrix, false);
  }
  /** Both matrices start from the unit square: one copy of the image, and the area to cover. */
  private _drawFill(
    bitmap: BitmapData,
    snap: boolean,
    smoothing: boolean,
    imageMatrix: Matrix,
    quadMatrix: Matrix,
    repeat: boolean,
  ): BitmapData {
    this.saveTransform();
    this.saveUVTransform();
    this.modelTransform(quadMatrix);
    modelMatrix.__copyFrom(imageMatrix).invert();
    this.__uv1Matrix.__copyFrom(quadMatrix).__concat(modelMatrix);
    this.__render2D.drawSingleImage(bitmap, snap, smoothing, false, null, repeat, !repeat);
    this.restoreUVTransform();
    this.restoreTransform();
    return bitmap;
  }
  drawGraphics(owner: DisplayObjectInternal, graphics: Graphics, smooth: boolean): void {
    const cache = graphics._cache ?? graphics._suitableCache;
    cache?.draw(owner, this, owner.__getRenderTransform(), smooth);
  }
  fillRect(rect: Rectangle, argb: number): void {
    this._fillArea(rect.x, rect.y, rect.width, rect.height, argb);
  }
  clearRect(rect: Rectangle): this {
    return this._fillArea(rect.x, rect.y, rect.width, rect.height, 0);
  }
  clearRectSeparate(x: number, y: number, width: number, height: number): this {
    return this._fillArea(x, y, width, height, 0);
  }
  /** Replaces what is there, alpha included, as far as the clip allows. */
  private _fillArea(x: number, y: number, width: number, height: number, argb: number): this {
    const clip = this.__clipRect;
    clearedArea.__setTo(x, y, width, height);
    if (!clip.isEmpty()) clearedArea.__intersectInPlace(clip);
    if (clearedArea.isEmpty()) return this;
    this.save();
    this.clipRect(clearedArea);
    this.fill(argb);
    return this.restore();
  }
  /** Reads the current target back into the bitmap's pixel copy. */
  updatePixelsAtBitmapData(bitmap: PixelReceiver): void {
    this.__render2D.readTarget(bitmap);
  }

  // The device.

  context(): WContext3D {
    return this.__render2D.__wctx3D;
  }
  setProgramConstantsFromVector(
    programType: number,
    firstRegister: number,
    data: ArrayLike<number>,
    numRegisters = -1,
  ): void {
    this.context().setProgramConstantsFromVector(programType, firstRegister, data, numRegisters);
  }
  setProgramConstantsFromMatrix(
    programType: number,
    firstRegister: number,
    matrix: MatrixSource,
    transposed = false,
  ): void {
    this.context().setProgramConstantsFromMatrix(programType, firstRegister, matrix, transposed);
  }
  filterManager(): WFilterManager {
    return this.__render2D.__filterManager;
  }
  createTexture(
    width: number,
    height: number,
    format: number,
    forRenderToTexture: boolean,
    streamingLevels: number,
  ): WTexture {
    return this.context().createTexture(width, height, format, forRenderToTexture, streamingLevels);
  }
  popTextureFromCache(
    width: number,
    height: number,
    format: number,
    forRenderToTexture: boolean,
    streamingLevels: number,
  ): WTexture | null {
    return this.context().popTextureFromCache(
      width,
      height,
      format,
      forRenderToTexture,
      streamingLevels,
    );
  }
  get maxTextureWidth(): number {
    return this.context().maxTextureWidth;
  }
  get maxTextureHeight(): number {
    return this.context().maxTextureHeight;
  }
  addImageToAtlas(bitmap: BitmapData, undeletable: boolean): boolean {
    return this.__render2D.addImageToAtlas(bitmap, undeletable);
  }

  private _whiteRegion(): BitmapDrawRegion {
    this._white ??= makeWhiteRegion(this);
    return this._white;
  }
  private _discRegion(): BitmapDrawRegion {
    this._disc ??= makeDiscRegion(this);
    return this._disc;
  }
  /** One white pixel, of the current stage's context. */
  static simpleWhiteBitmapDrawRegion(): BitmapDrawRegion {
    return currentContext()._whiteRegion();
  }
  /** A white disc that fills its square. */
  static simpleCircleBitmapDrawRegion(): BitmapDrawRegion {
    return currentContext()._discRegion();
  }
}

function currentContext(): WebGLContext2D {
  if (!contextHook.current) throw new Error("Nothing can be drawn without a stage.");
  return contextHook.current.getCtx(frameClock.stage);
}

function copyRect(from: Rectangle, to: Rectangle): void {
  to.__setTo(from.x, from.y, from.width, from.height);
}

/** Answers the new position. The matrices of a stack are made once. */
function push(stack: Matrix[], position: number, matrix: Matrix): number {
  const next = position + 1;
  stack[next] ??= new Matrix();
  stack[next].__copyFrom(matrix);
  return next;
}
