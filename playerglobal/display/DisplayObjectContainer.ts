/*
 * Checks what a program asks of a list of children, then hands the change on. The list lies in the
 * engine half, __internal, and holds engine halves, so lookups cross over by __internal on the way
 * in and by __external on the way out. Methods that change the list check their arguments first
 * and then go through __addChildAt, __removeChildAt or __swapChildrenAt. The checks take their
 * bounds from numChildren, while the walks that pass frame counts or a stop down the tree read the
 * length field directly.
 */
import { Error } from "../kernel/errors/Error";
import { ArgumentError, RangeError, TypeError } from "../kernel/errors/topLevel";
import { int } from "../kernel/numbers";
import { register } from "../kernel/register";
import { strict } from "../kernel/typeTests";
import { addChild, removeChild, swapChildren } from "./childList";
import { DisplayObject } from "./DisplayObject";
import { DisplayObjectContainerInternal } from "./engine/DisplayObjectContainerInternal";
import { toSurface } from "./engine/transforms";
import { extras } from "./extras";
import { Point } from "./geometry/Point";
import { InteractiveObject } from "./InteractiveObject";

/** Keeps an ordered list of children, the lowest first. */
export class DisplayObjectContainer extends InteractiveObject {
  declare __internal: DisplayObjectContainerInternal;
  _tabChildren!: boolean;

  static {
    DisplayObjectContainer.prototype._tabChildren = true;
    register(DisplayObjectContainer, "zovir.display::DisplayObjectContainer");
  }

  get numChildren(): int {
    return this.__internal._childrenLength;
  }

  get mouseChildren(): boolean {
    return this.__internal._mouseChildren;
  }
  set mouseChildren(value: boolean) {
    this.__internal._mouseChildren = Boolean(value);
  }

  get tabChildren(): boolean {
    return this._tabChildren;
  }
  set tabChildren(value: boolean) {
    this._tabChildren = Boolean(value);
  }

  /** The static texts of the children. */
  get textSnapshot(): object | null {
    return extras.textSnapshot?.(this) ?? null;
  }

  addChild<T extends DisplayObject>(child: T): T {
    this.__checkNewChild(child);
    this.__addChildAt(child, this.numChildren, false, false);
    return child;
  }

  addChildAt<T extends DisplayObject>(child: T, index: int): T {
    this.__checkNewChild(child);
    const place = int(index);
    // The count itself is a valid place here and means the end: with three children, 0 to 3 are
    // accepted, while __checkIndex accepts 0 to 2.
    if (place < 0 || place > this.numChildren) Error.throwError(RangeError, 2006);
    this.__addChildAt(child, place, false, false);
    return child;
  }

  removeChild<T extends DisplayObject>(child: T): T {
    // getChildIndex throws for null and for an object that is not in this list, so no removal
    // starts with a negative index.
    this.__removeChildAt(this.getChildIndex(child), false, false);
    return child;
  }

  removeChildAt(index: int): DisplayObject {
    this.__checkIndex(int(index));
    return this.__removeChildAt(int(index), false, false)!;
  }

  /** Without an end index, up to the last child. */
  removeChildren(beginIndex: int = 0, endIndex: int = int.MAX_VALUE): void {
    const count = this.numChildren;
    const begin = int(beginIndex);
    const end = int(endIndex) === int.MAX_VALUE ? count - 1 : int(endIndex);
    // Comes before the range check, so an empty container or a begin past the last child ends
    // quietly: with three children, removeChildren(3) does nothing, while removeChildren(-1)
    // throws.
    if (count === 0 || begin > count - 1) return;
    if (end < begin || begin < 0 || end > count) Error.throwError(RangeError, 2006);
    // Each removal moves the later children down one place, so the index stays at begin: 1 to 3 of
    // five children takes index 1 three times and leaves the old 0 and 4.
    for (let i = begin; i <= end; i++) this.__removeChildAt(begin, false, false);
  }

  getChildIndex(child: DisplayObject): int {
    const object = strict(child, DisplayObject);
    if (object === null) Error.throwError(TypeError, 2007, "child");
    const index = this.__internal.__indexOf(object.__internal);
    if (index < 0) Error.throwError(ArgumentError, 2025);
    return index;
  }

  setChildIndex(child: DisplayObject, index: int): void {
    // Called for its errors only. Moving uses the same step as adding, so without this call an
    // object from elsewhere would be added here instead of refused.
    this.getChildIndex(child);
    this.__checkIndex(int(index));
    this.__addChildAt(child, int(index), false, false);
  }

  getChildAt(index: int): DisplayObject {
    this.__checkIndex(int(index));
    return this.__internal._children![int(index)].__external;
  }

