import { getCanvas } from "../../kernel/canvases";
import type { StageParams } from "../../startup/parts";

/** Lies above 3D layers and below web pages, both of which are children of the same element. */
const CANVAS_LAYER = "32";

/** The elements that the stage has in the page. */
export class Page {
  /** What the page sees as the stage. */
  readonly outer = document.createElement("div");
  /** Holds the canvas and all that is laid over it; may be turned inside of the outer one. */
  readonly inner = document.createElement("div");
  /** Where the outer element belongs when it does not fill the screen. */
  readonly parent: HTMLElement | null;
  readonly canvas: HTMLCanvasElement;
  /** What the player's buttons and the frame statistics over the stage are to be like, if any. */
  readonly overlays: Pick<StageParams, "panel" | "stats">;
  /** Ends all listening to the page. */
  private readonly _closing = new AbortController();

  /** Without a size, the stage is as large as its parent. */
  constructor(
    stageIndex: number,
    { parent, panel, stats }: StageParams,
    size: readonly number[] | null,
  ) {
    const found = typeof parent === "string" ? document.getElementById(parent) : parent;
    this.parent = found instanceof HTMLElement ? found : null;
    this.overlays = { panel, stats };
    const [width, height] = size?.map((length) => `${length}px`) ?? ["100%", "100%"];
    this.outer.style.cssText =
      "position:relative;overflow:hidden;touch-action:none;user-select:none;" +
      "-webkit-user-select:none;-webkit-touch-callout:none;" +
      `-webkit-tap-highlight-color:transparent;width:${width};height:${height}`;
    this.inner.style.cssText = "position:absolute;left:0;top:0;width:100%;height:100%";
    this.canvas = getCanvas(stageIndex);
    this.canvas.style.cssText = `position:absolute;left:0;top:0;display:block;z-index:${CANVAS_LAYER}`;
    this.inner.append(this.canvas);
    this.outer.append(this.inner);
    this.parent?.append(this.outer);
  }

  listen<E extends globalThis.Event>(
    target: EventTarget,
    types: readonly string[],
    listener: (event: E) => void,
  ): void {
    // Browsers ignore `preventDefault` of listeners on the window that do not say so before.
    const options = { passive: false, signal: this._closing.signal };
    for (const type of types) target.addEventListener(type, listener as EventListener, options);
  }

  /** The stage hears of nothing any more. */
  close(): void {
    this._closing.abort();
  }
}
