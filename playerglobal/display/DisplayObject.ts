/*
 * Gives programs the public face of a shown object and passes the work on to its internal, which
 * holds matrix, parent, stage, filters and dirty bits. Getters mostly read the internal or hand
 * out copies; setters check the value, store it and mark what must be redrawn. Events climb
 * through the parents, and listeners are also entered in broadcast lists. The internal must exist
 * before nearly anything else is called, so it is attached either by the constructor or earlier by
 * the allocating function at the end.
 */
import type { Event } from "../events/Event";
import { EventDispatcher, unused } from "../events/EventDispatcher";
import { dispatchThroughTree, type TreeDispatcher } from "../events/treeDispatch";
import { BitmapFilter } from "../filters/BitmapFilter";
import { Shader } from "../filters/kernels/Shader";
import { allocate } from "../kernel/AS3Object";
import type { int } from "../kernel/numbers";
import { register } from "../kernel/register";
import { strict } from "../kernel/typeTests";
import { IBitmapDrawable } from "../render/bitmap/IBitmapDrawable";
import type { IFilter } from "../swf/data/filters/IFilter";
import type { SWFSoundEngine } from "../swf/instance/SWFSoundEngine";
import { broadcastLists, joinBroadcast, leaveBroadcast } from "./broadcast";
import type { DisplayObjectContainer } from "./DisplayObjectContainer";
import { getBlendMode, setBlendMode } from "./engine/blendMode";
import { DisplayObjectInternal } from "./engine/DisplayObjectInternal";
import { findCommonParent, hitTestAlone } from "./engine/hitTest";
import {
  getScaleX,
  getScaleY,
  setHeight,
  setRotation,
  setScaleX,
  setScaleY,
  setWidth,
  setX,
  setY,
  toLocal,
  toStage,
  toSurface,
} from "./engine/transforms";
import { extras } from "./extras";
import { Dirty, Edited } from "./geometry/changes";
import { Matrix } from "./geometry/Matrix";
import { Point } from "./geometry/Point";
import { cleaned } from "./geometry/precision";
import { Rectangle } from "./geometry/Rectangle";
import type { Transform } from "./geometry/Transform";
import type { TransformTarget } from "./geometry/TransformTarget";
import type { LoaderInfo } from "./LoaderInfo";
import { pointer } from "./pointer";
import type { Stage } from "./Stage";

/**
 * Shared by all objects to spare allocations. What it holds lasts only until the next use, so
 * callers read the numbers at once and never hand the point out.
 */
const scratchPoint = new Point();
/**
 * Reused by each placement and never shortened, so only the entries below the passed count are
 * valid.
 */
const newFilters: BitmapFilter[] = [];

/** Base of everything that can be shown. The work is done by its `__internal`. */
export class DisplayObject extends EventDispatcher implements TransformTarget, TreeDispatcher {
  /** Made before the constructor runs: a timeline places objects first and constructs them then. */
  __internal!: DisplayObjectInternal;
  __name!: string | null;

  static {
    const fields = DisplayObject.prototype as { __internal: DisplayObjectInternal | null };
    // Null on the prototype lets __attachInternal see that nothing is attached yet. A field
    // initialiser would run in the constructor and wipe out an internal made earlier.
    fields.__internal = null;
    DisplayObject.prototype.__name = null;
    register(DisplayObject, "zovir.display::DisplayObject", { implements: [IBitmapDrawable] });
  }

  constructor() {
    super();
    // Keeps an internal that was attached before construction, along with the place and parent it
    // may have been given.
    this.__attachInternal();
  }

  // Place and size, in the parent's space.

  get x(): number {
    return this.__internal.__matrix.tx;
  }
  set x(value: number) {
    setX(this.__internal, Number(value));
  }

  get y(): number {
    return this.__internal.__matrix.ty;
  }
  set y(value: number) {
    setY(this.__internal, Number(value));
  }

  get scaleX(): number {
    return getScaleX(this.__internal);
  }
  set scaleX(value: number) {
    setScaleX(this.__internal, Number(value));
  }

  get scaleY(): number {
    return getScaleY(this.__internal);
  }
  set scaleY(value: number) {
    setScaleY(this.__internal, Number(value));
  }

