import { Rectangle } from "../../display/geometry/Rectangle";
import { Stage } from "../../display/Stage";
import { Event } from "../../events/Event";
import { EventDispatcher } from "../../events/EventDispatcher";
import type { CanvasLayer } from "../../gpu/resources";
import { Error } from "../../kernel/errors/Error";
import { register } from "../../kernel/register";
import { strict } from "../../kernel/typeTests";
import { Capabilities } from "../../services/Capabilities";

/** Web pages lie above the stage's canvas, later ones above earlier ones. */
const LOWEST_LAYER = 33;
/** Without an origin: what the program shows as a text must not reach the game and its saves. */
const SANDBOX = "allow-forms allow-modals allow-popups allow-scripts";

/**
 * A web page over the stage. Its place is in pixels of the page, from the corner of the movie. Of
 * pages from elsewhere, browsers tell neither title nor address, and let nobody steer them.
 */
export class StageWebView extends EventDispatcher implements CanvasLayer {
  static sID = 0;

  private readonly _id: number;
  private _stage: Stage | null = null;
  private _viewPort: Rectangle | null = null;
  private _frame: HTMLIFrameElement | null = null;
  private _address: string | null = null;
  private _title = "";
  private _connected = false;
  private _invalid = false;
  /** Only kept: browsers decide by themselves. */
  mediaPlaybackRequiresUserAction: boolean;

  static {
    register(StageWebView, "zovir.media::StageWebView");
  }

  static get isSupported(): boolean {
    return true;
  }

  constructor(_useNative = false, mediaPlaybackRequiresUserAction = true) {
    super();
    this.mediaPlaybackRequiresUserAction = Boolean(mediaPlaybackRequiresUserAction);
    this._id = StageWebView.sID++;
  }

  loadURL(url: string): void {
    this._load(String(url), "");
  }

  loadString(text: string, mimeType = "text/html"): void {
    const type = String(mimeType);
    const { title } = new DOMParser().parseFromString(String(text), "text/html");
    this._load(URL.createObjectURL(new Blob([String(text)], { type })), title);
  }

  reload(): void {
    const frame = this._frame;
    const address = this._address;
    if (frame === null || address === null) return;
    const { protocol } = new URL(address, document.baseURI);
    if (protocol === "http:" || protocol === "https:") frame.removeAttribute("sandbox");
    else frame.setAttribute("sandbox", SANDBOX);
    frame.src = address;
  }

  stop(): void {
    this._window?.stop();
  }

  historyBack(): void {
    this._window?.history.back();
  }

  historyForward(): void {
    this._window?.history.forward();
  }

  get isHistoryBackEnabled(): boolean {
    return true;
  }

  get isHistoryForwardEnabled(): boolean {
    return true;
  }

  get location(): string {
    if (this._frame === null) return "about:blank";
    return this._window?.location.href ?? this._address ?? "about:blank";
  }

  get title(): string {
    return this._window?.document.title ?? this._title;
  }

  get viewPort(): Rectangle | null {
    return this._viewPort?.clone() ?? null;
  }
  set viewPort(value: Rectangle | null) {
    const viewPort = strict(value, Rectangle)?.clone() ?? null;
    if (viewPort !== null) this._requireUsable();
    this._viewPort = viewPort;
    this._place();
  }

  get stage(): Stage | null {
    return this._stage;
  }
  set stage(value: Stage | null) {
    const stage = strict(value, Stage);
    if (stage !== null) this._requireUsable();
    if (stage !== this._stage) this._disconnect();
    this._stage = stage;
    this._place();
  }

  /** For good. */
  dispose(): void {
    this.stop();
    this._disconnect();
    this._releaseText();
    this._viewPort = null;
    this._frame = null;
    this._address = null;
    this._title = "";
    this._stage = null;
    this._invalid = true;
  }

  assignFocus(_direction = "none"): void {
    this._frame?.contentWindow?.focus();
  }

  drawViewPortToBitmapData(_bitmap: object | null): void {}

  override toString(): string {
    return "[object StageWebView]";
  }

  /** The stage has moved in its page, or the view on the stage. */
  __updateTransform(): void {
    const frame = this._frame;
    const viewport = this._viewPort;
    if (frame === null || viewport === null || this._stage === null) return;
    const ratio = Capabilities.__getPixelAspectRatio();
    const { tx, ty } = this._stage.__internal.__matrix;
    frame.width = String(viewport.width);
    frame.height = String(viewport.height);
    frame.style.transform = `translate(${viewport.x + tx / ratio}px, ${viewport.y + ty / ratio}px)`;
  }

  /** Null without a frame in the page, and for pages from elsewhere. */
  private get _window(): Window | null {
    const frame = this._frame;
    return frame?.contentDocument ? frame.contentWindow : null;
  }

  private _load(address: string, title: string): void {
    this._requireUsable();
    this._releaseText();
    this._address = address;
    this._title = title;
    this.reload();
  }

  private _releaseText(): void {
    if (this._address?.startsWith("blob:")) URL.revokeObjectURL(this._address);
  }

  /** A view shows its page while it has both a stage and a place there. */
  private _place(): void {
    if (this._stage === null || this._viewPort === null) {
      this._disconnect();
      return;
    }
    this._createElement();
    this._connect();
    this.__updateTransform();
  }

  private _requireUsable(): void {
    if (this._invalid) throw new Error();
  }

  private _createElement(): void {
    if (this._frame !== null) return;
    const frame = document.createElement("iframe");
    // Behind opaque frames Chromium leaves a hole in the canvas elsewhere, as large as the frame.
    frame.style.cssText =
      "position:absolute;left:0;top:0;border:0;background:white;transform-origin:0 0;opacity:0.999;" +
      `z-index:${LOWEST_LAYER + this._id}`;
    frame.addEventListener("load", () => {
      // Browsers also load the empty page of a new frame.
      if (frame.src !== "") this.dispatchEventAsync(new Event(Event.COMPLETE));
    });
    this._frame = frame;
  }

  private _connect(): void {
    if (this._connected) return;
    this._stage!.__stageWebViews.push(this);
    this._stage!._page?.inner.append(this._frame!);
    this._connected = true;
  }

  private _disconnect(): void {
    if (!this._connected) return;
    const views = this._stage!.__stageWebViews;
    views.splice(views.indexOf(this), 1);
    this._frame!.remove();
    this._connected = false;
  }
}
