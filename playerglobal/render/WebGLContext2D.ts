import type { DisplayObjectInternal } from "../display/DisplayObjectInternal";
import type { Graphics } from "../display/Graphics";
import { ColorTransform } from "../display/geometry/ColorTransform";
import { Matrix } from "../display/geometry/Matrix";
import { Rectangle } from "../display/geometry/Rectangle";
import type { WFilterManager } from "../filters/WFilterManager";
import type { WProgram3D } from "../gpu/programs/WProgram3D";
import type { WTexture } from "../gpu/textures/WTexture";
import type { WContext3D } from "../gpu/WContext3D";
import { missing } from "../kernel/missing";
import type { BitmapData } from "./BitmapData";
import type { BitmapDrawRegion } from "./BitmapDrawRegion";
import type { SystemBitmapData } from "./SystemBitmapData";
import type { WGLRender2D } from "./WGLRender2D";

/**
 * The one drawing context of a stage. Everything that reaches the screen or a bitmap passes through
 * it: it keeps the drawing state and hands every draw to its batching back end.
 */
export class WebGLContext2D {
  /** The visible part of the current target, in its pixels; caches and tests crop to it. */
  readonly contextScope = new Rectangle();
  /** 0: every object counts as inside. */
  contextScopeEnabled = 1;
  readonly __canvas: HTMLCanvasElement;
  __render2D!: WGLRender2D;
  /** From the pixels of what is drawn to those of the target. */
  readonly __matrix = new Matrix();
  readonly __uv0Matrix = new Matrix();
  readonly __uv1Matrix = new Matrix();
  readonly __colorTransform = new ColorTransform();
  __blendMode = 1;
  /** In target pixels; empty means no clipping. */
  readonly __clipRect = new Rectangle();
  /** Null: the stage surface. */
  __renderToBitmapData: BitmapData | null = null;
  __program: WProgram3D | null = null;
  __samp1BD: BitmapData | null = null;
  __samp2BD: BitmapData | null = null;
  __needBackBuffer = false;
  __backBufferBitmapData: SystemBitmapData | null = null;

  constructor(canvas: HTMLCanvasElement) {
    this.__canvas = canvas;
  }

  // The frame, driven by the stage.

  /** Before the scripts of a frame run. */
  batchStart(): void {
    missing("WebGLContext2D.batchStart");
  }
  batchStop(): void {
    missing("WebGLContext2D.batchStop");
  }
  flush(): void {
    missing("WebGLContext2D.flush");
  }
  frameNumber(_frame: number): void {
    missing("WebGLContext2D.frameNumber");
  }
  frameRate(_framesPerSecond: number): void {
    missing("WebGLContext2D.frameRate");
  }
  /** Whether the context itself needs the stage drawn anew. */
  dirty(): boolean {
    return missing("WebGLContext2D.dirty");
  }
  enter(_withShaderBlend: boolean): void {
    missing("WebGLContext2D.enter");
  }
  fill(_argb: number): void {
    missing("WebGLContext2D.fill");
  }
  clear(): void {
    missing("WebGLContext2D.clear");
  }
  present(): void {
    missing("WebGLContext2D.present");
  }
  configureBackBuffer(_width: number, _height: number): void {
    missing("WebGLContext2D.configureBackBuffer");
  }

  // The state. Every save is paired with one restore.

  save(): this {
    return missing("WebGLContext2D.save");
  }
  restore(): this {
    return missing("WebGLContext2D.restore");
  }
  saveAndReset(): this {
    return missing("WebGLContext2D.saveAndReset");
  }
  saveTransform(): void {
    missing("WebGLContext2D.saveTransform");
  }
  restoreTransform(): void {
    missing("WebGLContext2D.restoreTransform");
  }
  saveUVTransform(): void {
    missing("WebGLContext2D.saveUVTransform");
  }
  restoreUVTransform(): void {
    missing("WebGLContext2D.restoreUVTransform");
  }
  /** The live matrix, to be overwritten in place between `saveTransform` and `restoreTransform`. */
  getTransform(): Matrix {
    return this.__matrix;
  }
  setTransform(_a: number, _b: number, _c: number, _d: number, _tx: number, _ty: number): void {
    missing("WebGLContext2D.setTransform");
  }
  setTransformFromMatrix(_matrix: Matrix): void {
    missing("WebGLContext2D.setTransformFromMatrix");
  }
  resetTransform(): void {
    missing("WebGLContext2D.resetTransform");
  }
  /** Points go through the given matrix first. */
  modelTransform(_matrix: Matrix): void {
    missing("WebGLContext2D.modelTransform");
  }
  translate(_x: number, _y: number): void {
    missing("WebGLContext2D.translate");
  }
  scale(_x: number, _y: number): void {
    missing("WebGLContext2D.scale");
  }
  /** The given transform applies first. */
  colorTransform(_transform: ColorTransform): void {
    missing("WebGLContext2D.colorTransform");
  }
  setColorTransform(_transform: ColorTransform): void {
    missing("WebGLContext2D.setColorTransform");
  }
  blendMode(_mode: number): void {
    missing("WebGLContext2D.blendMode");
  }
  clipRect(_rect: Rectangle): this {
    return missing("WebGLContext2D.clipRect");
  }
  clipRectSeparate(_x: number, _y: number, _width: number, _height: number): this {
    return missing("WebGLContext2D.clipRectSeparate");
  }
  setRenderToBitmapData(_target: BitmapData | null): this {
    return missing("WebGLContext2D.setRenderToBitmapData");
  }
  setProgram(_program: WProgram3D | null): void {
    missing("WebGLContext2D.setProgram");
  }
  setSampler1BitmapData(_bitmap: BitmapData | null): void {
    missing("WebGLContext2D.setSampler1BitmapData");
  }
  setSampler2BitmapData(_bitmap: BitmapData | null): void {
    missing("WebGLContext2D.setSampler2BitmapData");
  }

