import { Bitmap } from "../../display/Bitmap";
import { StageAlign, StageScaleMode } from "../../display/constants";
import type { Matrix } from "../../display/geometry/Matrix";
import { Point } from "../../display/geometry/Point";
import { Rectangle } from "../../display/geometry/Rectangle";
import { ContextMenu } from "../../display/menu/ContextMenu";
import { Sprite } from "../../display/Sprite";
import { Event } from "../../events/Event";
import type { EventDispatcher } from "../../events/EventDispatcher";
import { EventPhase } from "../../events/EventPhase";
import { FocusEvent } from "../../events/input/FocusEvent";
import { KeyboardEvent } from "../../events/input/KeyboardEvent";
import { Mouse } from "../../events/input/Mouse";
import { MouseCursor } from "../../events/input/MouseCursor";
import { MouseEvent } from "../../events/input/MouseEvent";
import { NativeDragEvent } from "../../events/input/NativeDragEvent";
import { TextEvent } from "../../events/TextEvent";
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
import type { NativeDragOptions } from "../desktop/dragOptions";
import { NativeWindow, NativeWindowInitOptions } from "../desktop/NativeWindow";
import {
  HTMLUncaughtScriptExceptionEvent,
  LocationChangeEvent,
  NativeWindowBoundsEvent,
  NativeWindowDisplayStateEvent,
  type ScriptFrame,
} from "../events";
import { type HTMLPage, service, serviceOrNull } from "../services";
import { HTMLHost } from "./HTMLHost";
import { menuItemsOf } from "./htmlMenu";
import { JSClipboard } from "./JSClipboard";

type Handler = (event: never) => void;
/** On the page's sprite, and on the loader as well. */
type Listening = readonly [type: string, handler: Handler, alsoOnLoader?: boolean];

type Place = readonly [x: number, y: number, screenX: number, screenY: number];
type Flags = readonly [shift: boolean, control: boolean, alt: boolean, command: boolean];

const [LEFT, MIDDLE, RIGHT] = [0, 1, 2];
const ESCAPE = 27;
const ENTER = 13;

