/*
 * Holds the bounds, display state, visibility and ownership of one desktop window, and hands
 * changes of them to the "windows" service, which acts on the host. Owners and owned windows form
 * a tree: showing, hiding and closing run down it, while activate, maximize and restore first look
 * up the chain of owners. The stacking order is not kept here but read from the service's `order`,
 * front first, and changed through its calls. Setters check that the window is still open, store
 * the new value, tell the service and dispatch the event last, so listeners find the new state in
 * place.
 */
import {
  NativeWindowDisplayState,
  NativeWindowSystemChrome,
  NativeWindowType,
  StageDisplayState,
} from "../../display/constants";
import { Point } from "../../display/geometry/Point";
import { Rectangle } from "../../display/geometry/Rectangle";
import type { Stage } from "../../display/Stage";
import { Event } from "../../events/Event";
import { EventDispatcher } from "../../events/EventDispatcher";
import { Error } from "../../kernel/errors/Error";
import { IllegalOperationError } from "../../kernel/errors/IllegalOperationError";
import { ArgumentError } from "../../kernel/errors/topLevel";
import { register } from "../../kernel/register";
import { strict } from "../../kernel/typeTests";
import { NativeWindowBoundsEvent, NativeWindowDisplayStateEvent } from "../events";
import { service, serviceOrNull } from "../services";
import { NativeWindowInitOptions } from "./NativeWindowInitOptions";

const { NORMAL, MAXIMIZED, MINIMIZED } = NativeWindowDisplayState;
const { DISPLAY_STATE_CHANGE } = NativeWindowDisplayStateEvent;

/** A window of the desktop. Those that it owns are in front of it, and hide with it. */
export class NativeWindow extends EventDispatcher {
  title = "";
  minSize = new Point();
  alwaysInFront = false;
  readonly transparent: boolean;

  private readonly _owner: NativeWindow | null;
  private _ownedWindows: NativeWindow[] = [];
  private _isClosed = false;
  /**
   * What the host shows now, whereas _isWanted is what the program asked for. A wanted window
   * whose owner is minimized has _isWanted true and this false.
   */
  private _isVisible = false;
  /** The window stays hidden until the program first activates it. */
  private _isWanted = false;
  private _displayState: string = NORMAL;
  private _bounds = new Rectangle();
  private _maxSize = new Point(Number.POSITIVE_INFINITY, Number.POSITIVE_INFINITY);

  static {
    register(NativeWindow, "zovir.display::NativeWindow");
  }

  constructor(initOptions: NativeWindowInitOptions | null) {
    super();
    const options = strict(initOptions, NativeWindowInitOptions);
    if (options === null) Error.throwError(ArgumentError, 2007, "initOptions");
    const { systemChrome, transparent, type, owner = null } = options;
    const refuse = (reason: string): never => {
      throw new Error(`Illegal window settings.  ${reason}`);
    };
    // An unset systemChrome is not "none" either, so transparent windows must name it explicitly.
    // All refusals come before the service creates anything.
    if (systemChrome !== NativeWindowSystemChrome.NONE) {
      const rule = 'windows are only supported when systemChrome is set to "none".';
      if (transparent === true) refuse(`Transparent ${rule}`);
      if (type === NativeWindowType.LIGHTWEIGHT) refuse(`Lightweight ${rule}`);
    }
    if (owner?.closed) refuse("Owner windows cannot be closed.");
    this.transparent = Boolean(transparent);
    // Runs before _owner is set, so the service has to take the owner from the options, not from
    // the window.
    service("windows").create(this, options);
    this._owner = owner;
    if (owner === null) return;
    // Copied once; a later change on the owner does not reach this window from here.
    this.alwaysInFront = owner.alwaysInFront;
    owner.addOwnedWindow(this);
  }

  static get isSupported(): boolean {
    return serviceOrNull("windows") !== null;
  }

  get owner(): NativeWindow | null {
    return this._owner;
  }

  get closed(): boolean {
    return this._isClosed;
  }

  get displayState(): string {
    return this._displayState;
  }

  get stage(): Stage | null {
    return service("windows").stageOf(this);
  }

  get visible(): boolean {
    return this._isVisible;
  }
  set visible(value: boolean) {
    this._requireOpen();
    this._isWanted = Boolean(value);
    this._showHide(this._isWanted);
  }

