import { Event } from "../../events/Event";
import { Error } from "../../kernel/errors/Error";
import { ArgumentError } from "../../kernel/errors/topLevel";
import { CacheDisplayObject } from "../../render/cache/CacheDisplayObject";
import { Capabilities } from "../../services/Capabilities";
import { StageAlign, StageQuality, StageScaleMode } from "../constants";
import { extras } from "../extras";
import { Dirty } from "../geometry/changes";
import type { Stage } from "../Stage";
import type { Page } from "./Page";

const SCALE_MODES: ReadonlySet<string> = new Set(Object.values(StageScaleMode));
const ALIGNMENTS: ReadonlySet<string> = new Set(Object.values(StageAlign));

const LONGEST_PERIOD = 1000;
const SHORTEST_PERIOD = 1000 / 60;

/** Fits the movie into the page. Lengths are in pixels of the display unless they say otherwise. */
export class Viewport {
  width = Number.NaN;
  height = Number.NaN;
  /** Pixels of the display for one of the page. */
  pixelRatio = Number.NaN;
  /** The movie's own size, in its units. */
  movieWidth = Number.NaN;
  movieHeight = Number.NaN;
  /** Of the element that holds the stage, as the stage is held. */
  pageWidth = Number.NaN;
  pageHeight = Number.NaN;

  private _scaleMode: string = StageScaleMode.SHOW_ALL;
  /** Empty for the centre. */
  private _align = "";
  private _quality: string = StageQuality.HIGH;
  /** The stage takes over the size of the page at this interval, in milliseconds; 0: it does not. */
  private _period = 0;
  private _adoptsAt = 0;
  private _lastRatio = Number.NaN;

  constructor(private readonly _stage: Stage) {}

  /** The program finds the stage at its size from the start. */
  open(width: number, height: number, period: number): void {
    this.movieWidth = width;
    this.movieHeight = height;
    this._period = period && Math.min(Math.max(period, SHORTEST_PERIOD), LONGEST_PERIOD);
    this.follow();
    if (!Number.isNaN(this.width)) return;
    const ratio = this._lastRatio;
    this.pageWidth = width * ratio;
    this.pageHeight = height * ratio;
    this._adopt(ratio);
  }

  /**
   * Looks at the page, once per browser frame, and takes over its size when that has come to rest.
   * Answers whether the canvas has a new size, and so is blank.
   */
  follow(): boolean {
    const { _page: page, _orientation: orientation } = this._stage;
    if (page === null) return false;
    const ratio = Capabilities.__getPixelAspectRatio();
    if (ratio !== this._lastRatio) {
      this._lastRatio = ratio;
      orientation.update();
    }
    const isResized = this._period !== 0 && this._followPage(page, ratio);
    if (orientation.isOutdated) orientation.apply(page);
    if (Capabilities.CONSTS.iOS && window.scrollY !== 0) window.scrollTo(0, 0);
    extras.keyboard?.__updateTransform();
    return isResized;
  }

  /** A burst of resizes is taken over once, a period after the last one. */
  wait(): void {
    this._adoptsAt = performance.now() + this._period;
  }

  private _followPage(page: Page, ratio: number): boolean {
    const { _orientation: orientation, _fullScreen: fullScreen } = this._stage;
    const isDue = performance.now() >= this._adoptsAt;
    if (isDue) fullScreen.check();
    const parent = page.outer.parentElement;
    if (parent === null) return false;
    const width = visibleLength(parent.clientWidth, window.innerWidth) * ratio;
    const height = visibleLength(parent.clientHeight, window.innerHeight) * ratio;
    // An element that is not shown has no size to follow.
    if (width === 0 || height === 0) return false;
    const pageWidth = orientation.isTurned ? height : width;
    const pageHeight = orientation.isTurned ? width : height;
    if (pageWidth !== this.pageWidth || pageHeight !== this.pageHeight) {
      this.pageWidth = pageWidth;
      this.pageHeight = pageHeight;
      orientation.isOutdated = true;
      // The last picture fills the page until there is one of the new size.
      showCanvas(page, pageWidth / ratio, pageHeight / ratio);
    }
    if (!isDue) return false;
    this.wait();
    return this._adopt(ratio);
  }

