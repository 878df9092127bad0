/*
 * Puts a page drawn by the "html" service on the stage as a bitmap. The page reports changed areas
 * and new locations; these are only noted at first, and short timers then paint or tell them
 * together. A change of size goes to the page, replaces the pixels and asks for a full repaint. A
 * host object acts for the page's scripts on the window, and a static method builds a window
 * filled by one loader.
 */
import { Bitmap } from "../../display/Bitmap";
import { StageAlign, StageScaleMode } from "../../display/constants";
import type { Matrix } from "../../display/geometry/Matrix";
import { Rectangle } from "../../display/geometry/Rectangle";
import { Sprite } from "../../display/Sprite";
import { Event } from "../../events/Event";
import type { EventDispatcher } from "../../events/EventDispatcher";
import { Timer } from "../../events/Timer";
import { trace } from "../../kernel/log";
import type { uint } from "../../kernel/numbers";
import { register } from "../../kernel/register";
import { strict } from "../../kernel/typeTests";
import { BitmapData } from "../../render/bitmap/BitmapData";
import type { ApplicationDomain } from "../../services/ApplicationDomain";
import { Capabilities } from "../../services/Capabilities";
import { TextField } from "../../text/field/TextField";
import { TextFormat } from "../../text/TextFormat";
import type { Clipboard } from "../desktop/Clipboard";
import type { NativeDragOptions } from "../desktop/dragging";
import { NativeWindow } from "../desktop/NativeWindow";
import { NativeWindowInitOptions } from "../desktop/NativeWindowInitOptions";
import {
  HTMLUncaughtScriptExceptionEvent,
  LocationChangeEvent,
  NativeWindowBoundsEvent,
  NativeWindowDisplayStateEvent,
  type ScriptFrame,
} from "../events";
import { type HTMLPage, service, serviceOrNull } from "../services";
import { HTMLHost } from "./HTMLHost";
import { JSClipboard } from "./JSClipboard";
import { LEFT, PageInput } from "./PageInput";

/** What dismisses an open list of options, on the window. */
const DISMISSALS = [
  Event.DEACTIVATE,
  NativeWindowDisplayStateEvent.DISPLAY_STATE_CHANGING,
  NativeWindowBoundsEvent.RESIZING,
  NativeWindowBoundsEvent.MOVING,
];

/** Shows a web page among the objects of the stage, and lets it hear of all that happens there. */
export class HTMLLoader extends Sprite {
  static readonly isSupported = false;
  static readonly LeftButton: uint = LEFT;
  static pageGroupSeq: uint = 0;

  readonly pageGroupName: string;
  runtimeApplicationDomain: ApplicationDomain | null = null;
  paintsDefaultBackground = true;
  placeLoadStringContentInApplicationSandbox = false;
  userAgent: string | null = null;
  manageCookies = true;
  useCache = true;
  cacheResponse = true;
  authenticate = true;
  /**
   * Declared without a field, so it is an own property only once somebody assigns it. HTMLHost
   * asks for exactly that before it copies the value to a new window.
   */
  declare idleTimeout?: number;
  _popup: { close(): void } | null = null;

  private readonly _page: HTMLPage;
  private readonly _bitmap = new Bitmap();
  /**
   * The handlers of these timers stop them first, so one start leads to one run, however many
   * requests came in before it.
   */
  private readonly _paintTimer = new Timer(1);
  private readonly _locationTimer = new Timer(1);
  private readonly _popupTimer = new Timer(1);
  /**
   * Null while the page has no area to paint on, even though the bitmap may still show the
   * previous picture.
   */
  private _bitmapData: BitmapData | null = null;
  private _dirtyRect = new Rectangle();
  /**
   * The size of the page as it was set. Width and height answer with it and not with the measured
   * size of the children.
   */
  private _pageWidth = 0;
  private _pageHeight = 0;
  private _location: string | null = null;
  private _htmlHost: HTMLHost | null = null;

