import type { BitmapFilter } from "../../filters/BitmapFilter";
import type { Shader } from "../../filters/kernels/Shader";
import type { BitmapData } from "../../render/bitmap/BitmapData";
import type { CacheDisplayObject } from "../../render/cache/CacheDisplayObject";
import type { CacheDisplayObjectDetails } from "../../render/cache/CacheDisplayObjectDetails";
import { noteChange } from "../../render/pictureChanges";
import type { WebGLContext2D } from "../../render/WebGLContext2D";
import type { SWFSoundEngine } from "../../swf/instance/SWFSoundEngine";
import type { DisplayObject } from "../DisplayObject";
import type { DisplayObjectContainer } from "../DisplayObjectContainer";
import { Matrix } from "../geometry/Matrix";
import type { Point } from "../geometry/Point";
import type { Rectangle } from "../geometry/Rectangle";
import { Transform } from "../geometry/Transform";
import type { Graphics } from "../graphics/Graphics";
import type { LoaderInfo } from "../LoaderInfo";
import type { Stage } from "../Stage";
import { attachToParent, attachToStage, countFile, stopObject } from "./attachment";
import { releaseBitmapCache } from "./bitmapCache";
import { addFilterMargins, addGraphicsBounds, Margins, measure } from "./bounds";
import { releaseContentCache } from "./contentCache";
import type { DisplayObjectContainerInternal } from "./DisplayObjectContainerInternal";
import type { DisplayObjectStats } from "./DisplayObjectStats";
import { clearDirty, setDirty } from "./dirty";
import { drawBitmapCache, drawClipped, drawGraphics, isSmooth, updateLook } from "./draw";
import { drawMaskCache, drawMaskGraphics } from "./drawMask";
import { setFilters } from "./filterList";
import { type Hits, hitSingle, hitsGraphics, hitsScrollRect } from "./hitTest";
import {
  emptyMaskingLayer,
  isAtStage,
  needsCache,
  predrawMask,
  setDisableDraw,
  setMask,
  setTimelineMask,
} from "./masks";
import { finishPredraw, isClipped, lookForShadows, predrawGraphics, scopeFlags } from "./predraw";
import { readTransform, toLocal, updateTransforms } from "./transforms";

export { Dirty, Drawable, Edited } from "../geometry/changes";

/** Before any frame in which a cache could still be at hand. */
const NEVER = -1000;

/**
 * The internal of a display object is the half that the engine works with: it has what every frame
 * needs. The public half reaches it as `__internal`. Child lists hold these, not public objects.
 */
export class DisplayObjectInternal {
  /** The public half. */
  __external: DisplayObject;

  // What every frame reads comes first and lies side by side: a full stage is short of cache, not time.

  /**
   * What a bitmap has just shown with nothing but its place: no mask, filter, cache, colour or blend
   * mode. Until one of these changes, the walks ask only whether it has moved, and its matrix goes
   * straight into the next quad, without bounds and transforms of its own.
   */
  __plainImage: BitmapData | null = null;
  /** Of the bitmap data that was drawn last. */
  __shownVersion = 0;
  /** From the object's own space to its parent's. */
  readonly __matrix = new Matrix();
  /** Has the same matrix, and a colour, which few objects need: made by `__createTransform`. */
  __transform: Transform | null = null;
  /** Bits of `Dirty`. */
  _dirty = 0;
  /** Bits of `Edited`. */
  __edited = 0;
  /** 1 until program code changes the object. */
  __static = 1;
  /** 1 when the four transforms below must be computed anew. */
  _worldTransformInvalid = 0;
  /** These four are equal, and then one matrix. */
  __oneTransform = true;
  /** The local matrices joined, without scroll offsets. */
  readonly _worldTransform = new Matrix();
  /** With scroll offsets: where the content is drawn. */
  _renderTransform = this._worldTransform;
  /** The render transform as visibility tests need it while the object draws its own cache. */
  _scopeTransform = this._worldTransform;
  /** The transform to the real stage, also while the object is drawn elsewhere. */
  _stageTransform = this._worldTransform;

  __parent: DisplayObjectContainer | null = null;
  __parentInternal: DisplayObjectContainerInternal | null = null;
  /** Stands as parent for the stage transform: the button or morph shape that owns a state. */
  __stageParent: DisplayObject | null = null;
  /** Whose transforms this object's are joined to when drawn. */
  __renderParent: DisplayObject | null = null;
  _scrollRect: Rectangle | null = null;
  __mask: DisplayObject | null = null;
  _graphics: Graphics | null = null;