  private _adopt(ratio: number): boolean {
    // A canvas has whole pixels; all that is computed from the viewport starts from the same numbers.
    const width = Math.round(this.pageWidth);
    const height = Math.round(this.pageHeight);
    if (width === this.width && height === this.height && ratio === this.pixelRatio) return false;
    this.width = width;
    this.height = height;
    this.pixelRatio = ratio;
    this._updateCaches();
    const page = this._stage._page!;
    page.canvas.width = width;
    page.canvas.height = height;
    showCanvas(page, width / ratio, height / ratio);
    this._stage._picture.ctx.configureBackBuffer(width, height);
    this._updateMatrix();
    if (this._fillsPage()) this._stage.__dispatch(new Event(Event.RESIZE));
    return true;
  }

  /** The size and the quality decide how finely shapes are rastered. */
  private _updateCaches(): void {
    CacheDisplayObject.setup(this.width, this.height, this._quality);
  }

  /** Computes the matrix that leads from the stage to the pixels of the canvas. */
  private _updateMatrix(): void {
    const { width, height, movieWidth, movieHeight, _align: align } = this;
    const [scaleX, scaleY] = SCALINGS[this._scaleMode](
      width / movieWidth,
      height / movieHeight,
      this.pixelRatio,
    );
    const left = shareBefore(align, "L", "R") * (width - movieWidth * scaleX);
    const top = shareBefore(align, "T", "B") * (height - movieHeight * scaleY);
    const root = this._stage.__internal;
    root.__matrix.__setTo(scaleX, 0, 0, scaleY, left, top);
    root.__applyTransform(0);
    root.__setDirty(Dirty.LOOK | Dirty.TRANSFORM | Dirty.CONTENT);
    const { __stage3Ds, __stageWebViews } = this._stage;
    for (const layer of [...__stage3Ds, ...__stageWebViews]) layer.__updateTransform();
  }

  // What the program sees and sets.

  get scaleMode(): string {
    return this._scaleMode;
  }
  set scaleMode(mode: string) {
    if (mode === this._scaleMode) return;
    if (!SCALE_MODES.has(mode)) Error.throwError(ArgumentError, 2008, "scaleMode");
    this._scaleMode = mode;
    this._updateMatrix();
  }

  get align(): string {
    return this._align;
  }
  /** Any text but the alignments centres the stage. */
  set align(align: string) {
    if (align === this._align) return;
    this._align = ALIGNMENTS.has(align) ? align : "";
    this._updateMatrix();
  }

  get quality(): string {
    return this._quality;
  }
  set quality(quality: string) {
    this._quality = quality;
    this._updateCaches();
  }

  /** In units of the stage, as the two sizes below. */
  get scale(): number {
    return this._stage.__internal.__matrix.a;
  }
  get stageWidth(): number {
    return this._fillsPage() ? Math.round(this.width / this.scale) : this.movieWidth;
  }
  get stageHeight(): number {
    return this._fillsPage() ? Math.round(this.height / this.scale) : this.movieHeight;
  }

  /** The stage takes the size of the page as it is, in place of showing its own size in it. */
  private _fillsPage(): boolean {
    const mode = this._scaleMode;
    return mode === StageScaleMode.NO_SCALE || mode === StageScaleMode.AUTO_SCALE;
  }
}

/** Takes pixels of the page. */
function showCanvas({ canvas }: Page, width: number, height: number): void {
  canvas.style.width = `${width}px`;
  canvas.style.height = `${height}px`;
}

/** The bars of iOS lie over the page, whose elements know nothing of them. */
function visibleLength(length: number, windowLength: number): number {
  return Capabilities.CONSTS.iOS && windowLength > 0 ? Math.min(length, windowLength) : length;
}

/** Scales across and down, from what the viewport has room for on either side. */
type Scaling = (across: number, down: number, ratio: number) => readonly [number, number];
const SCALINGS: Readonly<Record<string, Scaling>> = {
  [StageScaleMode.EXACT_FIT]: (across, down) => [across, down],
  [StageScaleMode.NO_BORDER]: (across, down) => [Math.max(across, down), Math.max(across, down)],
  [StageScaleMode.SHOW_ALL]: (across, down) => [Math.min(across, down), Math.min(across, down)],
  [StageScaleMode.NO_SCALE]: () => [1, 1],
  [StageScaleMode.AUTO_SCALE]: (_across, _down, ratio) => [ratio, ratio],
};

/** How much of the free space lies before the stage. */
function shareBefore(align: string, start: string, end: string): number {
  if (align.includes(start)) return 0;
  return align.includes(end) ? 1 : 0.5;
}
