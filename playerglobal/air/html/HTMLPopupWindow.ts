/*
 * Builds the option list of a page's control as HTML, loads it into a loader of its own, and puts
 * that loader into a lightweight native window or, without window support, over the stage. A list
 * is filled first: beginPopulate empties it, the add methods append markup, and show loads the
 * result. When the load completes, the page is measured and sized, and only then does a window
 * become visible. A click inside goes to the client and closes the list. The field _list ties this
 * together: it is set from show until close, and late events are checked against it.
 */
import {
  NativeWindowSystemChrome,
  NativeWindowType,
  StageAlign,
  StageScaleMode,
} from "../../display/constants";
import { Point } from "../../display/geometry/Point";
import { Rectangle } from "../../display/geometry/Rectangle";
import { Event } from "../../events/Event";
import { StageOrientationEvent } from "../../events/StageOrientationEvent";
import { AS3Object } from "../../kernel/AS3Object";
import { int, type uint } from "../../kernel/numbers";
import { register } from "../../kernel/register";
import { strict } from "../../kernel/typeTests";
import { ApplicationDomain } from "../../services/ApplicationDomain";
import { NativeWindow } from "../desktop/NativeWindow";
import { NativeWindowInitOptions } from "../desktop/NativeWindowInitOptions";
import { NativeWindowBoundsEvent } from "../events";
import { type PopupClient, service } from "../services";
import { HTMLLoader } from "./HTMLLoader";

/**
 * The id of the element around all entries. The markup writes it, and both measuring and the
 * selector in updateSelectedItem look for it, with the entries as its direct children.
 */
const ITEMS = "popupItemsRoot";
const SIDES = { x: ["left", "right"], y: ["top", "bottom"] } as const;

/** The scripts of the list page, as far as they matter here. */
type ListPage = Pick<Window, "document" | "getComputedStyle"> & {
  /**
   * Set by _layOut once the page exists. The onclick attributes written by addOption call it by
   * this very name, so the two must change together.
   */
  onClickPopup?: (index: int) => void;
};