  /** Bits of `Drawable`. */
  __drawable = 0;
  /** 0 drawn; 1 skipped; 2 skipped, but looked at once more. */
  __disableDraw = 0;
  /** The last frame showed something of the object. */
  __shown = false;
  /** Colour or blend mode are not the plain ones. */
  __hasLook = false;
  _blendModeWithShader = false;
  _blendModeRequiresLayer = 0;
  /** Above 1 while the object moves. */
  __matrixAnim = 0;
  /** The largest such counter below this object. */
  __matrixAnimChildren = 0;
  _cache: BitmapData | null = null;
  _cacheNeed = false;
  /** Nothing but a scroll rectangle asks for the cache; see `isClipped`. */
  _isOnlyScrolled = false;
  _cacheCreating = 0;
  _contentCacheCreating = 0;
  /** Frame in which the cache of the graphics was last asked for. */
  __graphicsRequested = NEVER;
  /** The content was released, because its file was unloaded. */
  __disposed = false;

  /** Degrees. */
  __rotation = 0;
  __rotationSine = 0;
  __rotationCosine = 1;
  __scaleX = 1;
  __scaleY = 1;
  /** 1 when a timeline placed the object mirrored on that axis. */
  __invertScaleX = 0;
  __invertScaleY = 0;
  /** The matrices of the last three transforms, once they were needed. */
  __otherTransforms: readonly [Matrix, Matrix, Matrix] | null = null;

  // The tree and the stage.

  /** Set for the root object of a loaded file only. */
  _loaderInfo: LoaderInfo | null = null;
  _stage: Stage | null = null;
  /** On the stage only as a part of a button or a morph shape. */
  __stagePart = false;
  /** The first "addedToStage" has been sent. */
  __stageNotified = false;
  /** The stage being left, while "removedFromStage" is under way. */
  __disposableStage: Stage | null = null;
  /** The parent being left, while "removed" is under way. */
  __disposableParent: DisplayObjectContainer | null = null;

  // Masks.

  __maskInherited: DisplayObject | null = null;
  /** Of a mask set by program code: what it masks. */
  __maskedObject: DisplayObject | null = null;
  /** 1 for a masking layer of a timeline. */
  __maskingLayer = 0;
  /** 1 when program code took a masking layer over as a mask. */
  __maskingLayerDisabled = 0;
  /** What this masking layer masks; the entries behind the length are stale. */
  __maskedObjectList: DisplayObject[] | null = null;
  __maskedObjectListLength = 0;

  // The file and the timeline that it comes from.

  /** Number of the file that the object was built from; -1 for none. */
  __swfUID = -1;
  /** The file number under which this object is counted in the usage table. */
  __swfUIDUsed = -1;
  /** Character id of the tag that the object was built from; -1 for none. */
  __swfTagUID = -1;
  __unloaded = false;
  _currentFrame = 1;
  _totalFrames = 1;
  /** Frames of this timeline and of those above it: how long unused caches live. */
  _concatenatedTotalFrames = 1;
  _createdByTimeline = 0;
  _soundEngine: SWFSoundEngine | null = null;

  // The look.

  __visible = true;
  /** The placement that last set the visibility. */
  __visibleTagIndex = -1;
  _cacheAsBitmap = false;
  _scale9Grid: Rectangle | null = null;
  /** Copies of the assigned filters. */
  __filters: BitmapFilter[] | null = null;
  /** Those of the copies that change pixels. */
  __filtersPure: BitmapFilter[] | null = null;
  __filterHashes: (string | null)[] | null = null;
  __blendShader: Shader | null = null;
  /** Blend number. */
  _blendMode = 1;
  _blendModeLayer = 0;
  _blendModeLayerNeed = 0;
  __accessibilityProperties: unknown = null;

  // Caches.

  /** 1 while the content is as its tag built it. */
  __staticContent = 0;
  __staticBounds: Rectangle | null = null;
  __staticBoundsVisible: Rectangle | null = null;
  _cacheDetails: CacheDisplayObjectDetails | null = null;
  /** The mask's transform relative to this object's place, as it was last seen. */
  _cacheMaskTransform: Matrix | null = null;
  /** This object's own content cache. */
  _contentCache: CacheDisplayObject | null = null;
  /** One borrowed from another object of the same tag. */
  _contentCacheSuitable: CacheDisplayObject | null = null;