  static {
    register(HTMLLoader, "zovir.html::HTMLLoader");
    // Handed over here because HTMLHost imports this class as a type only; importing the value as
    // well would make the two modules depend on each other while loading. The function is called
    // from there as a member of HTMLHost, so it must not use "this".
    HTMLHost._openRootWindow = HTMLLoader.createRootWindow;
  }

  constructor() {
    super();
    this._page = service("html").createPage(this);
    // Counted up before use, so the first name is pg1.
    this.pageGroupName = `pg${++HTMLLoader.pageGroupSeq}`;
    const sprite = new Sprite();
    // Goes straight to the method of Sprite, so a derived class with its own addChild is not
    // involved.
    super.addChild(sprite);
    sprite.addChild(this._bitmap);
    sprite.doubleClickEnabled = true;
    sprite.focusRect = this.focusRect = new Rectangle();
    this.__tabEnabled = true;
    new PageInput(this, sprite, this._page, {
      close: this._closePopup,
      // Closes when the timer runs, not within this call. Without an open list nothing is started.
      closeSoon: () => {
        if (this._popup) this._popupTimer.start();
      },
    });
    this._paintTimer.addEventListener("timer", () => this._paint());
    this._locationTimer.addEventListener("timer", () => this._tellLocation());
    this._popupTimer.addEventListener("timer", () => this._closePopup());
  }

  /** A window of its own for a page. Bounds that are no numbers stay as they are. */
  static createRootWindow(
    visible = true,
    windowInitOptions: NativeWindowInitOptions | null = null,
    scrollBarsVisible = true,
    bounds: Rectangle | null = null,
  ): HTMLLoader {
    const options = strict(windowInitOptions, NativeWindowInitOptions);
    const window = new NativeWindow(options ?? new NativeWindowInitOptions());
    const loader = new HTMLLoader();
    // The loader must be on the stage before the window is filled, because filling reads the
    // stage. The bounds are set in between, so the first fill already has the wanted size.
    window.stage!.addChild(loader);
    const wanted = strict(bounds, Rectangle);
    if (wanted) {
      const own = window.bounds;
      for (const side of ["x", "y", "width", "height"] as const) {
        // For a window at (10, 10) of 500 by 400, the bounds (NaN, 40, 300, NaN) give (10, 40) and
        // 300 by 400.
        if (!Number.isNaN(wanted[side])) own[side] = wanted[side];
      }
      window.bounds = own;
    }
    // The wish for scroll bars decides whether the page becomes root content.
    loader._fillWindow(window, Boolean(scrollBarsVisible));
    // Comes last, so that the listener which gives the page the focus on activation is already
    // there.
    if (visible) window.activate();
    return loader;
  }

  /** Between the places where two of the corners come to lie. */
  static transformRect(rect: Rectangle, matrix: Matrix): Rectangle {
    const [a, b] = [matrix.transformPoint(rect.topLeft), matrix.transformPoint(rect.bottomRight)];
    // A turn can swap the corners, hence the minima and absolute values. A rectangle of 10 by 20
    // at the origin, turned by 90 degrees, has its corners at (0, 0) and (-20, 10), which gives x
    // -20, y 0, width 20 and height 10.
    const [x, y] = [Math.min(a.x, b.x), Math.min(a.y, b.y)];
    return new Rectangle(x, y, Math.abs(a.x - b.x), Math.abs(a.y - b.y));
  }