  get bounds(): Rectangle {
    return this._bounds.clone();
  }
  set bounds(value: Rectangle | null) {
    const rect = strict(value, Rectangle);
    if (rect === null) Error.throwError(ArgumentError, 2007, "rect");
    const { x, y, width, height } = rect;
    this._checkChange(x, y, width, height);
    const windows = service("windows");
    // A minimized window is restored by getting a real size. With a width or height of 0 it stays
    // minimized and just takes the bounds.
    if (this._displayState !== MINIMIZED || width === 0 || height === 0) this._leaveFullScreen();
    else if (windows.restoresLater) {
      // The host reports the restored state later, so the bounds wait for that event. The listener
      // takes itself off first, so that later state changes do not apply this rect again.
      const finish = (): void => {
        this.removeEventListener(DISPLAY_STATE_CHANGE, finish);
        this._setBounds(rect);
      };
      this.addEventListener(DISPLAY_STATE_CHANGE, finish);
      this.restore();
      return;
    } else this.restore();
    this._setBounds(rect);
  }

  get x(): number {
    return this._bounds.x;
  }
  set x(value: number) {
    this._changeBounds({ x: Number(value) });
  }

  get y(): number {
    return this._bounds.y;
  }
  set y(value: number) {
    this._changeBounds({ y: Number(value) });
  }

  get width(): number {
    return this._bounds.width;
  }
  set width(value: number) {
    this._changeBounds({ width: Number(value) });
  }

  get height(): number {
    return this._bounds.height;
  }
  set height(value: number) {
    this._changeBounds({ height: Number(value) });
  }

  get maxSize(): Point {
    return this._maxSize.clone();
  }
  set maxSize(value: Point | null) {
    const size = strict(value, Point);
    if (size === null) Error.throwError(ArgumentError, 2007, "size");
    this._checkChange(size.x, size.y);
    this._maxSize = size.clone();
    const { x, y, width, height } = this._bounds;
    // Shrinks the window if it no longer fits: at 800 by 600, a maximum of 500 by 900 leads to
    // bounds of 500 by 600 at the same position.
    if (size.x >= width && size.y >= height) return;
    this.bounds = new Rectangle(x, y, Math.min(width, size.x), Math.min(height, size.y));
  }

  minimize(): void {
    this._requireOpen();
    this._leaveFullScreen();
    this._changeState(MINIMIZED);
  }

  maximize(): void {
    this._requireOpen();
    if (!this._ownersAreDisplayed()) return;
    this._leaveFullScreen();
    this._changeState(MAXIMIZED);
  }

  restore(): void {
    this._requireOpen();
    if (!this._ownersAreDisplayed()) return;
    this._leaveFullScreen();
    this._changeState(NORMAL);
  }

  activate(): void {
    this._requireOpen();
    if (!this._ownersAreDisplayed()) return;
    // Must be read before _isWanted is set. On the first activation the owned windows that were
    // held back appear too; later ones leave them as they are.
    const isFirst = !this._isWanted;
    this._isWanted = true;
    this._setVisible(true);
    service("windows").activate(this);
    if (isFirst) this._showOwned(true);
  }

  close(): void {
    if (this._isClosed) return;
    // Owned windows close first, and each leaves the list through its own CLOSE listener, hence
    // the loop over a copy.
    for (const owned of [...this._ownedWindows]) owned.close();
    // Set before the service and the listeners are called, so a nested close() returns at once and
    // CLOSE is dispatched a single time.
    this._isClosed = true;
    this._isVisible = false;
    service("windows").close(this);
    this.dispatchEvent(new Event(Event.CLOSE));
  }

  addOwnedWindow(window: NativeWindow | null): void {
    const owned = strict(window, NativeWindow)!;
    // One listener serves all owned windows: it comes with the first and goes when
    // removeOwnedWindow empties the list.
    if (this._ownedWindows.length === 0) {
      this.addEventListener(DISPLAY_STATE_CHANGE, this.displayStateChangeForOwnerWindow);
    }
    owned.addEventListener(Event.CLOSE, () => this.removeOwnedWindow(owned));
    this._ownedWindows.push(owned);
  }

  removeOwnedWindow(window: NativeWindow | null): void {
    const owned = strict(window, NativeWindow);
    this._ownedWindows = this._ownedWindows.filter((each) => each !== owned);
    if (this._ownedWindows.length > 0) return;
    this.removeEventListener(DISPLAY_STATE_CHANGE, this.displayStateChangeForOwnerWindow);
  }

  /**
   * Runs on the owner when its own state changes. Leaving the minimized state shows the owned
   * windows again, but not while this window's own owner is hidden or minimized; becoming
   * minimized hides them.
   */
  displayStateChangeForOwnerWindow(event: NativeWindowDisplayStateEvent): void {
    const owner = this._owner;
    const isFree = owner === null || owner.closed || owner._isDisplayed();
    if (event.beforeDisplayState === MINIMIZED && isFree) {
      for (const owned of this._ownedWindows) {
        if (owned._displayState === MINIMIZED) owned.minimize();
        else owned._showHide(true);
      }
    } else if (event.afterDisplayState === MINIMIZED) {
      for (const owned of this._ownedWindows) owned._showHide(false);
    }
  }

