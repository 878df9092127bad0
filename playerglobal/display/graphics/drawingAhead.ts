import { WTextureBase } from "../../gpu/textures/WTextureBase";
import { logFailure } from "../../render/bitmap/bitmapDrawing";
import type { CacheDisplayObject } from "../../render/cache/CacheDisplayObject";
import { frameClock } from "../../render/frameClock";
import type { WebGLContext2D } from "../../render/WebGLContext2D";
import { currentStage } from "../currentStage";
import type { DisplayObject } from "../DisplayObject";
import type { DisplayObjectContainerInternal } from "../engine/DisplayObjectContainerInternal";
import type { DisplayObjectInternal } from "../engine/DisplayObjectInternal";
import { Rectangle } from "../geometry/Rectangle";

/** Milliseconds of a frame that are spent on later scenes. */
const SHARE = 4;
/** About so many pixels are rastered in a millisecond. */
const PIXELS = 2 ** 17;
/** Seconds in which a scene has to come on the stage once the drawing ahead has ended. */
const GRACE = 1;
/** Frames that the screen shown now has to itself. */
const HEAD_START = 6;
/** Bytes of textures. With more of them scenes that can wait do so: phones end pages that take much. */
const AMPLE = 27 * 2 ** 20;

interface Scene {
  /** For memory. */
  readonly waits: boolean;
  /** Each is made when the ones before it are drawn. */
  readonly parts: Iterator<DisplayObject>;
  readonly place: DisplayObject;
}

/** The first one next. */
const scenes: Scene[] = [];
/** What is still to be drawn of the part that was made last, the last one next. */
const waiting: DisplayObjectInternal[] = [];
/** Until which frame they are kept. */
const made = new Map<CacheDisplayObject, number>();
let firstFrame = 0;
const bounds = new Rectangle();

/**
 * Rasters the drawings of a scene, a few in each frame, as large as they would be inside of the given
 * place. All who show the same drawings at that size find them ready. The scene is painted part by part,
 * once what is on the screen now stands, and after the scenes that were asked for before.
 */
export function drawAhead(
  parts: Iterable<DisplayObject>,
  place: DisplayObject,
  waits = false,
): void {
  if (scenes.length === 0) firstFrame = frameClock.frame + HEAD_START;
  scenes.push({ waits, parts: parts[Symbol.iterator](), place });
}

/** To be called when one of the scenes comes, or another one. */
export function endDrawingAhead(): void {
  scenes.length = 0;
  waiting.length = 0;
  const lastFrame = frameClock.frame + GRACE * frameClock.frameRate;
  for (const [cache, until] of made) made.set(cache, Math.min(until, lastFrame));
}

/** Once a frame. */
export function continueDrawingAhead(): void {
  for (const [cache, until] of made) {
    if (frameClock.frame > until) made.delete(cache);
    else keep(cache);
  }
  const stage = currentStage.current;
  if (stage === null || frameClock.frame < firstFrame) return;
  const { ctx } = stage._picture;
  const start = performance.now();
  if (scenes.length > 0) finishProgram(ctx);
  for (let spent = 0; scenes.length > 0 && spent < SHARE; spent = performance.now() - start) {
    if (scenes[0].waits && WTextureBase.__vramUsed > AMPLE) return;
    const internal = waiting[waiting.length - 1];
    if (internal === undefined) {
      ctx.__render2D.compileFades();
      makePart(scenes[0]);
    }
    // What is large comes first in a frame, or it would take far more than the share.
    else if (spent > 0 && spent + timeFor(internal) > SHARE) return;
    else drawFor(ctx, waiting.pop()!);
  }
}

function finishProgram(ctx: WebGLContext2D): void {
  try {
    ctx.context().finishProgram();
  } catch (error) {
    logFailure(error);
  }
}

function timeFor(internal: DisplayObjectInternal): number {
  if (internal._graphics!.__hasCache()) return 0;
  const { width, height } = boundsOf(internal);
  return (width * height) / PIXELS;
}

/** On the screen. */
function boundsOf(internal: DisplayObjectInternal): Rectangle {
  internal._graphics!.__getBounds(bounds.__identity(), internal.__getWorldTransform());
  return bounds;
}

function makePart({ parts, place }: Scene): void {
  try {
    const { done, value } = parts.next();
    if (done) scenes.shift();
    else {
      value.__setRenderParent(place);
      gather(value.__internal, waiting);
      waiting.reverse();
    }
  } catch (error) {
    // The scene itself will come all the same, only later.
    logFailure(error);
    scenes.shift();
  }
}

function drawFor(ctx: WebGLContext2D, internal: DisplayObjectInternal): void {
  const cache = makeRaster(internal, ctx.contextScope);
  if (cache === null || cache._simplified) return;
  made.set(cache, Number.POSITIVE_INFINITY);
  const raster = cache.getPartAt(0).getCache();
  if (raster !== null) ctx.__render2D.addImageToAtlas(raster, false);
}

function gather(internal: DisplayObjectInternal, list: DisplayObjectInternal[]): void {
  // Also masks: their rasters are others.
  if (internal.__disableDraw !== 0) return;
  if (internal._graphics !== null) list.push(internal);
  const { _children, _childrenLength = 0 } = internal as Partial<DisplayObjectContainerInternal>;
  for (let i = 0; i < _childrenLength; i++) gather(_children![i], list);
}

function keep(cache: CacheDisplayObject): void {
  // Its drawing may have changed.
  if (cache.getSize() === 0) return;
  cache.__use();
  const raster = cache.getPartAt(0).getCache();
  raster?._atlasEntry?.refresh(raster._uid);
}

function makeRaster(internal: DisplayObjectInternal, view: Rectangle): CacheDisplayObject | null {
  if (!boundsOf(internal).__intersects(view)) return null;
  return internal._graphics!.__getCache(internal, internal.__getWorldTransform(), 0);
}