  /** What hangs at the pointer while a link is dragged: its title over its address. */
  static dragImageForLink(address: string, title: string): BitmapData {
    const isWindows = Capabilities.os.startsWith("Windows");
    const color = isWindows ? 0x8c8c8c : 0xb3b3b3;
    const field = new TextField();
    field.x = 4;
    field.y = 2;
    field.defaultTextFormat = new TextFormat("_sans", 11, null, true);
    field.backgroundColor = color;
    field.appendText(`${title}\n`);
    // Set anew between the two appends, so that the title is bold in size 11 and the address plain
    // in size 10.
    field.defaultTextFormat = new TextFormat("_sans", 10, null, false);
    field.appendText(String(address));
    // On Windows the text gets at most 192 - 12 = 180 pixels, the field 184, and with 8 more the
    // image is 192 wide. Elsewhere the same steps end at 320.
    field.width = Math.min((isWindows ? 192 : 320) - 12, field.textWidth) + 4;
    field.height = field.textHeight + 4;
    const image = new Sprite();
    const [width, height] = [field.width + 8, field.height + 4];
    image.graphics.beginFill(color);
    image.graphics.drawRoundRect(0, 0, width, height, 10, 10);
    image.addChild(field);
    // Starts fully transparent, so the corners outside the rounded shape stay clear.
    const pixels = new BitmapData(width, height, true, 0);
    pixels.draw(image);
    return pixels;
  }

  static createClipboard(
    writable: boolean,
    forDragging: boolean,
    clipboard: Clipboard | null,
    options: NativeDragOptions | null,
  ): JSClipboard {
    return new JSClipboard(writable, forDragging, clipboard, options);
  }

  /** The global object of the page's scripts. */
  get window(): object | null {
    return this._page.window;
  }

  get location(): string | null {
    return this._location;
  }

  get htmlHost(): HTMLHost | null {
    return this._htmlHost;
  }
  set htmlHost(value: HTMLHost | null) {
    const host = strict(value, HTMLHost);
    // Assigning the present host again must end here, since it already has a loader and would
    // refuse another.
    if (host === this._htmlHost) return;
    // The new host is asked before the old one is let go. If it serves another loader it throws,
    // and this loader keeps the host it had.
    host?.setHTMLControl(this);
    this._htmlHost?.setHTMLControl(null);
    this._htmlHost = host;
  }

  override get width(): number {
    return this._pageWidth;
  }
  override set width(value: number) {
    this._resize(Number(value), this._pageHeight);
  }

  override get height(): number {
    return this._pageHeight;
  }
  override set height(value: number) {
    this._resize(this._pageWidth, Number(value));
  }

  loadString(html: string): void {
    this._page.loadString(String(html));
  }

  /** For the engine: a part of the page looks different now. */
  _invalidate(rect: Rectangle): void {
    // Areas grow into one rectangle: 10 by 10 at (0, 0) and at (30, 0) become 40 by 10, painted
    // once.
    this._dirtyRect = this._dirtyRect.union(rect);
    this._paintTimer.start();
  }

  /** For the engine. */
  _setLocation(location: string): void {
    // The getter answers with the new location at once, the event follows later. Two changes
    // before the timer runs give one event, with the latter location.
    this._location = location;
    this._locationTimer.start();
  }

  /** For the engine: nobody in the page has caught the exception. */
  _uncaughtJSException(exception: unknown): void {
    // A listener that prevents the default keeps the exception out of the log.
    if (!this.dispatchEvent(new HTMLUncaughtScriptExceptionEvent(exception))) return;
    // Scripts can throw anything, even null; Object() makes it something that can be taken apart.
    const { stackTrace, sourceURL, line } = Object(exception) as Partial<
      ScriptFrame & { stackTrace: readonly ScriptFrame[] }
    >;
    // A list of frames is preferred. Otherwise source and line give a single entry if both are
    // known, and failing that there is none.
    const frames =
      stackTrace?.map((frame) => `${frame.functionName} at ${frame.sourceURL} : ${frame.line}`) ??
      (sourceURL !== undefined && line !== undefined ? [`${sourceURL} : ${line}`] : []);
    trace(`${exception}\n${frames.join("\n")}`);
  }