  /** In degrees, clockwise. */
  get rotation(): number {
    return this.__internal.__rotation;
  }
  set rotation(value: number) {
    setRotation(this.__internal, Number(value));
  }

  /**
   * Measures the content as it lies in the parent's space, so rotation counts: content of 100 by
   * 50, turned by 90 degrees, is 50 wide. The numbers are read right after the release, and no
   * other rectangle may be taken from the pool in between.
   */
  get width(): number {
    const bounds = this.__getOuterBounds();
    Rectangle.__pool.release(bounds);
    return bounds.width;
  }
  set width(value: number) {
    setWidth(this.__internal, Number(value));
  }

  get height(): number {
    const bounds = this.__getOuterBounds();
    Rectangle.__pool.release(bounds);
    return bounds.height;
  }
  set height(value: number) {
    setHeight(this.__internal, Number(value));
  }

  get transform(): Transform {
    return this.__internal.__createTransform();
  }
  /**
   * Takes over the matrix and colours of the given transform; the transform object itself is not
   * kept.
   */
  set transform(value: Transform) {
    const own = this.__internal.__createTransform();
    own.matrix = value.matrix;
    own.colorTransform = value.colorTransform;
  }

  get scrollRect(): Rectangle | null {
    return this.__internal._scrollRect?.clone() ?? null;
  }
  set scrollRect(value: Rectangle | null) {
    const internal = this.__internal;
    const window = strict(value, Rectangle);
    if (window === null && internal._scrollRect === null) return;
    // An equal window changes nothing on screen, so the cache and the dirty bits are left alone.
    if (window !== null && internal._scrollRect?.__equals(window)) return;
    // Stored as a copy, as the getter also answers one. Changing a rectangle afterwards has no
    // effect until it is set again.
    internal._scrollRect = window?.clone() ?? null;
    internal.__setNeedCache();
    internal.__setDirty(Dirty.TRANSFORM | Dirty.CONTENT);
  }

  get scale9Grid(): Rectangle | null {
    return this.__internal._scale9Grid?.clone() ?? null;
  }
  set scale9Grid(value: Rectangle | null) {
    const internal = this.__internal;
    internal._scale9Grid = strict(value, Rectangle)?.clone() ?? null;
    internal.__setDirty(Dirty.TRANSFORM | Dirty.CONTENT);
  }

  // Look.

  get alpha(): number {
    return this.__internal.__createTransform()._colorTransform.alphaMultiplier;
  }
  set alpha(value: number) {
    const internal = this.__internal;
    const color = internal.__createTransform()._colorTransform;
    const alpha = cleaned(Number(value));
    // The comparison uses the cleaned number, since that is what was stored. An unchanged alpha
    // returns before the edit is noted.
    if (alpha === color.alphaMultiplier) return;
    color.alphaMultiplier = alpha;
    internal.__edited |= Edited.COLOR;
    internal.__colorChanged();
    internal.__setDirty(Dirty.LOOK);
  }

  get visible(): boolean {
    return this.__internal.__visible;
  }
  set visible(value: boolean) {
    const internal = this.__internal;
    // Noted even when the value stays the same, unlike with alpha: setting visible to true on a
    // visible object still counts as an edit.
    internal.__edited |= Edited.VISIBLE;
    if (internal.__visible === Boolean(value)) return;
    internal.__visible = Boolean(value);
    internal.__setDisableDraw();
    internal.__setDirty(Dirty.LOOK);
  }

  get blendMode(): string {
    return getBlendMode(this.__internal);
  }
  set blendMode(value: string) {
    setBlendMode(this.__internal, value);
  }

  /** Used with the blend mode "shader". */
  set blendShader(value: Shader | null) {
    this.__internal.__blendShader = strict(value, Shader);
    this.__internal.__setNeedCache();
    this.__internal.__setDirty(Dirty.CONTENT);
  }

  get cacheAsBitmap(): boolean {
    return this.__internal._cacheAsBitmap;
  }
  set cacheAsBitmap(value: boolean) {
    const internal = this.__internal;
    if (internal._cacheAsBitmap === Boolean(value)) return;
    internal._cacheAsBitmap = Boolean(value);
    internal.__setNeedCache();
    internal.__setDirty(Dirty.CONTENT);
  }