  globalToScreen(point: Point): Point {
    return new Point(point.x + this._bounds.x, point.y + this._bounds.y);
  }

  /** With all that it owns. Refused for windows that it owns itself. */
  orderInFrontOf(window: NativeWindow | null): boolean {
    const target = strict(window, NativeWindow);
    if (target === null || !this._isDisplayed() || !target._isDisplayed()) return false;
    // The chain begins with the target itself, so this also refuses to order a window in front of
    // itself.
    if (target._chain().includes(this)) return false;
    return this._moveNextTo(target, true);
  }

  /** With all that it owns. Refused for its owners. */
  orderInBackOf(window: NativeWindow | null): boolean {
    const target = strict(window, NativeWindow);
    if (target === null || !this._isDisplayed() || !target._isDisplayed()) return false;
    if (this._chain().includes(target)) return false;
    // What it owns is in front of it anyway.
    return target._chain().includes(this) || this._moveNextTo(target, false);
  }

  /** Brings its owners along, and all that they own. What is in its place already does not move. */
  orderToFront(): boolean {
    const chain = this._chain();
    const root = chain.at(-1)!;
    if (!this._isDisplayed() || root.closed) return false;
    const windows = service("windows");
    // Back to front, with the branch that leads to this window last, so this window and what it
    // owns end up foremost. Hidden and minimized windows are left out.
    const tree = root._tree(chain, false).filter((each) => each._isDisplayed());
    const front = windows.order.slice(0, tree.length).reverse();
    // Compares from the back and raises only from the first mismatch on. For a tree of O, B, A and
    // a screen showing O, A, B from back to front, index 1 is wrong, so B and then A are raised
    // and O stays.
    const firstWrong = tree.findIndex((each, i) => each !== front[i]);
    if (firstWrong >= 0) for (const each of tree.slice(firstWrong)) windows.toFront(each);
    return true;
  }

  orderToBack(): boolean {
    const chain = this._chain();
    const root = chain.at(-1)!;
    if (!this._isDisplayed() || root.closed) return false;
    const tree = root._tree(chain, true).filter((each) => each._isDisplayed());
    // Goes from front to back, so the root is sent back last and ends up behind everything. The
    // branch of this window lies right in front of it, behind its siblings.
    for (const each of tree.reverse()) service("windows").toBack(each);
    return true;
  }

  private _isDisplayed(): boolean {
    return !this._isClosed && this._isVisible && this._displayState !== MINIMIZED;
  }

  private _ownersAreDisplayed(): boolean {
    return this._chain().every((each) => each === this || each._isDisplayed());
  }

  private _requireOpen(): void {
    if (this._isClosed) Error.throwError(IllegalOperationError, 3200);
  }

  /**
   * NaN is refused before the check for a closed window, so it gives error 2004 even on a closed
   * one. Infinity passes, as maxSize needs it.
   */
  private _checkChange(...values: readonly number[]): void {
    if (values.some(Number.isNaN)) Error.throwError(ArgumentError, 2004);
    this._requireOpen();
  }

  private _changeBounds(change: { x?: number; y?: number; width?: number; height?: number }): void {
    this._checkChange(...Object.values(change));
    const { x, y, width, height } = { ...boundsOf(this._bounds), ...change };
    if (this._displayState === MINIMIZED && width !== 0 && height !== 0) this.restore();
    else this._leaveFullScreen();
    this._setBounds(new Rectangle(x, y, width, height));
  }

  private _setBounds(rect: Rectangle): void {
    const before = this._bounds;
    // Replaces the rectangle instead of altering it, so `before` still holds the old values for
    // the event.
    this._bounds = rect.clone();
    service("windows").setBounds(this, this._bounds);
    // One event covers both kinds of change: RESIZE if the size differs, even when the position
    // does too, otherwise MOVE, even if nothing differs.
    const isResized = before.width !== rect.width || before.height !== rect.height;
    const { RESIZE, MOVE } = NativeWindowBoundsEvent;
    const type = isResized ? RESIZE : MOVE;
    this.dispatchEvent(new NativeWindowBoundsEvent(type, false, false, before, this.bounds));
  }

  private _leaveFullScreen(): void {
    const stage = this.stage;
    if (stage && stage.displayState !== StageDisplayState.NORMAL) {
      stage.displayState = StageDisplayState.NORMAL;
    }
  }

  private _changeState(state: string): void {
    const before = this._displayState;
    if (state === before) return;
    const { DISPLAY_STATE_CHANGING } = NativeWindowDisplayStateEvent;
    const tell = (type: string, cancelable: boolean): boolean =>
      this.dispatchEvent(new NativeWindowDisplayStateEvent(type, true, cancelable, before, state));
    // A listener that cancels this first event stops the change before the field or the host is
    // touched. The second event cannot be cancelled.
    if (!tell(DISPLAY_STATE_CHANGING, true)) return;
    this._displayState = state;
    service("windows").setState(this, state);
    tell(DISPLAY_STATE_CHANGE, false);
  }

