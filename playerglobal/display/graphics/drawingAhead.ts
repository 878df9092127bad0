import { logFailure } from "../../render/bitmap/bitmapDrawing";
import type { CacheDisplayObject } from "../../render/cache/CacheDisplayObject";
import { frameClock } from "../../render/frameClock";
import { currentStage } from "../currentStage";
import type { DisplayObject } from "../DisplayObject";
import type { DisplayObjectContainerInternal } from "../engine/DisplayObjectContainerInternal";
import type { DisplayObjectInternal } from "../engine/DisplayObjectInternal";
import { Rectangle } from "../geometry/Rectangle";

/** Milliseconds of a frame that are spent on a later scene. */
const SHARE = 4;
/** Seconds in which that scene has to come on the stage once the drawing ahead has ended. */
const GRACE = 5;

/** Frames that the screen shown now has to itself. */
const HEAD_START = 6;

interface Scene {
  /** Null once the picture was made. */
  paint: (() => DisplayObject) | null;
  readonly place: DisplayObject;
  readonly firstFrame: number;
  /** What is still to be drawn, the last one next. */
  readonly waiting: DisplayObjectInternal[];
  readonly made: CacheDisplayObject[];
  lastFrame: number;
}

let scene: Scene | null = null;
const bounds = new Rectangle();

/**
 * Rasters the drawings of a picture, a few in each frame, as large as they would be inside of the given
 * place. All who show the same drawings at that size find them ready. The picture itself is asked for
 * when what is on the screen now stands. A new call ends the former one.
 */
export function drawAhead(paint: () => DisplayObject, place: DisplayObject): void {
  scene = {
    paint,
    place,
    firstFrame: frameClock.frame + HEAD_START,
    waiting: [],
    made: [],
    lastFrame: Number.POSITIVE_INFINITY,
  };
}

function begin({ place, waiting }: Scene, picture: DisplayObject): void {
  picture.__setRenderParent(place);
  gather(picture.__internal, waiting);
  waiting.reverse();
}

/** To be called when the scene itself comes, or another one. */
export function endDrawingAhead(): void {
  if (scene === null) return;
  scene.paint = null;
  scene.waiting.length = 0;
  scene.lastFrame = frameClock.frame + GRACE * frameClock.frameRate;
}

function gather(internal: DisplayObjectInternal, list: DisplayObjectInternal[]): void {
  // Also masks: their rasters are others.
  if (internal.__disableDraw !== 0) return;
  if (internal._graphics !== null) list.push(internal);
  const { _children, _childrenLength = 0 } = internal as Partial<DisplayObjectContainerInternal>;
  for (let i = 0; i < _childrenLength; i++) gather(_children![i], list);
}

/** Once a frame. */
export function continueDrawingAhead(): void {
  const stage = currentStage.current;
  if (scene === null || stage === null) return;
  if (frameClock.frame > scene.lastFrame) {
    scene = null;
    return;
  }
  const { waiting, made, paint } = scene;
  if (paint !== null && frameClock.frame >= scene.firstFrame) {
    scene.paint = null;
    try {
      begin(scene, paint());
    } catch (error) {
      // The scene itself will come all the same, only later.
      logFailure(error);
    }
  }
  for (const cache of made) keep(cache);
  const { ctx } = stage._picture;
  const end = performance.now() + SHARE;
  while (waiting.length > 0 && performance.now() < end) {
    const cache = makeRaster(waiting.pop()!, ctx.contextScope);
    if (cache === null || cache._simplified) continue;
    made.push(cache);
    const raster = cache.getPartAt(0).getCache();
    if (raster !== null) ctx.__render2D.addImageToAtlas(raster, false);
  }
}

function keep(cache: CacheDisplayObject): void {
  // Its drawing may have changed.
  if (cache.getSize() === 0) return;
  cache.__use();
  const raster = cache.getPartAt(0).getCache();
  raster?._atlasEntry?.refresh(raster._uid);
}

function makeRaster(internal: DisplayObjectInternal, view: Rectangle): CacheDisplayObject | null {
  const graphics = internal._graphics!;
  const world = internal.__getWorldTransform();
  graphics.__getBounds(bounds.__identity(), world);
  if (!bounds.__intersects(view)) return null;
  return graphics.__getCache(internal, world, 0);
}