  constructor(external: DisplayObject) {
    this.__external = external;
  }

  /** Whose transforms this object's are joined to. */
  get __above(): DisplayObjectInternal | null {
    const { __renderParent } = this;
    return __renderParent === null ? this.__parentInternal : __renderParent.__internal;
  }

  // Changes.

  /** Marks changes; those of the program end the static state of the object and of those above. */
  __setDirty(bits: number): void {
    setDirty(this, bits);
  }

  /** Clears the marks of what was drawn. */
  __setDirty0(): void {
    clearDirty(this);
    if (this._graphics !== null) this._graphics._dirty = false;
  }

  __setWorldTransformInvalid(): void {
    noteChange();
    this._worldTransformInvalid = 1;
    this.__drawable = 0;
    this.__graphicsRequested = NEVER;
  }

  /** Text that sizes itself moves with that: whoever asks for the place calls this first. */
  __settle(): void {}

  // Transforms. The answers belong to the object.

  __createTransform(): Transform {
    this.__transform ??= new Transform(this.__external, this.__matrix);
    return this.__transform;
  }

  __getWorldTransform(): Matrix {
    if (this._worldTransformInvalid === 1) updateTransforms(this);
    return this._worldTransform;
  }

  __getRenderTransform(): Matrix {
    if (this._worldTransformInvalid === 1) updateTransforms(this);
    return this._renderTransform;
  }

  __getScopeTransform(): Matrix {
    if (this._worldTransformInvalid === 1) updateTransforms(this);
    return this._scopeTransform;
  }

  /** Takes scale and rotation from a matrix that was assigned whole. */
  __applyTransform(flags: number): void {
    readTransform(this, flags);
  }

  /** From stage coordinates to the object's own. */
  __globalToLocal(point: Point, out: Point): Point {
    return toLocal(this, this.__getRenderTransform(), point, out);
  }

  // Bounds are added to what the rectangle holds, in the object's own space or under a matrix.

  __getBounds(result: Rectangle, matrix: Matrix | null): Rectangle {
    return addGraphicsBounds(this, result, matrix);
  }

  /** Counts only what is drawn. */
  __getBounds__visible(result: Rectangle, matrix: Matrix | null): Rectangle {
    return this.__getBounds(result, matrix);
  }

  /** What the program is told: with a scroll rectangle, that rectangle's size. */
  __measure(matrix: Matrix | null, result: Rectangle): Rectangle {
    return measure(this, matrix, result);
  }

  /** Adds what filters draw around the object; the flags are those of `Margins`. */
  __unionFilterBounds(margins: Rectangle, flags: number): Rectangle {
    return (flags & Margins.OWN) === 0 ? margins : addFilterMargins(this, margins);
  }

  // Hit tests, in pixels of the drawing surface.

  /**
   * With `shape` drawn pixels count, else bounds. In mouse mode the list ends as the chain from the
   * outermost container to the object that takes the input; else it gathers all that lies there.
   */
  __hitTest(
    x: number,
    y: number,
    shape: boolean,
    list: Hits,
    mouse: boolean,
    owner: DisplayObjectInternal,
  ): boolean {
    return hitSingle(this, x, y, shape, list, mouse, owner);
  }

  /** Whether what the object shows itself is there; `shape` asks for more than its bounds. */
  __hitsContent(x: number, y: number, shape: boolean): boolean {
    return hitsGraphics(this, x, y, shape);
  }

  /** Whether one of those that the object shows covers the point as a part of a mask. */
  __hitsMaskParts(_x: number, _y: number): boolean {
    return false;
  }

  __hitTestScrollRect(x: number, y: number): boolean {
    return hitsScrollRect(this, x, y);
  }

  /** Takes pointer input. */
  __isInteractive(): boolean {
    return false;
  }

  /** Takes it even beside the hit area of its container. */
  __isInteractiveStrict(): boolean {
    return false;
  }

  /** Has a hit area or is one. */
  __hasHitArea(): boolean {
    return false;
  }

  // Drawing.

  /** Brings caches up to date; answers whether something visible changed. */
  __predraw(ctx: WebGLContext2D, flags: number, maskMode: number): boolean {
    const passed = scopeFlags(this, flags);
    predrawGraphics(this, ctx, passed, maskMode);
    return finishPredraw(this, ctx, passed, this._cacheNeed);
  }

