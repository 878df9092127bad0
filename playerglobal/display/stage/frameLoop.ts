import { Event } from "../../events/Event";
import { scheduler } from "../../kernel/async";
import { SystemBitmapData } from "../../render/bitmap/SystemBitmapData";
import { debugFlags } from "../../render/debugFlags";
import { frameClock } from "../../render/frameClock";
import { broadcast } from "../broadcast";
import { sweepCaches } from "../engine/cachedObjects";
import { setPublicScope } from "../engine/dirty";
import type { Stage } from "../Stage";
import { enterTimelines, exitTimelines, releaseIdleImages, tidyTimelines } from "./registries";

const DEFAULT_FRAME_RATE = 24;
/** Browsers are taken to draw so often; movies cannot run faster. */
const BROWSER_FRAME_RATE = 60;
const BROWSER_FRAME_TIME = 1000 / BROWSER_FRAME_RATE;
/** Up to this rate the scripts of one callback may take a frame's time, above it a little more. */
const UNHURRIED_FRAME_RATE = 20;

/** So many frames make the average browser frame time. */
const AVERAGED_FRAMES = 60;
/** A movie frame that is due within this share of a browser frame runs now, not one frame late. */
const EARLY_SHARE = 1 / 4;

export function setFrameRate(stage: Stage, value: number): void {
  let rate = Number(value);
  if (Number.isNaN(rate) || rate === Number.POSITIVE_INFINITY) rate = DEFAULT_FRAME_RATE;
  rate = Math.min(Math.max(rate, 1), BROWSER_FRAME_RATE);
  if (rate === stage._frameRate) return;
  stage._frameRate = Math.trunc(rate);
  stage._frameRateTime = 1000 / stage._frameRate;
  stage._frameBrowserTime = BROWSER_FRAME_TIME;
  const share = Math.max(stage._frameRate, UNHURRIED_FRAME_RATE) / UNHURRIED_FRAME_RATE;
  stage._frameRateMaxBroadcastFrameTime = Math.trunc(stage._frameRateTime * share);
  stage._frameTimestamp = performance.now();
  stage.__stats?.setFrameRate(stage._frameRate);
}

/** One frame of the browser. The next one is asked for first, so that an error ends only this one. */
export function onAnimationFrame(stage: Stage): void {
  stage.__requestAnimationFrame();
  try {
    if (!stage.__stageHidden) runBrowserFrame(stage);
  } finally {
    stage.__finishAnimationFrame();
  }
}

function runBrowserFrame(stage: Stage): void {
  const now = performance.now();
  const elapsed = now - stage._frameTimestamp;
  stage._frameTimestamp = now;
  const average = stage._frameBrowserTime + (elapsed - stage._frameBrowserTime) / AVERAGED_FRAMES;
  stage._frameBrowserTime = Math.min(average, BROWSER_FRAME_TIME);
  const resized = stage.__updateDOM();
  const frames = Number(isFrameDue(stage, elapsed)) + takeOwedFrames(stage);
  // A resized canvas is blank until it is drawn.
  if (frames > 0 || resized) runMovie(stage, frames);
}

/**
 * Counts the time down to the next movie frame. What was late or early is made up for, so the movie
 * keeps its rate on every display; what a slow frame leaves behind is at most one movie frame.
 */
function isFrameDue(stage: Stage, elapsed: number): boolean {
  const frameTime = stage._frameRateTime;
  const wait = Math.max(stage._frameBrowserTimeThrottling - elapsed, -frameTime);
  const isDue =
    wait < stage._frameBrowserTime * EARLY_SHARE || Math.round(elapsed) >= Math.round(frameTime);
  stage._frameBrowserTimeThrottling = isDue ? wait + frameTime : wait;
  return isDue;
}

/** Movie frames that slow callbacks have left out, when the stage makes up for them. */
function takeOwedFrames(stage: Stage): number {
  if (!stage.__skipping) return 0;
  let frames = 0;
  while (stage._frameRateTimeOverhead >= stage._frameRateTime) {
    frames++;
    stage._frameRateTimeOverhead = Math.trunc(stage._frameRateTimeOverhead - stage._frameRateTime);
  }
  return frames;
}

function runMovie(stage: Stage, frames: number): void {
  const start = performance.now();
  stage.__exitInternal(0);
  const ctx = stage.__getCtx();
  ctx.batchStart();
  // Drawing is to follow: until then no event needs to draw on its own.
  stage.__frameValidated = stage.__browserFrameNumber;
  // The debug view of the renderer looks at a movie that stands still.
  const ran = debugFlags.renderDebug ? 0 : runMovieFrames(stage, frames, start);
  const afterPhases = performance.now();
  clearUnused();
  const afterPredraw = stage.__validate(ctx, true);
  const end = performance.now();
  const phases = afterPhases - start;
  const prepare = afterPredraw - afterPhases;
  const render = end - afterPredraw;
  stage.__stats?.frame(ran, phases, prepare, render);
  if (stage.__skipping) oweFrames(stage, phases, prepare + render);
}

/** Answers how many frames ran before the time was up. */
function runMovieFrames(stage: Stage, frames: number, start: number): number {
  for (let ran = 0; ran < frames; ) {
    stage.__frameEnter();
    stage.__frameExit();
    if (stage.__invalidated) stage.__frameRender();
    stage.__frameNetwork();
    ran++;
    if (performance.now() - start > stage._frameRateMaxBroadcastFrameTime) return ran;
  }
  return frames;
}

function clearUnused(): void {
  sweepCaches();
  releaseIdleImages();
  SystemBitmapData.__clearUnused();
}

/** When scripts take longer than drawing, running more of them would only make it worse. */
function oweFrames(stage: Stage, phases: number, draw: number): void {
  let total = phases + draw;
  if (phases > draw) total *= draw / phases;
  if (total <= stage._frameRateTime) return;
  const late = Math.min(total - stage._frameRateTime, stage._frameRateMaxBroadcastFrameTime);
  stage._frameRateTimeOverhead = Math.trunc(stage._frameRateTimeOverhead + late);
}

// The steps of a movie frame.

const sharedEvent = new Event("");

export function broadcastEvent(event: unknown): void {
  if (event instanceof Event) broadcast(event);
  else if (typeof event === "string") broadcast(sharedEvent.__setType(event));
}

/** Deferred calls come first, since events and timers of the last frame's work wait among them. */
export function frameEnter(stage: Stage): void {
  scheduler.resolve();
  stage.__enterInternal(true);
  stage.__broadcastEvent(Event.ENTER_FRAME);
  stage.__broadcastEvent(Event.FRAME_CONSTRUCTED);
}

export function frameExit(stage: Stage): void {
  stage.__exitInternal(1);
  stage.__broadcastEvent(Event.EXIT_FRAME);
}

/** Listeners may ask for the next one. */
export function frameRender(stage: Stage): void {
  stage.__invalidated = false;
  stage.__broadcastEvent(Event.RENDER);
}

export function enterInternal(stage: Stage, advance: boolean): void {
  enterTimelines(advance);
  if (!advance) return;
  frameClock.frame++;
  frameClock.frameRate = stage._frameRate;
  const ctx = stage.__getCtx();
  ctx.frameNumber(frameClock.frame);
  ctx.frameRate(stage._frameRate);
}

/** Step 0 is the housekeeping before the first frame of a callback. */
export function exitInternal(stage: Stage, step: number): void {
  if (step !== 0) {
    exitTimelines(step);
    return;
  }
  setPublicScope(1);
  stage.__updateNativeKeyboardFocus();
  tidyTimelines();
}
