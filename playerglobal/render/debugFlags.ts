import { register } from "../kernel/register";

/** Switches of the debug menu, which renderer and display list read. */
export class debugFlags {
  static cacheDebug = false;
  static graphicsDebug = false;
  static simpleGraphicsDebug = false;

  /** Freezes the movie and shows one of the three views below. */
  static renderDebug = false;
  static renderAtlas = false;
  static renderDraw = false;
  static renderBatch = false;

  static renderAtlasX = 0;
  static renderAtlasY = 0;
  /** 0: the page is made to fit. */
  static renderAtlasScale = 0;
  static renderDrawCnt = 0;
  static renderBatchCnt = 0;

  /** Written by the renderer while it shows its atlas. */
  static renderAtlasInProgress = false;
  static renderAtlasWH = 0;
  static renderAtlases = 0;
  static renderAtlasIndex = 0;

  static {
    register(this, "zovir.debug::debugFlags", { plain: true });
  }
}
