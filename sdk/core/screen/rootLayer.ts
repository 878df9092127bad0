/*
 * Keeps one root element in a host and stacks the SDK's layers in it. The array of layers is the
 * truth about their order; each change goes through it and then rewrites the z-indexes, while the
 * order in the document means nothing. Layers may be given as elements or ids, which are resolved
 * at each call. A host has to be set, by `setHost` or `ensureHost`, before anything is visible or
 * an id in the root can be found.
 */
import { bus } from "../emitter";
import { SdkEvent } from "../events";

type Layer = HTMLElement | string | null | undefined;

interface Size {
  readonly width: number;
  readonly height: number;
}

/**
 * The one element under which all that the SDK shows lies, in an order of its own: a layer's place
 * is its z-index, from 0 without gaps. The element itself lets every touch through.
 */
class RootLayer {
  private readonly root = document.createElement("div");
  private readonly layers: HTMLElement[] = [];
  private host: HTMLElement | undefined;

  constructor() {
    this.root.id = "sdk_root_div";
    Object.assign(this.root.style, {
      position: "absolute",
      left: "0px",
      top: "0px",
      width: "100%",
      height: "100%",
      margin: "0px",
      zIndex: "1024",
      pointerEvents: "none",
    });
  }

  getPixelRatio(): number {
    return window.devicePixelRatio > 0 ? window.devicePixelRatio : 1;
  }

  /** In device pixels, like the screen's size on phones. */
  getHostSize(): Size {
    // Negative sizes tell that there is no host yet, which a host of size 0 could not.
    if (!this.host) return { width: -1, height: -1 };
    const ratio = this.getPixelRatio();
    return { width: this.host.clientWidth * ratio, height: this.host.clientHeight * ratio };
  }

  getScreenSize(): Size {
    const { outerWidth, outerHeight } = window;
    let { width, height } = window.screen;
    // Some phones report the screen upright however it is held.
    const landscape = width > height && outerWidth > outerHeight;
    const portrait = width < height && outerWidth < outerHeight;
    // Screen and window disagree, so the sides are exchanged: a screen told as 400 by 800 with a
    // window of 800 by 400 counts as 800 by 400.
    if (!landscape && !portrait) [width, height] = [height, width];
    const mobile = /Mobile|mini|Fennec|Samsung|Android|iP(ad|od|hone)/.test(navigator.appVersion);
    const ratio = mobile ? this.getPixelRatio() : 1;
    return {
      width: Math.max(width, outerWidth) * ratio,
      height: Math.max(height, outerHeight) * ratio,
    };
  }

  getHost(): HTMLElement | undefined {
    return this.host;
  }

  setHost(host: HTMLElement | null | undefined): void {
    if (!host || host === this.host) return;
    // Added with the first host only; a later host moves the root and must not double the event.
    if (!this.host) window.addEventListener("resize", () => bus.emit(SdkEvent.WINDOW_RESIZE));
    this.host = host;
    host.append(this.root);
  }

  ensureHost(): void {
    // Does nothing after `detachFromHost`, since the host is still known then.
    if (!this.host) this.setHost(document.body);
  }

  /** The host stays known: a newer SDK may take over the page. */
  detachFromHost(): void {
    this.root.remove();
  }

  addChild(layer: Layer): void {
    this.addChildAt(layer, this.layers.length);
  }

  addChildAt(layer: Layer, index = -1): void {
    const element = resolve(layer);
    if (!element || this.getChildIndex(element) === index) return;
    // The element was resolved before this, because an id is no longer found once its element has
    // left the document.
    this.removeChild(element);
    // `splice` clamps a place beyond the end. Adding a again to a, b, c asks for place 3; with a
    // taken out two layers are left, and it lands at 2.
    this.layers.splice(Math.max(index, 0), 0, element);
    element.style.position = "absolute";
    this.root.append(element);
    this.order();
  }

  removeChild(layer: Layer): HTMLElement | undefined {
    const element = resolve(layer);
    if (element) this.removeChildAt(this.getChildIndex(element));
    return element;
  }

  removeChildAt(index: number): HTMLElement | undefined {
    const element = this.getChildAt(index);
    if (!element) return undefined;
    this.layers.splice(index, 1);
    element.remove();
    this.order();
    return element;
  }

  setChildIndex(layer: Layer, index: number): void {
    // Passes on the element that `removeChild` returns, not the id, which would find nothing by
    // now.
    this.addChildAt(this.removeChild(layer), index);
  }

  swapChildrenAt(first: number, second: number): void {
    const [a, b] = [this.getChildAt(first), this.getChildAt(second)];
    // A layer that is not in the stack has index -1, which yields no element, so the swap is
    // dropped as a whole.
    if (!a || !b) return;
    this.layers[first] = b;
    this.layers[second] = a;
    this.order();
  }

  swapChildren(first: Layer, second: Layer): void {
    this.swapChildrenAt(this.getChildIndex(first), this.getChildIndex(second));
  }

  getChildIndex(layer: Layer): number {
    const element = resolve(layer);
    return element ? this.layers.indexOf(element) : -1;
  }

  getChildAt(index: number): HTMLElement | undefined {
    return this.layers[index];
  }

  getChildById(id: string): HTMLElement | undefined {
    const element = resolve(id);
    return this.contains(element) ? element : undefined;
  }

  contains(layer: Layer): boolean {
    const element = resolve(layer);
    // `contains` of the DOM counts an element as inside itself, so the root is ruled out. Elements
    // deeper within a layer do count, and `getChildById` finds them as well.
    return element !== undefined && element !== this.root && this.root.contains(element);
  }

  get numChildren(): number {
    return this.layers.length;
  }

  private order(): void {
    for (const [i, layer] of this.layers.entries()) layer.style.zIndex = String(i);
  }
}

function resolve(layer: Layer): HTMLElement | undefined {
  const element = typeof layer === "string" ? document.getElementById(layer) : layer;
  // Ids that are not in the document, null and elements that are not HTML, such as SVG, all become
  // undefined here, so callers need a single check.
  return element instanceof HTMLElement ? element : undefined;
}

export const rootLayer = new RootLayer();