  /** Copies: a changed filter takes effect when the list is set again. */
  get filters(): BitmapFilter[] {
    const copies = this.__internal.__filters?.map((filter) => filter.clone()) ?? [];
    return copies.filter((copy) => copy !== null);
  }
  set filters(value: readonly BitmapFilter[] | null) {
    // Null entries are dropped, and null instead of a list means no filters.
    const list = (value ?? []).filter((filter) => strict(filter, BitmapFilter) !== null);
    // Records that the program chose the filters; __setSWFFilters does not set this bit.
    this.__internal.__edited |= Edited.FILTERS;
    this.__internal.__setFilters(list, list.length);
  }

  get mask(): DisplayObject | null {
    return this.__internal.__mask;
  }
  set mask(value: DisplayObject | null) {
    this.__internal.__setMask(strict(value, DisplayObject));
  }

  // Place in the tree. While an object leaves, it still answers what it is leaving.

  get name(): string | null {
    return this.__name;
  }
  set name(value: string | null) {
    this.__name = value === null ? null : String(value);
  }

  get parent(): DisplayObjectContainer | null {
    // The second part answers for an object that is just leaving, when its parent is already
    // cleared.
    return this.__internal.__parent ?? this.__internal.__disposableParent;
  }

  get stage(): Stage | null {
    return this.__internal._stage ?? this.__internal.__disposableStage;
  }

  /** The topmost object of the file that this one belongs to. */
  get root(): DisplayObject | null {
    let top: DisplayObject = this;
    // Climbs to the nearest object with loader info, itself included. From a shape inside a clip
    // inside a file's main object, it passes the first two and answers the third.
    while (top.__internal._loaderInfo === null) {
      // The stage is its own root. Without this test the climb would go on past it and end in
      // null.
      if (top === top.__internal._stage) return top;
      const above = top.__eventParent;
      // The chain ends without a stage or loader info, so the object has no root.
      if (above === null) return null;
      top = above;
    }
    return top;
  }

  get loaderInfo(): LoaderInfo | null {
    // Null when there is no root, and also when the root is a stage without loader info.
    return this.root?.__internal._loaderInfo ?? null;
  }

  get accessibilityProperties(): unknown {
    return this.__internal.__accessibilityProperties;
  }
  set accessibilityProperties(value: unknown) {
    this.__internal.__accessibilityProperties = value;
  }

  // Questions of place. Points are in stage coordinates.

  get mouseX(): number {
    // The shared point is safe to use here because only its number leaves the method.
    return this.__internal.__globalToLocal(pointer, scratchPoint).x;
  }

  get mouseY(): number {
    return this.__internal.__globalToLocal(pointer, scratchPoint).y;
  }

  globalToLocal(point: Point): Point {
    // Answers a new point, since the caller may keep it.
    return this.__internal.__globalToLocal(strict(point, Point)!, new Point());
  }

  localToGlobal(point: Point): Point {
    return this.__localToGlobal(strict(point, Point)!, new Point());
  }

  /** Fills the rectangle, where one is given, in place of a new one. */
  getBounds(targetCoordinateSpace: TransformTarget | null, result?: Rectangle | null): Rectangle {
    const space = strict(targetCoordinateSpace, DisplayObject);
    const bounds = result ?? new Rectangle();
    // In its own space the object needs no matrix, so the pooled ones are not touched.
    if (space === null || space === this) {
      return this.__internal.__measure(null, bounds).__validate();
    }
    // Leads from this object to the stage and from there back into the target space. With plain
    // shifts, an object at 30 and a target at 10 give 30 - 10 = 20. Both transforms are copied
    // first, because inverting and joining would otherwise change the ones the internals keep.
    const matrix = Matrix.__pool.get().__copyFrom(space.__internal.__getRenderTransform());
    matrix.invert();
    const way = Matrix.__pool.get().__copyFrom(this.__internal.__getRenderTransform());
    // The window stays where it is, whatever part of the content it shows.
    const window = this.__internal._scrollRect;
    // Comes before the target's matrix is joined, as the window is given in this object's own
    // coordinates.
    if (window !== null) way.__translateTransformed(window.x, window.y);
    this.__internal.__measure(way.__concat(matrix), bounds);
    // Both matrices go back only after measuring, which still reads them.
    Matrix.__pool.release(matrix);
    Matrix.__pool.release(way);
    return bounds.__validate();
  }