  /** To be called first, by whoever has the object drawn: each target shows another part of it. */
  __lookForShadows(ctx: WebGLContext2D): void {
    if (this.__filtersPure !== null) lookForShadows(this, this.__filtersPure, ctx);
  }

  /** Prepares the object as a mask; answers whether what it masks must be drawn anew. */
  __predraw__mask(ctx: WebGLContext2D, flags: number): boolean {
    return predrawMask(this, ctx, flags);
  }

  __draw(ctx: WebGLContext2D, smooth: boolean): void {
    const soft = isSmooth(this, smooth);
    if (this._cache !== null && this._cacheCreating === 0) drawBitmapCache(this, ctx, soft);
    else if (isClipped(this)) drawClipped(this, ctx, soft);
    else this.__drawContent(ctx, soft);
  }

  /** What the kind itself draws. Of the context's state only the transform may be left changed. */
  __drawContent(ctx: WebGLContext2D, smooth: boolean): void {
    drawGraphics(this, ctx, smooth);
  }

  /** Draws the place that the object covers into a bitmap whose corner lies at (x, y). */
  __drawAsMask(target: BitmapData, x: number, y: number, fromCache: boolean): void {
    if (this._cacheNeed || fromCache) drawMaskCache(this, target, x, y);
    else this.__drawMaskContent(target, x, y);
  }

  __drawMaskContent(target: BitmapData, x: number, y: number): void {
    drawMaskGraphics(this, target, x, y);
  }

  __stats(stats: DisplayObjectStats): void {
    if (this._graphics?.__hasCommands()) stats.__drawCalls++;
  }

  __disposeCache(): void {
    releaseBitmapCache(this);
  }

  __disposeContentCache(): void {
    releaseContentCache(this);
  }

  /** Parts with the blend modes "alpha" and "erase" are drawn inside of a layer only. */
  __excludes(part: DisplayObjectInternal): boolean {
    return part._blendModeRequiresLayer === 1 && this._blendModeLayer !== 1;
  }

  // Look.

  __setFilters(filters: readonly BitmapFilter[], count: number): void {
    setFilters(this, filters, count);
  }

  /** To be called when the colour transform was written. */
  __colorChanged(): void {
    setDisableDraw(this);
    updateLook(this);
  }

  /** Decides anew whether the object is drawn at all. */
  __setDisableDraw(): void {
    setDisableDraw(this);
  }

  /** Decides anew whether the object is drawn from a bitmap cache. */
  __setNeedCache(): void {
    noteChange();
    this.__plainImage = null;
    const isNeeded = needsCache(this);
    this._cacheNeed = isNeeded || this._scrollRect !== null;
    this._isOnlyScrolled = this._cacheNeed && !isNeeded;
  }

  /** Masks the object on behalf of the program. */
  __setMask(mask: DisplayObject | null): void {
    setMask(this, mask);
  }

  /** Masks the object by a layer of its timeline. */
  __setTimelineMask(mask: DisplayObject | null): void {
    setTimelineMask(this, mask);
  }

  __setMaskToChildren(mask: DisplayObject | null): DisplayObject | null {
    this.__maskInherited = mask;
    return mask;
  }

  /** Frees what the layer masks; it stays a layer. */
  __setEmptyMaskingLayer(): void {
    emptyMaskingLayer(this);
  }

  // Place in the tree.

  __broadcastSetParent(parent: DisplayObjectContainer | null, silent: boolean): void {
    attachToParent(this, parent, silent);
  }

  __broadcastSetStage(stage: Stage | null, isPart: boolean, silent: boolean): void {
    attachToStage(this, stage, isPart, silent);
  }

  __setStage(stage: Stage | null, isPart: boolean): void {
    this._stage = stage;
    this.__stagePart = isPart;
  }

  __setStageChildren(_stage: Stage | null, _isPart: boolean, _silent: boolean): void {}

  __setStageParent(object: DisplayObject | null): void {
    this.__stageParent = object;
  }

  __isObjectAtStage(): boolean {
    return isAtStage(this);
  }

  /** Stops the object; with `unload` also its sounds and listeners, and what the file gave it. */
  __stopAllMovieClips(unload: boolean, swfUID: number): void {
    stopObject(this, unload, swfUID);
  }

  /** To be called whenever `__swfUID` was set. */
  __updateReferenceCount(): void {
    countFile(this);
  }
}
