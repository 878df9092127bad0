import { registerFunctions } from "../kernel/register";
import { debugFlags } from "../render/debugFlags";

/** Each of these is an item of the debug menu: it turns a switch over and answers its new state. */
export function cacheDisplayObject(): boolean {
  debugFlags.cacheDebug = !debugFlags.cacheDebug;
  return debugFlags.cacheDebug;
}

export function cacheGraphics(): boolean {
  debugFlags.graphicsDebug = !debugFlags.graphicsDebug;
  return debugFlags.graphicsDebug;
}

export function noCacheGraphics(): boolean {
  debugFlags.simpleGraphicsDebug = !debugFlags.simpleGraphicsDebug;
  return debugFlags.simpleGraphicsDebug;
}

export function renderDebug(): boolean {
  debugFlags.renderDebug = !debugFlags.renderDebug;
  return debugFlags.renderDebug;
}

/** The views freeze the movie; switching one off lets it run again. */
function toggleView(view: "renderAtlas" | "renderDraw" | "renderBatch"): boolean {
  const isOn = !(debugFlags.renderDebug && debugFlags[view]);
  debugFlags.renderDebug = isOn;
  debugFlags[view] = isOn;
  return isOn;
}

export function renderAtlas(): boolean {
  return toggleView("renderAtlas");
}

export function renderDraw(): boolean {
  debugFlags.renderDrawCnt = 0;
  return toggleView("renderDraw");
}

export function renderBatch(): boolean {
  debugFlags.renderBatchCnt = 0;
  return toggleView("renderBatch");
}

registerFunctions("zovir.debug", {
  cacheDisplayObject,
  cacheGraphics,
  noCacheGraphics,
  renderDebug,
  renderAtlas,
  renderDraw,
  renderBatch,
});