  getRect(targetCoordinateSpace: DisplayObject | null): Rectangle {
    return this.getBounds(targetCoordinateSpace);
  }

  /** Whether the bounds of the two objects meet. */
  hitTestObject(obj: DisplayObject): boolean {
    const other = strict(obj, DisplayObject);
    return other !== null && this.__meets(other);
  }

  hitTestPoint(x: number, y: number, shapeFlag = false): boolean {
    // Takes the point from stage to surface coordinates, which the hit test works in. The result
    // is used at once, before the shared point can change.
    const point = toSurface(this.__internal, scratchPoint.__setTo(Number(x), Number(y)));
    return hitTestAlone(this.__internal, point.x, point.y, Boolean(shapeFlag));
  }

  // Events.

  override addEventListener<E extends Event = Event>(
    type: string,
    listener: (event: E) => unknown,
    useCapture = false,
    priority: int = 0,
    useWeakReference = false,
  ): void {
    super.addEventListener(type, listener, useCapture, priority, useWeakReference);
    // Enters the object in the broadcast lists as well, so that events sent to everyone at once
    // can find it without a walk through the tree.
    joinBroadcast(type, this, useCapture, priority | 0, useWeakReference);
  }

  override removeEventListener<E extends Event = Event>(
    type: string,
    listener: (event: E) => unknown,
    useCapture = false,
  ): void {
    super.removeEventListener(type, listener, useCapture);
    // Other listeners for the same type may remain, perhaps for the other phase, so the object
    // leaves the broadcast only with the last one.
    if (!this.__hasEventListener(type)) leaveBroadcast(type, this);
  }

  override removeEventListeners(type: string | null = null): void {
    this.__dropListeners(type);
  }

  /** Whether the object or one that contains it listens. */
  override willTrigger(type: string): boolean {
    // Follows __eventParent and so still asks the former containers of an object that is leaving.
    for (let at: DisplayObject | null = this; at !== null; at = at.__eventParent) {
      if (at.__hasEventListener(type)) return true;
    }
    return false;
  }

  override toString(): string {
    return "[object DisplayObject]";
  }

  override __send(event: Event): boolean {
    // The answer of unused may be another event than the one passed in, so the result below is
    // read from the event that was sent.
    const sent = unused(event);
    this.__dispatch(sent);
    // False when a listener prevented the default or the sending failed.
    return !(sent._failure || sent._prevented);
  }

  get __eventParent(): DisplayObject | null {
    return this.__internal.__parent ?? this.__internal.__disposableParent;
  }

  /** Sends an event through the tree; answers false when it was stopped before it bubbled. */
  __dispatch(event: Event): boolean {
    return dispatchThroughTree(this, event);
  }

  /** Takes the pointer events of the stage. */
  __dispatchMouse(event: Event): boolean {
    return dispatchThroughTree(this, event);
  }

  __dropListeners(type: string | null): void {
    // An object without listeners has joined no broadcast, so there is nothing to leave either.
    if (this._eventListeners === null) return;
    if (type) this._eventListeners.delete(type);
    else this._eventListeners = null;
    // Has to follow the removal above in both cases: an object left in a list would still be
    // visited for events it no longer hears.
    if (type) leaveBroadcast(type, this);
    else for (const each of broadcastLists.keys()) leaveBroadcast(each, this);
  }

  // For the engine.

  __attachInternal(): void {
    // Creates the internal once; later calls keep it. The call goes to the subclass's
    // __createInternal, which may run before any constructor and so must not count on fields set
    // there.
    (this as { __internal: DisplayObjectInternal | null }).__internal ??= this.__createInternal();
  }

  /** Each kind of object has its kind of internal. */
  __createInternal(): DisplayObjectInternal {
    return new DisplayObjectInternal(this);
  }