/** To the next whole pixel, from the middle on upwards. */
const round = (value: number): number => Math.floor(value + 0.5) | 0;
const flagsOf = (event: MouseEvent): Flags => [
  event.shiftKey,
  event.controlKey,
  event.altKey,
  event.commandKey,
];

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
  declare idleTimeout?: number;
  _popup: { close(): void } | null = null;

  private readonly _page: HTMLPage;
  private readonly _eventSprite = new Sprite();
  private readonly _menu = new ContextMenu();
  private readonly _bitmap = new Bitmap();
  private readonly _paintTimer = new Timer(1);
  private readonly _locationTimer = new Timer(1);
  private readonly _popupTimer = new Timer(1);
  private _bitmapData: BitmapData | null = null;
  private _dirtyRect = new Rectangle();
  private _pageWidth = 0;
  private _pageHeight = 0;
  private _location: string | null = null;
  private _htmlHost: HTMLHost | null = null;
  private _isCursorOurs = false;
  private _heldKey: KeyboardEvent | null = null;
  private _transfer: JSClipboard | null = null;

  static {
    register(HTMLLoader, "zovir.html::HTMLLoader");
    HTMLHost._openRootWindow = HTMLLoader.createRootWindow;
  }

  constructor() {
    super();
    this._page = service("html").createPage(this);
    this.pageGroupName = `pg${++HTMLLoader.pageGroupSeq}`;
    const sprite = this._eventSprite;
    super.addChild(sprite);
    sprite.addChild(this._bitmap);
    sprite.doubleClickEnabled = true;
    sprite.focusRect = this.focusRect = new Rectangle();
    this.__tabEnabled = true;
    for (const [type, handler, alsoOnLoader] of this._listenings()) {
      sprite.addEventListener(type, handler);
      if (alsoOnLoader) this.addEventListener(type, handler);
    }
    // Menus that show only what is put into them.
    sprite.contextMenu = this._menu;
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
    window.stage!.addChild(loader);
    const wanted = strict(bounds, Rectangle);
    if (wanted) {
      const own = window.bounds;
      for (const side of ["x", "y", "width", "height"] as const) {
        if (!Number.isNaN(wanted[side])) own[side] = wanted[side];
      }
      window.bounds = own;
    }
    loader._fillWindow(window, Boolean(scrollBarsVisible));
    if (visible) window.activate();
    return loader;
  }

  /** Between the places where two of the corners come to lie. */
  static transformRect(rect: Rectangle, matrix: Matrix): Rectangle {
    const [a, b] = [matrix.transformPoint(rect.topLeft), matrix.transformPoint(rect.bottomRight)];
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
    field.defaultTextFormat = new TextFormat("_sans", 10, null, false);
    field.appendText(String(address));
    field.width = Math.min((isWindows ? 192 : 320) - 12, field.textWidth) + 4;
    field.height = field.textHeight + 4;
    const image = new Sprite();
    const [width, height] = [field.width + 8, field.height + 4];
    image.graphics.beginFill(color);
    image.graphics.drawRoundRect(0, 0, width, height, 10, 10);
    image.addChild(field);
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
    if (host === this._htmlHost) return;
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
    this._dirtyRect = this._dirtyRect.union(rect);
    this._paintTimer.start();
  }

  /** For the engine. */
  _setLocation(location: string): void {
    this._location = location;
    this._locationTimer.start();
  }

  /** For the engine: nobody in the page has caught the exception. */
  _uncaughtJSException(exception: unknown): void {
    if (!this.dispatchEvent(new HTMLUncaughtScriptExceptionEvent(exception))) return;
    const { stackTrace, sourceURL, line } = Object(exception) as Partial<
      ScriptFrame & { stackTrace: readonly ScriptFrame[] }
    >;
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

  private readonly _closePopup = (): void => {
    this._popupTimer.stop();
    for (const type of DISMISSALS) this._nativeWindow?.removeEventListener(type, this._closePopup);
    const popup = this._popup;
    this._popup = null;
    popup?.close();
  };

  private _listenings(): readonly Listening[] {
    const page = this._page;
    const down = (button: uint) => (event: MouseEvent) => this._mouseDown(event, button);
    const up = (button: uint) => (event: MouseEvent) => this._mouseUp(event, button);
    const command = (event: Event): void => page.command(event.type);
    const drag = (event: NativeDragEvent): void => this._drag(event);
    return [
      [MouseEvent.MOUSE_DOWN, down(LEFT)],
      [MouseEvent.MOUSE_UP, up(LEFT)],
      [MouseEvent.MIDDLE_MOUSE_DOWN, down(MIDDLE)],
      [MouseEvent.MIDDLE_MOUSE_UP, up(MIDDLE)],
      [MouseEvent.RIGHT_MOUSE_DOWN, down(RIGHT)],
      [MouseEvent.RIGHT_MOUSE_UP, up(RIGHT)],
      [MouseEvent.MOUSE_MOVE, (event: MouseEvent) => this._mouseMove(event)],
      [MouseEvent.MOUSE_WHEEL, (event: MouseEvent) => this._mouseWheel(event)],
      [MouseEvent.CONTEXT_MENU, (event: MouseEvent) => this._openMenu(event)],
      [KeyboardEvent.KEY_DOWN, (event: KeyboardEvent) => this._keyDown(event), true],
      [KeyboardEvent.KEY_UP, (event: KeyboardEvent) => this._keyUp(event), true],
      [FocusEvent.FOCUS_IN, (event: FocusEvent) => this._focusIn(event), true],
      [FocusEvent.FOCUS_OUT, (event: FocusEvent) => this._focusOut(event), true],
      ...[Event.COPY, Event.CUT, Event.PASTE, Event.SELECT_ALL].map(
        (type): Listening => [type, command, true],
      ),
      [TextEvent.TEXT_INPUT, (event: TextEvent) => page.textInput(event.text ?? ""), true],
      ...[
        NativeDragEvent.NATIVE_DRAG_ENTER,
        NativeDragEvent.NATIVE_DRAG_OVER,
        NativeDragEvent.NATIVE_DRAG_EXIT,
        NativeDragEvent.NATIVE_DRAG_DROP,
        NativeDragEvent.NATIVE_DRAG_START,
        NativeDragEvent.NATIVE_DRAG_UPDATE,
        NativeDragEvent.NATIVE_DRAG_COMPLETE,
      ].map((type): Listening => [type, drag]),
    ];
  }

  private _placeOf(event: MouseEvent): Place {
    const onScreen = this._page.toScreen(new Point(event.stageX, event.stageY));
    return [round(event.localX), round(event.localY), round(onScreen.x), round(onScreen.y)];
  }

  private _mouseMove(event: MouseEvent): void {
    if (!this._isCursorOurs) Mouse.cursor = MouseCursor.AUTO;
    this._isCursorOurs = true;
    const place = this._placeOf(event);
    stopIf(event, this._page.mouseMove(...place, ...flagsOf(event), event.buttonDown));
  }

  private _mouseWheel(event: MouseEvent): void {
    this._closePopup();
    const place = this._placeOf(event);
    stopIf(event, this._page.mouseWheel(...place, 0, event.delta, ...flagsOf(event)));
  }

  private _mouseDown(event: MouseEvent, button: uint): void {
    if (button === LEFT) this._closePopup();
    const place = this._placeOf(event);
    const count = event.clickCount || 1;
    const isTaken = this._page.mouseDown(...place, button, count, ...flagsOf(event));
    this._page.requestFocus();
    stopIf(event, isTaken);
  }

  private _mouseUp(event: MouseEvent, button: uint): void {
    stopIf(event, this._page.mouseUp(...this._placeOf(event), button, 0, ...flagsOf(event)));
  }

  private _openMenu(event: MouseEvent): void {
    this._menu.customItems = menuItemsOf(this._page.contextMenu(...this._placeOf(event)));
    stopIf(event, this._menu.customItems.length === 0);
  }

  private _keyDown(event: KeyboardEvent): void {
    if (event.target !== event.currentTarget) return;
    const isRepeat = isSameKey(this._heldKey, event);
    if (!isRepeat) this._heldKey = event.clone() as KeyboardEvent;
    const { charCode, keyCode, shiftKey, ctrlKey, altKey } = event;
    if (charCode === ESCAPE || charCode === ENTER) this._closePopup();
    const flags = [shiftKey, ctrlKey, altKey, false] as const;
    if (!this._page.keyDown(charCode, keyCode, ...flags, isRepeat)) return;
    event.stopImmediatePropagation();
    event.preventDefault();
  }

  private _keyUp(event: KeyboardEvent): void {
    if (event.target !== event.currentTarget) return;
    if (isSameKey(this._heldKey, event)) this._heldKey = null;
    const { charCode, keyCode, shiftKey, ctrlKey, altKey } = event;
    stopIf(event, this._page.keyUp(charCode, keyCode, shiftKey, ctrlKey, altKey, false));
  }

  private _focusIn(event: FocusEvent): void {
    if (this._isOurs(event)) this._page.focusIn(event.direction);
  }

  private _focusOut(event: FocusEvent): void {
    if (!this._isOurs(event)) return;
    // The list itself may have taken the focus with a press that is not over yet.
    if (this._popup) this._popupTimer.start();
    this._page.focusOut();
  }

  /** The focus moves between the page and the rest of the stage. */
  private _isOurs({ target, currentTarget, relatedObject }: FocusEvent): boolean {
    const own: readonly unknown[] = [this, this._eventSprite];
    return target === currentTarget && !own.includes(relatedObject);
  }

  private _drag(event: NativeDragEvent): void {
    if (event.eventPhase !== EventPhase.AT_TARGET) return;
    const { type } = event;
    const { NATIVE_DRAG_ENTER, NATIVE_DRAG_OVER, NATIVE_DRAG_COMPLETE } = NativeDragEvent;
    const { NATIVE_DRAG_DROP, NATIVE_DRAG_EXIT } = NativeDragEvent;
    const isOver = type === NATIVE_DRAG_ENTER || type === NATIVE_DRAG_OVER;
    const isEnd = type === NATIVE_DRAG_DROP || type === NATIVE_DRAG_EXIT;
    if (type === NATIVE_DRAG_ENTER || (isOver && this._transfer === null)) {
      const [clipboard, options] = [event.clipboard, event.allowedActions];
      this._transfer = HTMLLoader.createClipboard(
        false,
        true,
        clipboard as Clipboard | null,
        options as NativeDragOptions | null,
      );
    }
    const transfer = isOver || isEnd ? this._transfer : null;
    if (transfer) transfer.propagationStopped = false;
    if (transfer && type === NATIVE_DRAG_OVER) {
      transfer.dragOptions = event.allowedActions as NativeDragOptions | null;
    }
    const data = type === NATIVE_DRAG_COMPLETE ? event.dropAction : transfer;
    this._page.drag(type, ...this._placeOf(event), ...flagsOf(event), data);
    if (isOver && transfer) {
      event.dropAction = transfer.dropEffect;
      event.preventDefault();
    }
    if (transfer?.propagationStopped) event.stopPropagation();
    if (isEnd) this._transfer = null;
  }

  private _resize(width: number, height: number): void {
    this._pageWidth = width;
    this._pageHeight = height;
    this._page.resize(width, height);
    this._ensureBitmap();
  }

  private _ensureBitmap(): void {
    const [width, height] = [this._pageWidth, this._pageHeight];
    const old = this._bitmapData;
    if (old && old.width === width && old.height === height) return;
    // The old picture stays to be seen until there is another one.
    this._bitmapData = null;
    this._dirtyRect = new Rectangle();
    if (!(width > 0 && height > 0)) return;
    this._bitmapData = new BitmapData(width, height, true, 0);
    this._bitmap.bitmapData = this._bitmapData;
    this._invalidate(new Rectangle(0, 0, width, height));
  }

  private _paint(): void {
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
    stage.scaleMode = StageScaleMode.NO_SCALE;
    stage.align = StageAlign.TOP_LEFT;
    const fill = (): void => this._resize(stage.stageWidth, stage.stageHeight);
    (stage as EventDispatcher).addEventListener(Event.RESIZE, fill);
    window.addEventListener(Event.ACTIVATE, () => this._page.requestFocus());
    this.htmlHost = new HTMLHost();
    fill();
  }
}

function stopIf(event: Event, isTaken: boolean): void {
  if (isTaken) event.stopImmediatePropagation();
}

function isSameKey(held: KeyboardEvent | null, event: KeyboardEvent): boolean {
  return held?.keyCode === event.keyCode && held.keyLocation === event.keyLocation;
}
