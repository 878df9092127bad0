import { type int, uint } from "../kernel/numbers";
import { register } from "../kernel/register";
import { strict } from "../kernel/typeTests";
import { contextHook } from "../render/contextHook";
import { frameClock } from "../render/frameClock";
import type { WebGLContext2D } from "../render/WebGLContext2D";
import type { StageArguments } from "../startup/parts";
import { StageBrowserScroll, StageQuality, StageScaleMode } from "./constants";
import { currentStage } from "./currentStage";
import { DisplayObjectContainer } from "./DisplayObjectContainer";
import type { FrameStatistics, QuickPanel, TypedEvent } from "./extras";
import { Matrix } from "./geometry/Matrix";
import { Point } from "./geometry/Point";
import { InteractiveObject } from "./InteractiveObject";
import { pointer } from "./pointer";
import { setFocus } from "./stage/focus";
import * as frames from "./stage/frameLoop";
import { getDisplayState, setDisplayState } from "./stage/fullScreen";
import { onKeyEvent, onTypedEvent, updateKeyboard } from "./stage/keyboardInput";
import * as orientation from "./stage/orientation";
import { forceMouseUp, onMouseEvent, type PointerSource } from "./stage/pointerInput";
import * as registries from "./stage/registries";
import { openCanvas, openStage } from "./stage/setup";
import { onPointerEvent, onTouchEvent } from "./stage/touchInput";
import { validate } from "./stage/validate";
import * as viewport from "./stage/viewport";
import { onVisibilityCheck } from "./stage/visibility";

const WHITE = 0xffffff;
const OPAQUE = 0xff000000;

/**
 * Root of the display list and clock of the runtime: it runs the movie frame by frame, fits it into
 * the page and hands the player's input to it. The work is done by the files of the folder `stage`.
 *
 * No timeline builds a stage, so its fields have plain initialisers.
 */
export class Stage extends DisplayObjectContainer {
  /** While it is true, a stage that does not scale is laid out in pixels of the page. */
  static sAutoScaleMode = true;

  /** Tells the canvas and the drawing context of this stage from those of others. */
  mId = 0;

  // The clock. Times are in milliseconds.

  _frameRate = 0;
  _frameRateTime = Number.NaN;
  /** So long the scripts of one browser frame may run before further movie frames are left out. */
  _frameRateMaxBroadcastFrameTime = 0;
  /** Average time between browser frames. */
  _frameBrowserTime = Number.NaN;
  /** Time until the next movie frame; below 0 when it is late. */
  _frameBrowserTimeThrottling = 0;
  /** What slow frames have left behind, while the stage makes up for them. */
  _frameRateTimeOverhead = 0;
  _frameTimestamp = Number.NaN;
  /** Runs more movie frames after slow ones. */
  __skipping = false;
  __invalidated = false;
  /** Times to draw on after the last change. */
  __redrawn = 1;
  __browserFrameNumber = 0;
  /** The browser frame in which the stage was last looked at for changes. */
  __frameValidated = 0;
  __ctx: WebGLContext2D | null = null;
  private _animationFrame = 0;
  private _isStopped = false;

  // The page. Sizes are in device pixels, those of the stage in its own units.

  __body: HTMLElement | null = null;
  __bodyInternal: HTMLElement | null = null;
  /** From the page to the inner element, which may be turned. */
  readonly __bodyInternalTransform = new Matrix();
  /** Where the outer element belongs when it does not fill the screen. */
  __parentElement: HTMLElement | null = null;
  __canvas: HTMLCanvasElement | null = null;
  __panel: QuickPanel | null = null;
  __stats: FrameStatistics | null = null;
  readonly __stage3Ds: object[] = [];
  readonly __stageWebViews: object[] = [];

  __stageWidth = Number.NaN;
  __stageHeight = Number.NaN;
  __scaleMode: string = StageScaleMode.SHOW_ALL;
  /** Empty for the centre. */
  __align = "";
  __quality: string = StageQuality.HIGH;
  __color = WHITE;
  __colorARGB = (OPAQUE | WHITE) >>> 0;
  /** Of the element that holds the stage, as the stage is held. */
  __pageWidth = Number.NaN;
  __pageHeight = Number.NaN;
  __viewportWidth = Number.NaN;
  __viewportHeight = Number.NaN;
  __viewportPixelAspectRatio = Number.NaN;
  /** What the canvas was last made for. */
  __lastViewportWidth = Number.NaN;
  __lastViewportHeight = Number.NaN;
  __lastViewportPixelAspectRatio = Number.NaN;
  __lastPixelAspectRatio = Number.NaN;
  /** The stage follows the size of the page at this interval; 0: it does not. */
  __autoSizeTime = 0;
  __autoSizeInterval = 0;
  __autoSizeApply = false;
  __forceUpdateBodyTransform = false;

