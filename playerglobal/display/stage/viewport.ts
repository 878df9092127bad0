import { Event } from "../../events/Event";
import { Error } from "../../kernel/errors/Error";
import { ArgumentError } from "../../kernel/errors/topLevel";
import { CacheDisplayObject } from "../../render/cache/CacheDisplayObject";
import { Capabilities } from "../../services/Capabilities";
import { StageAlign, StageScaleMode } from "../constants";
import { extras } from "../extras";
import { Dirty } from "../geometry/changes";
import type { Stage } from "../Stage";
import { checkFullscreen } from "./fullScreen";

const SCALE_MODES: ReadonlySet<string> = new Set(Object.values(StageScaleMode));
const ALIGNMENTS: ReadonlySet<string> = new Set(Object.values(StageAlign));

const LONGEST_PERIOD = 1000;
const SHORTEST_PERIOD = 1000 / 60;

/** With `inPagePixels`, a stage that does not scale is laid out in pixels of the page. */
export function setScaleMode(stage: Stage, value: string, inPagePixels: boolean): void {
  const wanted = String(value);
  const mode =
    inPagePixels && wanted === StageScaleMode.NO_SCALE ? StageScaleMode.AUTO_SCALE : wanted;
  if (mode === stage.__scaleMode) return;
  if (!SCALE_MODES.has(mode)) Error.throwError(ArgumentError, 2008, "scaleMode");
  stage.__scaleMode = mode;
  stage.__updateStageTransform();
}

/** Any other text centres the stage. */
export function setAlign(stage: Stage, value: string): void {
  const align = String(value);
  if (align === stage.__align) return;
  stage.__align = ALIGNMENTS.has(align) ? align : "";
  stage.__updateStageTransform();
}

/** The stage takes the size of the page as it is, in place of showing its own size in it. */
function fillsPage(stage: Stage): boolean {
  const mode = stage.__scaleMode;
  return mode === StageScaleMode.NO_SCALE || mode === StageScaleMode.AUTO_SCALE;
}

export function unscaledSize(stage: Stage, own: number, viewport: number): number {
  return fillsPage(stage) ? Math.round(viewport / stage.__getTransformScale()) : own;
}

/**
 * Looks at the page once per browser frame and takes its size over when the time for that has come.
 * Answers whether the canvas has a new size.
 */
export function updateDOM(stage: Stage): boolean {
  if (stage.__body === null) return false;
  const ratio = Capabilities.__getPixelAspectRatio();
  if (ratio !== stage.__lastPixelAspectRatio) {
    stage.__lastPixelAspectRatio = ratio;
    stage.__onWindowResize();
  }
  if (stage.__autoSizeTime !== 0) followPage(stage, ratio);
  const resized = applyViewport(stage);
  if (!resized && stage.__forceUpdateBodyTransform) stage.__updateBodyTransform();
  if (Capabilities.CONSTS.iOS && window.scrollY !== 0) window.scrollTo(0, 0);
  extras.keyboard?.__updateTransform();
  return resized;
}

function followPage(stage: Stage, ratio: number): void {
  const parent = stage.__body!.parentElement;
  if (parent === null) return;
  const width = visibleLength(parent.clientWidth, window.innerWidth) * ratio;
  const height = visibleLength(parent.clientHeight, window.innerHeight) * ratio;
  const turned = stage.__isNeedFixedOrientationCalc();
  const pageWidth = turned ? height : width;
  const pageHeight = turned ? width : height;
  if (pageWidth !== stage.__pageWidth || pageHeight !== stage.__pageHeight) {
    stage.__pageWidth = pageWidth;
    stage.__pageHeight = pageHeight;
    stage.__forceUpdateBodyTransform = true;
  }
  if (!stage.__autoSizeApply) return;
  stage.__autoSizeApply = false;
  adoptPageSize(stage, ratio);
  checkFullscreen(stage);
}