  /** Nothing but moved: the page's own pixels can be shown as they are. */
  _isSimpleMatrix(): boolean {
    const { concatenatedMatrix, matrix3D } = this.transform;
    if (concatenatedMatrix) {
      const { a, b, c, d } = concatenatedMatrix;
      return a === 1 && b === 0 && c === 0 && d === 1;
    }
    // The two nulls are the places of the x and y shift, which may have any value; a shift in
    // depth must be 0. With neither kind of matrix the answer is false.
    const unmoved = [1, 0, 0, 0, 0, 1, 0, 0, 0, 0, 1, 0, null, null, 0, 1];
    const values = matrix3D?.rawData;
    return values !== undefined && unmoved.every((each, i) => each === null || each === values[i]);
  }

  /** From now on, the window closes the open list of options when it changes. */
  _setDeactivate(): void {
    for (const type of DISMISSALS) this._nativeWindow?.addEventListener(type, this._closePopup);
  }

  get _nativeWindow(): NativeWindow | null {
    return this.stage && (serviceOrNull("windows")?.windowOf(this.stage) ?? null);
  }

  /**
   * A field and not a method, so that adding and removing listeners use the same function, bound
   * to this loader. The list is forgotten before it is closed, so a close that leads back here
   * finds nothing to close again.
   */
  private readonly _closePopup = (): void => {
    this._popupTimer.stop();
    for (const type of DISMISSALS) this._nativeWindow?.removeEventListener(type, this._closePopup);
    const popup = this._popup;
    this._popup = null;
    popup?.close();
  };

  private _resize(width: number, height: number): void {
    this._pageWidth = width;
    this._pageHeight = height;
    this._page.resize(width, height);
    this._ensureBitmap();
  }

  private _ensureBitmap(): void {
    const [width, height] = [this._pageWidth, this._pageHeight];
    const old = this._bitmapData;
    // An unchanged size keeps the pixels and the area still waiting to be painted.
    if (old && old.width === width && old.height === height) return;
    // The old picture stays to be seen until there is another one.
    this._bitmapData = null;
    this._dirtyRect = new Rectangle();
    // Zero, negative and NaN sizes all fail this test. There are no pixels then, and _paint leaves
    // the page alone.
    if (!(width > 0 && height > 0)) return;
    this._bitmapData = new BitmapData(width, height, true, 0);
    this._bitmap.bitmapData = this._bitmapData;
    this._invalidate(new Rectangle(0, 0, width, height));
  }

  private _paint(): void {
    // Timer and area are reset before the page paints. A change reported during painting then
    // starts a new run; resetting afterwards would lose it.
    this._paintTimer.stop();
    const rect = this._dirtyRect;
    this._dirtyRect = new Rectangle();
    if (this._bitmapData) this._page.paint(this._bitmapData, rect);
  }

  private _tellLocation(): void {
    this._locationTimer.stop();
    const { LOCATION_CHANGE } = LocationChangeEvent;
    this.dispatchEvent(new LocationChangeEvent(LOCATION_CHANGE, false, false, this._location));
    this._htmlHost?.updateLocation(this._location);
  }

  /** The page is all that the window shows. */
  private _fillWindow(window: NativeWindow, isRoot: boolean): void {
    const stage = this.stage!;
    if (isRoot) {
      this._page.setIsRootContent();
      this._page.requestFocus();
    }
    this.paintsDefaultBackground = !window.transparent;
    // Without scaling, the stage takes the size of the window and sends resize events, which the
    // listener below depends on.
    stage.scaleMode = StageScaleMode.NO_SCALE;
    stage.align = StageAlign.TOP_LEFT;
    const fill = (): void => this._resize(stage.stageWidth, stage.stageHeight);
    (stage as EventDispatcher).addEventListener(Event.RESIZE, fill);
    window.addEventListener(Event.ACTIVATE, () => this._page.requestFocus());
    this.htmlHost = new HTMLHost();
    // Sets the first size now, since no resize event need come before the window is shown.
    fill();
  }
}