  __fullscreen = false;
  __fullscreenInteractive = false;
  __allowFullscreen = false;
  /** Presses take the whole screen of phones. */
  __maximize = false;
  __savedBodyStyle = "";
  /** "landscape" or "portrait" when the program is to be seen in no other way. */
  __fixedOrientation: string | null = null;
  __lastOrientation: string | null = null;
  /** Degrees around the axis that leads into the picture. */
  __deviceSpin = 0;
  __lastOrientationDeviceSpin = 0;
  __deviceSpinInited = false;
  __windowHidden = false;
  /** Nothing runs while the page is hidden. */
  __stageHidden = false;

  // Input.

  __stageMouseDisable = false;
  __stageKeyboardDisable = false;
  __browserScroll: string = StageBrowserScroll.DISABLED;
  /** There was a touch: the page's mouse events, which follow touches, count no more. */
  __DOMTouchEvents = false;
  /** In pixels of the canvas, now and at the event before. */
  readonly __canvasMouse = new Point();
  readonly __canvasMousePrev = new Point();
  __canvasMouseIsEnter = false;
  __canvasMouseIsDown = false;
  __canvasMouseButton = 0;
  __lastMouseDownObject: InteractiveObject | null = null;
  __lastMouseOverObject: InteractiveObject | null = null;
  __mouseClickCount = 1;
  __mouseClickCountTime = 0;
  readonly __mouseClickCountPos = new Point();
  __lastMouseWheelTime = 0;
  /** Part of a step that the wheel has turned. */
  __mouseWheelRest = 0;
  /** The browser's numbers of the fingers that are down; the place is our number. */
  readonly __currentUniqueTouchIDs: (number | null)[] = [];
  readonly __lastTouchDownObjects: (InteractiveObject | null)[] = [];
  /** Null: the stage itself gets the keys. */
  __focus: InteractiveObject | null = null;

  static {
    register(Stage, "zovir.display::Stage");
  }

  /** Without arguments, a root that stands in no page and has no clock. */
  constructor(...args: StageArguments | []) {
    super();
    this.__internal._stage = this;
    if (args.length > 0) openStage(this, args as StageArguments);
  }

  static get sCurrent(): Stage | null {
    return currentStage.current;
  }
  static set sCurrent(stage: Stage | null) {
    currentStage.current = stage;
  }
  static get current(): Stage | null {
    return currentStage.current;
  }

  /** Movie frames so far. */
  static get sFrameNumber(): number {
    return frameClock.frame;
  }

  // The programming interface.

  get frameRate(): number {
    return this._frameRate;
  }
  set frameRate(value: number) {
    frames.setFrameRate(this, value);
  }

  /** Asks for one "render" event before the next drawing. */
  invalidate(): void {
    this.__invalidated = true;
  }

  get scaleMode(): string {
    return this.__scaleMode;
  }
  set scaleMode(value: string) {
    viewport.setScaleMode(this, value, Stage.sAutoScaleMode);
  }

  get align(): string {
    return this.__align;
  }
  set align(value: string) {
    viewport.setAlign(this, value);
  }

  get displayState(): string {
    return getDisplayState(this);
  }
  set displayState(value: string) {
    setDisplayState(this, value);
  }

  get stageWidth(): int {
    return viewport.unscaledSize(this, this.__stageWidth, this.__viewportWidth);
  }

  get stageHeight(): int {
    return viewport.unscaledSize(this, this.__stageHeight, this.__viewportHeight);
  }

  get quality(): string {
    return this.__quality;
  }
  set quality(value: string) {
    this.__quality = String(value);
    viewport.updateCacheOptions(this);
  }

  get color(): uint {
    return this.__color;
  }
  set color(value: uint) {
    this.__color = uint(value) & WHITE;
    this.__colorARGB = (OPAQUE | this.__color) >>> 0;
    this.__redrawn = 1;
  }

  get focus(): InteractiveObject | null {
    return this.__focus;
  }
  set focus(value: InteractiveObject | null) {
    this.__setFocus(strict(value, InteractiveObject), false);
  }

  override get mouseX(): number {
    return pointer.x;
  }

  override get mouseY(): number {
    return pointer.y;
  }