/** The bars of iOS lie over the page, whose elements know nothing of them. */
function visibleLength(length: number, windowLength: number): number {
  return Capabilities.CONSTS.iOS && windowLength > 0 ? Math.min(length, windowLength) : length;
}

function adoptPageSize(stage: Stage, ratio: number): void {
  // A canvas has whole pixels; all that is computed from the viewport starts from the same numbers.
  const width = Math.round(stage.__pageWidth);
  const height = Math.round(stage.__pageHeight);
  // An element that is not shown has no size to follow.
  if (width === 0 || height === 0) return;
  stage.__viewportWidth = width;
  stage.__viewportHeight = height;
  stage.__viewportPixelAspectRatio = ratio;
  updateCacheOptions(stage);
}

function applyViewport(stage: Stage): boolean {
  const { __viewportWidth, __viewportHeight, __viewportPixelAspectRatio } = stage;
  if (
    __viewportWidth === stage.__lastViewportWidth &&
    __viewportHeight === stage.__lastViewportHeight &&
    __viewportPixelAspectRatio === stage.__lastViewportPixelAspectRatio
  ) {
    return false;
  }
  stage.__lastViewportWidth = __viewportWidth;
  stage.__lastViewportHeight = __viewportHeight;
  stage.__lastViewportPixelAspectRatio = __viewportPixelAspectRatio;
  updateCanvas(stage, __viewportWidth, __viewportHeight);
  if (fillsPage(stage)) stage.__dispatch(new Event(Event.RESIZE));
  return true;
}

/** Gives the canvas its pixels and, on the page, the size at which they are those of the display. */
function updateCanvas(stage: Stage, width: number, height: number): void {
  const canvas = stage.__getCanvas();
  canvas.width = width;
  canvas.height = height;
  canvas.style.width = `${width / stage.__viewportPixelAspectRatio}px`;
  canvas.style.height = `${height / stage.__viewportPixelAspectRatio}px`;
  stage.__getCtx().configureBackBuffer(width, height);
  stage.__updateStageTransform();
}

/** The size and the quality decide how finely shapes are rastered. */
export function updateCacheOptions(stage: Stage): void {
  CacheDisplayObject.setup(stage.__viewportWidth, stage.__viewportHeight, stage.__quality);
}

/** A burst of resizes is taken over once, a period after the last one. */
export function resetAutoSize(stage: Stage): void {
  window.clearInterval(stage.__autoSizeInterval);
  stage.__autoSizeApply = false;
  if (stage.__autoSizeTime <= 0) return;
  const period = Math.max(Math.min(stage.__autoSizeTime, LONGEST_PERIOD), SHORTEST_PERIOD);
  stage.__autoSizeInterval = window.setInterval(() => {
    stage.__autoSizeApply = true;
  }, period);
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

/** Computes the matrix that leads from the stage to the pixels of the canvas. */
export function updateStageTransform(stage: Stage): void {
  const { __stageWidth, __stageHeight, __viewportWidth, __viewportHeight, __align } = stage;
  const [scaleX, scaleY] = SCALINGS[stage.__scaleMode](
    __viewportWidth / __stageWidth,
    __viewportHeight / __stageHeight,
    stage.__viewportPixelAspectRatio,
  );
  const left = shareBefore(__align, "L", "R") * (__viewportWidth - __stageWidth * scaleX);
  const top = shareBefore(__align, "T", "B") * (__viewportHeight - __stageHeight * scaleY);
  const root = stage.__internal;
  root.__createTransform()._matrix.__setTo(scaleX, 0, 0, scaleY, left, top);
  root.__applyTransform(0);
  root.__setDirty(Dirty.LOOK | Dirty.TRANSFORM | Dirty.CONTENT);
}

/** How much of the free space lies before the stage. */
function shareBefore(align: string, start: string, end: string): number {
  if (align.includes(start)) return 0;
  return align.includes(end) ? 1 : 0.5;
}
