export {
  cacheDisplayObject,
  cacheGraphics,
  noCacheGraphics,
  renderAtlas,
  renderBatch,
  renderDebug,
  renderDraw,
} from "../../display/debugSwitches";
export { debugFlags } from "../../render/debugFlags";