  getChildByName(name: string): DisplayObject | null {
    // Asked for their number, a timeline that stands still brings its children up to date.
    const count = this.numChildren;
    const { _children } = this.__internal;
    // The list may still be null when the count is 0; the loop then never touches it. Of several
    // children with the same name, the lowest is returned.
    for (let i = 0; i < count; i++) {
      if (_children![i].__external.__name === name) return _children![i].__external;
    }
    return null;
  }

  /** All objects that lie there, the lowest first; the point is in stage coordinates. */
  getObjectsUnderPoint(point: Point): DisplayObject[] {
    // Works on a copy, so the caller's point keeps its values whatever the conversion writes.
    const { x, y } = toSurface(this.__internal, strict(point, Point)!.clone());
    const hits: DisplayObject[] = [];
    this.__internal.__hitTest(x, y, true, hits, false, this.__internal);
    return hits.reverse();
  }

  areInaccessibleObjectsUnderPoint(_point: Point): boolean {
    return false;
  }

  /** A container contains itself. */
  contains(child: DisplayObject): boolean {
    const object = strict(child, DisplayObject);
    return object !== null && this.__contains(object);
  }

  swapChildren(child1: DisplayObject, child2: DisplayObject): void {
    const first = strict(child1, DisplayObject);
    const second = strict(child2, DisplayObject);
    if (first === null) Error.throwError(TypeError, 2007, "child1");
    if (second === null) Error.throwError(TypeError, 2007, "child2");
    this.__swapChildrenAt(this.getChildIndex(first), this.getChildIndex(second));
  }

  swapChildrenAt(index1: int, index2: int): void {
    this.__checkIndex(int(index1));
    this.__checkIndex(int(index2));
    this.__swapChildrenAt(int(index1), int(index2));
  }

  /** Stops the timelines of the container and of all that it holds. */
  stopAllMovieClips(_unload = false): void {
    this.__stopAllMovieClips(false, -1);
  }

  override toString(): string {
    return "[object DisplayObjectContainer]";
  }

  // All changes of the list pass through these three, which timelines override.

  __addChildAt(
    child: DisplayObject,
    index: number,
    silent = false,
    toMaskLayer = false,
  ): DisplayObject {
    return addChild(this, child, index, silent, toMaskLayer);
  }

  __removeChildAt(index: number, silent = false, keepStage = false): DisplayObject | null {
    return removeChild(this, index, silent, keepStage);
  }

  __swapChildrenAt(index1: number, index2: number): void {
    swapChildren(this.__internal, index1, index2);
  }

  /** While an object leaves, it still counts: its events pass those whom it leaves. */
  __contains(object: DisplayObject): boolean {
    // Climbs from the object instead of searching downwards, so the cost depends on the depth of
    // the object and not on the size of the tree.
    for (let at: DisplayObject | null = object; at !== null; at = at.__eventParent) {
      if (at === this) return true;
    }
    return false;
  }

  override __concatTotalFrames(frames: number): void {
    const internal = this.__internal;
    const sum = internal._totalFrames + frames;
    // An unchanged sum ends the walk for the whole branch. With 10 frames here and 5 above, the
    // sum is 15, and a child container of 1 frame then stores 16; a second call with 5 stops here
    // and does not reach children added in between.
    if (sum === internal._concatenatedTotalFrames) return;
    internal._concatenatedTotalFrames = sum;
    for (let i = 0; i < internal._childrenLength; i++) {
      internal._children![i].__external.__concatTotalFrames(sum);
    }
  }

  override __stopAllMovieClips(unload: boolean, swfUID: number): void {
    const internal = this.__internal;
    for (let i = 0; i < internal._childrenLength; i++) {
      internal._children![i].__external.__stopAllMovieClips(unload, swfUID);
    }
    super.__stopAllMovieClips(unload, swfUID);
  }

  override __createInternal(): DisplayObjectContainerInternal {
    return new DisplayObjectContainerInternal(this);
  }

  private __checkIndex(index: number): void {
    if (index < 0 || index >= this.numChildren) Error.throwError(RangeError, 2006);
  }

  /** A tree that holds itself could never be drawn. */
  private __checkNewChild(child: DisplayObject): void {
    const object = strict(child, DisplayObject);
    if (object === null) Error.throwError(TypeError, 2007, "child");
    // Must come before the test below: a container contains itself, so adding it to itself would
    // otherwise give error 2150 instead of 2024.
    if (object === this) Error.throwError(ArgumentError, 2024);
    if (object instanceof DisplayObjectContainer && object.__contains(this)) {
      Error.throwError(ArgumentError, 2150);
    }
  }
}