const pixels = (value: number): string => `${value}px`;
/** Labels come from any page, and the list has the rights of the program. */
const escape = (text: string): string =>
  text.replace(/[&<>"']/g, (character) => `&#${character.charCodeAt(0)};`);

/** The list of options of a control in a page: a page itself, in a window or over the stage. */
export class HTMLPopupWindow extends AS3Object {
  /**
   * The two minimums become the native window's minSize. The maximum limits the entries alone: the
   * border is added afterwards, so a window can be a little higher than 300.
   */
  static readonly MIN_POPUP_HEIGHT: uint = 20;
  static readonly MIN_POPUP_WIDTH: uint = 40;
  static readonly MAX_POPUP_HEIGHT: uint = 300;
  static readonly POPUP_WIDTH_DELTA: uint = 20;

  private readonly _owner: HTMLLoader;
  private readonly _client: PopupClient;
  private readonly _setDeactivate: () => void;
  private _items: string[] = [];
  /**
   * -1 while no enabled option is selected; the page's script receives it in that form.
   */
  private _selectedIndex = -1;
  private _wantedWidth: uint = 0;
  /**
   * Null also while a list lies over the stage. close and _resize choose between their two ways by
   * it.
   */
  private _window: NativeWindow | null = null;
  /** Null while no list is shown. */
  private _list: HTMLLoader | null = null;

  static {
    register(HTMLPopupWindow, "zovir.html::HTMLPopupWindow");
  }

  /** The owner closes its list by itself, unless the page has its own ways. */
  constructor(
    owner: HTMLLoader,
    _closeIfNeeded: (() => void) | null = null,
    setDeactivate: (() => void) | null = null,
    _scale = 1,
  ) {
    super();
    this._owner = strict(owner, HTMLLoader)!;
    // The arrow function looks up the owner's method only when the list has been laid out, not
    // here.
    this._setDeactivate = setDeactivate ?? (() => this._owner._setDeactivate());
    this._client = service("html").createPopupClient(this._owner);
  }

  isActive(): boolean {
    return this._list !== null;
  }

  /**
   * Needed before each new filling, because the entries survive show and close; without it new
   * options would follow the old ones.
   */
  beginPopulate(): void {
    this._items = [];
    this._selectedIndex = -1;
  }

  /**
   * The index serves twice, as the id of the entry and as the argument of its click. A selected
   * option 3 inside a group gets the class SelectedGroupPopupItem and the click onClickPopup( 3 ).
   * With several selected options the last one wins.
   */
  addOption(
    label: string,
    index: int,
    isSelected: boolean,
    isDisabled: boolean,
    isInGroup: boolean,
  ): void {
    if (isSelected && !isDisabled) this._selectedIndex = int(index);
    const state = isDisabled ? "Disabled" : isSelected ? "Selected" : "";
    // An empty click keeps a disabled option from being reported, and also hides it from the
    // selector in updateSelectedItem.
    const click = isDisabled ? "" : `onClickPopup( ${int(index)} )`;
    this._add(int(index), `${state}${isInGroup ? "Group" : ""}PopupItem`, label, click);
  }

  addGroupLabel(label: string, index: int): void {
    this._add(int(index), "GroupLabel", label);
  }

  addSeparator(index: int): void {
    this._add(int(index), "Separator", "");
  }

  /** The control has another option now, by the keyboard for example. */
  updateSelectedItem(index: int): void {
    // Without a list or a loaded document there is nothing to mark, and the loop below runs over
    // an empty array.
    const { document } = (this._list?.window ?? {}) as Partial<ListPage>;
    const items = document?.querySelectorAll(`#${ITEMS} > [onclick^=onClickPopup]`) ?? [];
    for (const item of items) {
      // The mark is taken off before it is set again, so an entry that was selected already does
      // not get it twice.
      const plain = item.className.replace("Selected", "");
      item.className = item.id === String(int(index)) ? `Selected${plain}` : plain;
    }
  }

  show(x: int, y: int, width: int): void {
    // An earlier list must be gone before the fields are overwritten, or its window would stay
    // open with nobody to close it.
    this.close();
    const stage = this._owner.stage;
    if (stage === null) return;
    this._wantedWidth = int(width);
    // The place counts only for a window. Over the stage, _resize centres the list or fills the
    // stage.
    if (NativeWindow.isSupported) this._window = this._openWindow(new Point(int(x), int(y)));
    const list = new HTMLLoader();
    this._list = list;
    this._owner._popup = this;
    if (this._window) {
      const own = this._window.stage!;
      own.align = StageAlign.TOP_LEFT;
      own.scaleMode = StageScaleMode.NO_SCALE;
      own.addChild(list);
      this._window.addEventListener(Event.DEACTIVATE, this.close);
    } else {
      list.paintsDefaultBackground = false;
      this._client.showOverStage(list);
      list.stage?.addEventListener(StageOrientationEvent.ORIENTATION_CHANGE, this.close);
    }
    list.runtimeApplicationDomain = ApplicationDomain.currentDomain;
    // A load may end after close, or after another show. The comparison drops such an event
    // instead of laying out a list that is no longer current.
    list.addEventListener(Event.COMPLETE, () => {
      if (this._list === list) this._layOut(list);
    });
    // Has to precede loadString, since it decides in which sandbox that string is run.
    list.placeLoadStringContentInApplicationSandbox = true;
    list.loadString(this._markup());
  }

  close(): void {
    const list = this._list;
    if (list === null) return;
    // Cleared first, so that a second call during the closing, from a DEACTIVATE event for
    // example, returns at once and the client hears of the end a single time.
    this._list = null;
    if (this._owner._popup === this) this._owner._popup = null;
    if (this._window) {
      const window = this._window;
      this._window = null;
      window.close();
    } else {
      list.stage?.removeEventListener(StageOrientationEvent.ORIENTATION_CHANGE, this.close);
      this._client.hide(list);
    }
    this._client.closed();
  }

  /**
   * Without wrapping, the scroll width measured in _layOut is the full width of the longest label.
   */
  private _add(index: int, style: string, label: string, click = ""): void {
    const attributes = `id="${index}" style="white-space: nowrap" class="${style}" onclick="${click}"`;
    this._items.push(`<div ${attributes}>${escape(String(label))}</div>`);
  }

  private _markup(): string {
    const script = `<script>selectedIndex = ${this._selectedIndex};</script>`;
    return `<html><head>${script}</head><body><div id="${ITEMS}">${this._items.join("")}</div></body></html>`;
  }

  private _openWindow(place: Point): NativeWindow {
    const options = Object.assign(new NativeWindowInitOptions(), {
      systemChrome: NativeWindowSystemChrome.NONE,
      type: NativeWindowType.LIGHTWEIGHT,
      transparent: false,
      minimizable: false,
      maximizable: false,
      resizable: true,
    });
    // The place is relative to the owner's stage, while a window is placed on the screen. Without
    // an owning window the numbers are used as they are.
    const corner = this._owner._nativeWindow?.globalToScreen(place) ?? place;
    const window = new NativeWindow(options);
    window.x = corner.x;
    window.y = corner.y;
    window.alwaysInFront = true;
    window.minSize = new Point(HTMLPopupWindow.MIN_POPUP_WIDTH, HTMLPopupWindow.MIN_POPUP_HEIGHT);
    return window;
  }

  /** The list is as wide as its control, or wider, and gets bars when it is too high. */
  private _layOut(list: HTMLLoader): void {
    const page = list.window as ListPage;
    // The page has its own global object only after loading, so the click function cannot be set
    // earlier.
    page.onClickPopup = (index) => this._click(int(index));
    const items = page.document.getElementById(ITEMS)!;
    let { scrollWidth: width, scrollHeight: height } = items;
    Object.assign(items.style, { position: "static", left: "auto", top: "auto" });
    const { MAX_POPUP_HEIGHT, POPUP_WIDTH_DELTA } = HTMLPopupWindow;
    // With a wanted width of 150, entries of 200 by 450 and a border of 1 on each side, the height
    // is cut to 300 and the width grows to 220; the border then makes the height 302. Entries only
    // 120 wide would get 150 + 2 = 152.
    if (height > MAX_POPUP_HEIGHT) {
      height = MAX_POPUP_HEIGHT;
      if (width > this._wantedWidth) width += POPUP_WIDTH_DELTA;
    }
    const border = borderOf(page, items);
    if (width < this._wantedWidth) width = this._wantedWidth + border.x;
    height += border.y;
    const window = this._window;
    if (window) {
      const { x, y } = window.bounds;
      const { minSize, maxSize } = window;
      width = Math.min(Math.max(width, minSize.x), maxSize.x);
      height = Math.min(Math.max(height, minSize.y), maxSize.y);
      window.bounds = new Rectangle(x, y, width, height);
      // Later changes of the window's size go the same way as the first one, which is applied by
      // the direct call below.
      window.addEventListener(NativeWindowBoundsEvent.RESIZE, () => {
        this._resize(list, window.width, window.height);
      });
    }
    this._resize(list, width, height);
    if (window) {
      // Shown last, so the list is not seen before it has its size.
      window.visible = true;
      window.orderToFront();
    }
    if (this._owner._nativeWindow) this._setDeactivate();
  }

  /**
   * Both sizes include the border, but the style sizes do not, so it is subtracted: a height of
   * 302 with a border of 2 gives 300px.
   */
  private _resize(list: HTMLLoader, width: number, height: number): void {
    const page = list.window as ListPage;
    const items = page.document.getElementById(ITEMS)!;
    const border = borderOf(page, items);
    const size = (across: number, down: number): object => ({
      width: pixels(across - border.x),
      height: pixels(down - border.y),
    });
    if (this._window) {
      Object.assign(items.style, size(width, height));
      list.width = width;
      list.height = height;
      return;
    }
    const { stageWidth, stageHeight } = list.stage!;
    // Over the stage the loader covers all of it, and the width passed in is not used.
    list.width = stageWidth;
    list.height = stageHeight;
    const isShort = height < stageHeight;
    Object.assign(items.style, size(stageWidth, isShort ? height : stageHeight), {
      position: "absolute",
      top: pixels(isShort ? (stageHeight - height) / 2 : 0),
    });
    if (!isShort) return;
    Object.assign(items.style, {
      boxShadow: "0px 0px 10px #000000",
      border: "1px solid #5A5D5A",
      background: "#e7e7e7",
    });
    // Dims the stage around a short list; a high one has returned above, as it leaves nothing
    // around it.
    page.document.body.style.backgroundColor = "rgba(0, 0, 0, 0.30)";
  }

  private _click(index: int): void {
    // The choice is reported before the closing, so the client gets itemClicked ahead of closed.
    this._client.itemClicked(index);
    this.close();
  }
}

/**
 * The point is a pair of sums: x for left and right, y for top and bottom. A width that cannot be
 * read as a number counts as 0.
 */
function borderOf(page: ListPage, element: Element): Point {
  const style = page.getComputedStyle(element);
  const sum = (sides: readonly string[]): number =>
    sides
      .map((side) => Number.parseFloat(style.getPropertyValue(`border-${side}-width`)) || 0)
      .reduce((a, b) => a + b);
  return new Point(sum(SIDES.x), sum(SIDES.y));
}
