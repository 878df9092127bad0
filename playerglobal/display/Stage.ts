import type { CanvasLayer } from "../gpu/resources";
import { type int, uint } from "../kernel/numbers";
import { register } from "../kernel/register";
import { strict } from "../kernel/typeTests";
import { Vector$any } from "../language/vector/Vector";
import { frameClock } from "../render/frameClock";
import type { StageArguments } from "../startup/parts";
import { StageBrowserScroll, StageScaleMode } from "./constants";
import { currentStage } from "./currentStage";
import { DisplayObjectContainer } from "./DisplayObjectContainer";
import { extras, type FrameStatistics, type QuickPanel } from "./extras";
import { InteractiveObject } from "./InteractiveObject";
import { pointer } from "./pointer";
import { Clock } from "./stage/Clock";
import { Focus } from "./stage/Focus";
import { FullScreen } from "./stage/FullScreen";
import { Keys } from "./stage/Keys";
import { Movie } from "./stage/Movie";
import { Orientation } from "./stage/Orientation";
import type { Page } from "./stage/Page";
import { Picture } from "./stage/Picture";
import { Pointer } from "./stage/Pointer";
import { openStage } from "./stage/setup";
import { Touches } from "./stage/Touches";
import { Viewport } from "./stage/Viewport";
import { setResting } from "./stage/visibility";

/**
 * Root of the display list. Its parts run the movie frame by frame, fit it into the page and hand
 * the player's input to it; `stage/setup.ts` puts them into the page.
 *
 * No timeline builds a stage, so its fields have plain initialisers.
 */
export class Stage extends DisplayObjectContainer {
  /** While it is true, a stage that does not scale is laid out in pixels of the page. */
  static sAutoScaleMode = true;

  /** Tells the canvas and the drawing context of this stage from those of others. */
  mId = 0;

  // The way of a frame.
  readonly _clock = new Clock(this);
  readonly _movie = new Movie(this);
  readonly _picture = new Picture(this);

  /** Null for a stage that stands in no page. */
  _page: Page | null = null;
  readonly _viewport = new Viewport(this);
  readonly _orientation = new Orientation(this);
  readonly _fullScreen = new FullScreen(this);

  readonly _touches = new Touches(this);
  readonly _pointer = new Pointer(this);
  readonly _keys = new Keys(this);
  readonly _focus = new Focus(this);

  // What other rooms lay over the stage, or under it.
  __panel: QuickPanel | null = null;
  __stats: FrameStatistics | null = null;
  /** The layers for 3D and for web views. */
  readonly __stage3Ds: CanvasLayer[] = [];
  readonly __stageWebViews: CanvasLayer[] = [];
  __browserScroll: string = StageBrowserScroll.DISABLED;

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

  get frameRate(): number {
    return this._clock.frameRate;
  }
  set frameRate(value: number) {
    this._clock.frameRate = value;
  }

  /** Asks for one "render" event before the next drawing. */
  invalidate(): void {
    this._movie.isInvalidated = true;
  }

  get scaleMode(): string {
    return this._viewport.scaleMode;
  }
  set scaleMode(value: string) {
    const mode = String(value);
    const { AUTO_SCALE, NO_SCALE } = StageScaleMode;
    this._viewport.scaleMode = Stage.sAutoScaleMode && mode === NO_SCALE ? AUTO_SCALE : mode;
  }

  get align(): string {
    return this._viewport.align;
  }
  set align(value: string) {
    this._viewport.align = String(value);
  }

  get displayState(): string {
    return this._fullScreen.displayState;
  }
  set displayState(value: string) {
    this._fullScreen.displayState = String(value);
  }

  get stageWidth(): int {
    return this._viewport.stageWidth;
  }

  get stageHeight(): int {
    return this._viewport.stageHeight;
  }

  get quality(): string {
    return this._viewport.quality;
  }
  set quality(value: string) {
    this._viewport.quality = String(value);
  }

  get color(): uint {
    return this._picture.color;
  }
  set color(value: uint) {
    this._picture.color = uint(value);
  }

  /** What has left the stage has it again when it comes back. */
  get focus(): InteractiveObject | null {
    const { target } = this._focus;
    return target?.stage ? target : null;
  }
  set focus(value: InteractiveObject | null) {
    this._focus.set(strict(value, InteractiveObject), false);
  }

  override get mouseX(): number {
    return pointer.x;
  }

  override get mouseY(): number {
    return pointer.y;
  }

  get stage3Ds(): Vector$any<object> {
    return Vector$any.create(...(extras.stage3Ds?.(this) ?? [])) as Vector$any<object>;
  }

  /** The element that the page sees as the stage. */
  get body(): HTMLElement | null {
    return this._page?.outer ?? null;
  }

  /** The element that holds the canvas and all that is laid over it. */
  __getBodyInternal(): HTMLElement | null {
    return this._page?.inner ?? null;
  }

  /** The movie stands still, its sounds too, and goes on from there. */
  __rest(isResting: boolean): void {
    setResting(this, isResting);
  }

  /** For good: the page has to be loaded again. */
  __stop(): void {
    this._clock.stop();
    this._page?.close();
  }

  override toString(): string {
    return "[object Stage]";
  }
}