  private _setVisible(isVisible: boolean): void {
    if (isVisible === this._isVisible) return;
    this._isVisible = isVisible;
    service("windows").show(this, isVisible);
  }

  /** Shows or hides it with its owner, and what it owns with it. */
  private _showHide(isShown: boolean): void {
    // Being shown by the owner is not enough: a window that the program never activated, or has
    // hidden itself, stays hidden.
    const isVisible = this._isWanted && isShown;
    if (isVisible === this._isVisible) return;
    const owner = this._owner;
    // The frontmost displayed sibling. The window is placed in front of it, or right in front of
    // the owner if there is none, so it returns as the foremost of its owner's windows.
    const sibling = owner?._ownedFrontToBack().find((each) => each !== this && each._isDisplayed());
    this._setVisible(isVisible);
    if (isVisible && owner) service("windows").place(this, true, sibling ?? owner);
    this._showOwned(isVisible);
  }

  private _showOwned(isShown: boolean): void {
    for (const owned of this._ownedWindows) {
      // Minimized ones are skipped in both directions, since they are not on display and come back
      // by their own restore().
      if (owned._displayState !== MINIMIZED) owned._showHide(isShown);
    }
  }

  /** Itself and its owners, up to the first one that is closed. */
  private _chain(): NativeWindow[] {
    const chain: NativeWindow[] = [this];
    // A closed owner is still added and then ends the walk. It therefore makes
    // _ownersAreDisplayed() false, and the order methods see it as a closed root.
    for (let at: NativeWindow = this; at._owner !== null && !at.closed; at = at._owner) {
      chain.push(at._owner);
    }
    return chain;
  }

  private _ownedFrontToBack(): NativeWindow[] {
    const { order } = service("windows");
    const placeOf = (window: NativeWindow): number => {
      const place = order.indexOf(window);
      // A window that the service does not list sorts behind all listed ones.
      return place < 0 ? order.length : place;
    };
    return [...this._ownedWindows].sort((a, b) => placeOf(a) - placeOf(b));
  }

  /** From back to front. Of its branches, the one on the chain comes first or last. */
  private _tree(chain: readonly NativeWindow[], chainIsBehind: boolean): NativeWindow[] {
    const owned = this._ownedFrontToBack().reverse();
    // Given an empty chain, all branches count as others and simply keep their present stacking.
    const onChain = owned.filter((each) => chain.includes(each));
    const others = owned.filter((each) => !chain.includes(each));
    const branches = chainIsBehind ? [...onChain, ...others] : [...others, ...onChain];
    return [this, ...branches.flatMap((each) => each._tree(chain, chainIsBehind))];
  }

  /** Moves the branches that part below the nearest owner of both, each as a whole. */
  private _moveNextTo(target: NativeWindow, isInFront: boolean): boolean {
    const windows = service("windows");
    // Starts from this window, so the first match is the nearest shared owner, possibly the target
    // itself. Windows of separate trees share none and get null.
    const common = this._chain().find((each) => target._chain().includes(each)) ?? null;
    // The frontmost window of the target's branch when moving in front, the rearmost when moving
    // behind, so that the branch is not split.
    const goal = target._branchBelow(common).at(isInFront ? 0 : -1);
    const moved = this._branchBelow(common);
    // Each window is placed next to the same goal, between it and the one before. Going front to
    // back in front of the goal, and back to front behind it, thus keeps the branch's inner order:
    // P, Q before T gives P T, then P Q T.
    if (!isInFront) moved.reverse();
    // Stops at the first placement the service refuses and returns false; windows placed until
    // then stay where they are.
    return goal !== undefined && moved.every((each) => windows.place(each, isInFront, goal));
  }

  /** Front to back; the common owner stands for itself alone. */
  private _branchBelow(common: NativeWindow | null): NativeWindow[] {
    if (this === common) return [this];
    const chain = this._chain();
    // The last window before the common owner: in the chain A, B, C with C in common, it is B, and
    // all that B owns moves with it.
    const top = common === null ? chain.at(-1)! : chain[chain.indexOf(common) - 1];
    const branch = top._tree([], false);
    return service("windows").order.filter((each) => branch.includes(each));
  }
}

/**
 * Spreading a Rectangle directly would copy its own properties only and miss accessors of its
 * class; reading the four by name works for both.
 */
function boundsOf({
  x,
  y,
  width,
  height,
}: Rectangle): Record<"x" | "y" | "width" | "height", number> {
  return { x, y, width, height };
}
