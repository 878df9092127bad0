/*
 * Decides, image by image, what a debug view leaves out of the picture. The views exclude one
 * another: the atlas goes before the draw view, and that before the batch view. Keys work on the
 * same shared flags that the next image is tested against, so a key press shows only once images
 * are asked about again.
 */
import { Keyboard } from "../events/input/Keyboard";
import { debugFlags } from "./debugFlags";
import type { WGLRender2D } from "./WGLRender2D";

const PAN = 10;

/** Asked before each batched image; true leaves it out. */
export function renderDebug(render: WGLRender2D): boolean {
  if (debugFlags.renderAtlas) {
    if (render.__drawImageCount++ === 0) showAtlas(render);
    return true;
  }
  // With a limit of 3, counts 0 to 2 are drawn and 3 is left out; the batch test below still draws
  // at 3.
  if (debugFlags.renderDraw) return render.__drawImageCount >= debugFlags.renderDrawCnt;
  return debugFlags.renderBatch && render.__drawBatchCount > debugFlags.renderBatchCnt;
}

function showAtlas(render: WGLRender2D): void {
  const { __ctx: ctx, __atlases: pages } = render;
  // An index without a page shows the first one.
  const page = pages[debugFlags.renderAtlasIndex] ?? pages[0];
  debugFlags.renderAtlasWH = render.__atlasWH;
  debugFlags.renderAtlases = pages.length;
  debugFlags.renderAtlasInProgress = true;
  ctx.saveAndReset().setRenderToBitmapData(null);
  if (ctx.__needBackBuffer) ctx.clear();
  // Fits the page's height to the view only while no scale is set, 0.5 for 1024 on 2048, so later
  // zooming is kept.
  debugFlags.renderAtlasScale ||= ctx.contextScope.height / render.__atlasWH;
  ctx.translate(debugFlags.renderAtlasX, debugFlags.renderAtlasY);
  ctx.scale(debugFlags.renderAtlasScale, debugFlags.renderAtlasScale);
  render.drawSingleImage(page._sysBitmapData, false, false, false, null, false, false);
  ctx.restore();
  debugFlags.renderAtlasInProgress = false;
}

const ATLAS_KEYS: Readonly<Record<number, () => void>> = {
  [Keyboard.LEFT]: () => pan(-PAN, 0),
  [Keyboard.RIGHT]: () => pan(PAN, 0),
  [Keyboard.UP]: () => pan(0, -PAN),
  [Keyboard.DOWN]: () => pan(0, PAN),
  [Keyboard.NUMPAD_ADD]: () => zoom(1.1),
  [Keyboard.NUMPAD_SUBTRACT]: () => zoom(0.9),
};
const DRAW_KEYS: Readonly<Record<number, () => void>> = {
  [Keyboard.LEFT]: () => debugFlags.renderDrawCnt--,
  [Keyboard.RIGHT]: () => debugFlags.renderDrawCnt++,
};
const BATCH_KEYS: Readonly<Record<number, () => void>> = {
  [Keyboard.LEFT]: () => debugFlags.renderBatchCnt--,
  [Keyboard.RIGHT]: () => debugFlags.renderBatchCnt++,
};

/** Moves within the view that is on; answers whether the key does so. */
export function useDebugKey(key: number): boolean {
  const action = keysOfView()[key];
  action?.();
  return action !== undefined;
}

function keysOfView(): Readonly<Record<number, () => void>> {
  if (debugFlags.renderAtlas) return ATLAS_KEYS;
  if (debugFlags.renderDraw) return DRAW_KEYS;
  return debugFlags.renderBatch ? BATCH_KEYS : {};
}

function pan(x: number, y: number): void {
  debugFlags.renderAtlasX += x;
  debugFlags.renderAtlasY += y;
}

/**
 * Steps do not cancel out: 1 goes to 1.1, then back to 0.99.
 */
function zoom(factor: number): void {
  debugFlags.renderAtlasScale *= factor;
}