  // Drawing.

  drawImage(
    _bitmap: BitmapData,
    _snap: boolean,
    _smoothing: boolean,
    _customProgram: boolean,
    _region: Rectangle | null,
  ): void {
    missing("WebGLContext2D.drawImage");
  }
  drawRect(
    _x: number,
    _y: number,
    _width: number,
    _height: number,
    _color = 0,
    _smoothing = false,
  ): void {
    missing("WebGLContext2D.drawRect");
  }
  drawLine(
    _x1: number,
    _y1: number,
    _x2: number,
    _y2: number,
    _thickness: number,
    _color = 0,
    _capAtStart = false,
    _capAtEnd = false,
  ): void {
    missing("WebGLContext2D.drawLine");
  }
  drawCircle(_x: number, _y: number, _radius: number, _color = 0): void {
    missing("WebGLContext2D.drawCircle");
  }
  drawFrame(
    _x: number,
    _y: number,
    _width: number,
    _height: number,
    _color: number,
    _lineWidth: number,
    _lineHeight: number,
    _smoothing: boolean,
  ): void {
    missing("WebGLContext2D.drawFrame");
  }
  /** Tiles the image across the quad. */
  drawRepeat(
    _bitmap: BitmapData,
    _snap: boolean,
    _smoothing: boolean,
    _imageMatrix: Matrix,
    _quadMatrix: Matrix,
  ): BitmapData {
    return missing("WebGLContext2D.drawRepeat");
  }
  /** The image's edge pixels go on to the quad's edges. */
  drawClamp(
    _bitmap: BitmapData,
    _snap: boolean,
    _smoothing: boolean,
    _imageMatrix: Matrix,
    _quadMatrix: Matrix,
  ): BitmapData {
    return missing("WebGLContext2D.drawClamp");
  }
  drawGraphics(_owner: DisplayObjectInternal, _graphics: Graphics, _smooth: boolean): void {
    missing("WebGLContext2D.drawGraphics");
  }
  fillRect(_rect: Rectangle, _argb: number): void {
    missing("WebGLContext2D.fillRect");
  }
  clearRect(_rect: Rectangle): this {
    return missing("WebGLContext2D.clearRect");
  }
  clearRectSeparate(_x: number, _y: number, _width: number, _height: number): this {
    return missing("WebGLContext2D.clearRectSeparate");
  }
  /** Reads the current target back into the bitmap's pixel copy. */
  updatePixelsAtBitmapData(_bitmap: BitmapData): void {
    missing("WebGLContext2D.updatePixelsAtBitmapData");
  }

  // The device.

  context(): WContext3D {
    return missing("WebGLContext2D.context");
  }
  filterManager(): WFilterManager {
    return missing("WebGLContext2D.filterManager");
  }
  createTexture(
    _width: number,
    _height: number,
    _format: string,
    _forRenderToTexture: boolean,
    _streamingLevels: number,
  ): WTexture {
    return missing("WebGLContext2D.createTexture");
  }
  popTextureFromCache(
    _width: number,
    _height: number,
    _format: string,
    _forRenderToTexture: boolean,
    _streamingLevels: number,
  ): WTexture | null {
    return missing("WebGLContext2D.popTextureFromCache");
  }
  get maxTextureWidth(): number {
    return missing("WebGLContext2D.maxTextureWidth");
  }
  get maxTextureHeight(): number {
    return missing("WebGLContext2D.maxTextureHeight");
  }
  addImageToAtlas(_bitmap: BitmapData, _undeletable: boolean): boolean {
    return missing("WebGLContext2D.addImageToAtlas");
  }
  static simpleWhiteBitmapDrawRegion(): BitmapDrawRegion {
    return missing("WebGLContext2D.simpleWhiteBitmapDrawRegion");
  }
  static simpleCircleBitmapDrawRegion(): BitmapDrawRegion {
    return missing("WebGLContext2D.simpleCircleBitmapDrawRegion");
  }
}