  __setDirty(bits: number): void {
    this.__internal.__setDirty(bits);
  }

  /** Names the object through which this one is drawn while it hangs under no parent. */
  __setRenderParent(object: DisplayObject | null): void {
    this.__internal.__renderParent = object;
    // The world transform was worked out through the former render parent and must be computed
    // again.
    this.__internal.__setWorldTransformInvalid();
  }

  __broadcastSetParent(parent: DisplayObjectContainer | null, silent = false): void {
    this.__internal.__broadcastSetParent(parent, silent);
  }

  /** `isPart`: as a part of a button or a morph shape. */
  __broadcastSetStage(stage: Stage | null, isPart: boolean, silent = false): void {
    this.__internal.__broadcastSetStage(stage, isPart, silent);
  }

  /** Before "addedToStage": lets a timeline that stopped off the stage catch up. */
  __restoreTimeline(): void {}

  __stopAllMovieClips(unload: boolean, swfUID: number): void {
    this.__internal.__stopAllMovieClips(unload, swfUID);
  }

  /** Learns how many frames the timelines above have. */
  __concatTotalFrames(frames: number): void {
    // Own frames plus those above: 20 here under timelines with 30 in all give 50.
    this.__internal._concatenatedTotalFrames = this.__internal._totalFrames + frames;
  }

  __getSoundEngine(): SWFSoundEngine | null {
    // Made on first demand. While no maker of sound engines is present the answer is null, and the
    // next call asks again.
    this.__internal._soundEngine ??= extras.soundEngine?.() ?? null;
    return this.__internal._soundEngine;
  }

  /** Takes the filters of a placement; null takes away all. */
  __setSWFFilters(records: readonly IFilter[] | null): void {
    let count = 0;
    // Fills the shared list from the front, leaving out empty filters. After three filters, a
    // placement with one overwrites the first entry and passes the count 1, so the two old ones
    // are ignored.
    for (const { filter } of records ?? []) if (filter !== null) newFilters[count++] = filter;
    this.__internal.__setFilters(newFilters, count);
  }

  /** Puts the stage coordinates of a point of this object into `out`. */
  __localToGlobal(point: Point, out: Point): Point {
    return toStage(this.__internal, point, out);
  }

  __globalToLocal(point: Point, out: Point): Point {
    return this.__internal.__globalToLocal(point, out);
  }

  /** Without regard to scrolling. */
  __globalToLocal__world(point: Point, out: Point): Point {
    // Uses the world transform, while __globalToLocal leaves the choice of transform to the
    // internal.
    return toLocal(this.__internal, this.__internal.__getWorldTransform(), point, out);
  }

  /** The bounds in the parent's space, in a pooled rectangle. */
  private __getOuterBounds(): Rectangle {
    const internal = this.__internal;
    // The rectangle comes from the pool, and the caller must release it.
    return internal.__measure(internal.__matrix, Rectangle.__pool.get()).__validate();
  }

  private __meets(other: DisplayObject): boolean {
    const a = this.__internal;
    const b = other.__internal;
    // An object without a parent meets nothing, not even itself.
    if (a.__parent === null || b.__parent === null) return false;
    // Bounds can be compared only when both are measured in one space. The nearest shared parent
    // supplies it, and without one this object's own space serves for both.
    const space = findCommonParent(a, b)?.__external ?? this;
    const own = this.getBounds(space, Rectangle.__pool.get());
    const others = other.getBounds(space, Rectangle.__pool.get());
    const result = own.__intersects(others);
    // Given back only after the comparison; had the first been released before measuring the
    // second, the pool could hand out the same rectangle twice.
    Rectangle.__pool.release(own);
    Rectangle.__pool.release(others);
    return result;
  }
}

/** An object that can be placed already, though its constructor has not run. */
export function allocateDisplayObject<T extends DisplayObject>(cls: { readonly prototype: T }): T {
  // Creates the object without running its constructor, so only prototype defaults are there. The
  // internal follows at once, which makes placing possible, and the constructor keeps it when it
  // runs later.
  const self = allocate(cls);
  self.__attachInternal();
  return self;
}