  /** The element that the page sees as the stage. */
  get body(): HTMLElement | null {
    return this.__body;
  }

  override toString(): string {
    return "[object Stage]";
  }

  // The clock.

  __requestAnimationFrame(): void {
    if (this._isStopped) return;
    this._animationFrame = requestAnimationFrame(this._onFrame);
  }
  private readonly _onFrame = (): void => this.__onAnimationFrame();

  /** For good: the page has to be loaded again. */
  __stop(): void {
    this._isStopped = true;
    cancelAnimationFrame(this._animationFrame);
    window.clearInterval(this.__autoSizeInterval);
  }

  __onAnimationFrame(): void {
    frames.onAnimationFrame(this);
  }
  __finishAnimationFrame(): void {
    this.__browserFrameNumber++;
  }
  __getCtx(): WebGLContext2D {
    this.__ctx ??= contextHook.current!.getCtx(this.mId);
    return this.__ctx;
  }

  __frameEnter(): void {
    frames.frameEnter(this);
  }
  __frameExit(): void {
    frames.frameExit(this);
  }
  __frameRender(): void {
    frames.frameRender(this);
  }
  __frameNetwork(): void {
    registries.serveNetwork();
  }
  /** `advance`: a new movie frame begins. */
  __enterInternal(advance: boolean): void {
    frames.enterInternal(this, advance);
  }
  /** Step 0 is the housekeeping between frames, which loaders run too. */
  __exitInternal(step: number): void {
    frames.exitInternal(this, step);
  }
  /** To every object that listens, on the stage or not; takes an event or its type. */
  __broadcastEvent(event: unknown): void {
    frames.broadcastEvent(event);
  }
  __validate(ctx: WebGLContext2D, batchStarted: boolean): number {
    return validate(this, ctx, batchStarted);
  }

  static __addTimelineObject(object: registries.TimelineObject): void {
    registries.timelineObjects.add(object);
  }
  static __removeTimelineObject(object: registries.TimelineObject): void {
    registries.timelineObjects.remove(object);
  }

  // The page.

  __getCanvas(): HTMLCanvasElement {
    this.__canvas ??= openCanvas(this);
    return this.__canvas;
  }
  /** The element that holds the canvas and all that is laid over it. */
  __getBodyInternal(): HTMLElement | null {
    return this.__bodyInternal;
  }
  /** Answers whether the canvas has a new size, and so is blank. */
  __updateDOM(): boolean {
    return viewport.updateDOM(this);
  }
  __updateStageTransform(): void {
    viewport.updateStageTransform(this);
  }
  __updateBodyTransform(): void {
    orientation.updateBodyTransform(this);
  }
  __resetAutoSize(): void {
    viewport.resetAutoSize(this);
  }
  __onWindowResize(): void {
    orientation.onWindowResize(this);
  }
  __onWindowOrientation(reading: DeviceOrientationEvent | null): void {
    orientation.onWindowOrientation(this, reading);
  }
  __onWindowVisibilityCheck(isHidden = document.hidden): void {
    onVisibilityCheck(this, isHidden);
  }
  /** The inner element is turned by a quarter, to hold a fixed orientation. */
  __isNeedFixedOrientationCalc(): boolean {
    return orientation.isTurned(this);
  }
  /** Pixels of the canvas per unit of the stage. */
  __getTransformScale(): number {
    return this.__internal.__createTransform()._matrix.a;
  }
  __hasStage3Ds(): boolean {
    return this.__stage3Ds.length > 0;
  }

  // Input.

  __onTouchOrMouseEvent(event: TouchEvent | globalThis.MouseEvent): void {
    onPointerEvent(this, event);
  }
  /** Answers the object that the event was for, if any was made of it. */
  __onMouseEvent(event: PointerSource): InteractiveObject | null {
    return onMouseEvent(this, event);
  }
  __onTouchEvent(event: TouchEvent): void {
    onTouchEvent(this, event);
  }
  /** Ends a press as if the button had been let go outside of the canvas. */
  __forceMouseUp(): void {
    forceMouseUp(this);
  }
  __onKeyEvent(event: KeyboardEvent): void {
    onKeyEvent(this, event);
  }
  __onNativeKeyboradEvent(event: TypedEvent): void {
    onTypedEvent(this, event);
  }
  __updateNativeKeyboardFocus(): void {
    updateKeyboard(this);
  }
  __setFocus(target: InteractiveObject | null, byMouse: boolean): void {
    setFocus(this, target, byMouse);
  }
}
