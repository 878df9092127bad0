import type { BitmapFilter } from "../filters/BitmapFilter";
import { missing } from "../kernel/missing";
import type { BitmapData } from "../render/BitmapData";
import type { CacheDisplayObject } from "../render/CacheDisplayObject";
import type { CacheDisplayObjectDetails } from "../render/CacheDisplayObjectDetails";
import type { WebGLContext2D } from "../render/WebGLContext2D";
import type { SWFSoundEngine } from "../swf/instance/SWFSoundEngine";
import type { DisplayObject } from "./DisplayObject";
import type { DisplayObjectContainer } from "./DisplayObjectContainer";
import type { DisplayObjectContainerInternal } from "./DisplayObjectContainerInternal";
import type { Graphics } from "./Graphics";
import { Matrix } from "./geometry/Matrix";
import type { Point } from "./geometry/Point";
import type { Rectangle } from "./geometry/Rectangle";
import type { Transform } from "./geometry/Transform";
import type { LoaderInfo } from "./LoaderInfo";
import type { Stage } from "./Stage";

export { Dirty, Edited } from "./geometry/changes";

/** Bits of `__drawable`; exactly 1 means "looked at, nothing to draw". */
export const Drawable = { EVALUATED: 1, GRAPHICS: 2, CONTENT: 4, SHADER_BLEND: 8 } as const;

/**
 * The engine's half of a display object: what it needs of the object on every frame. The public
 * half reaches it as `__internal`. Child lists hold these, not public objects.
 */
export class DisplayObjectInternal {
  /** The public half. */
  __external: DisplayObject;

  /** Set for the root object of a loaded file only. */
  _loaderInfo: LoaderInfo | null = null;
  _stage: Stage | null = null;
  /** On the stage only as a part of a button or a morph shape. */
  __stageInternal = false;
  /** The first "addedToStage" has been sent. */
  __stageNotified = false;
  __visible = true;
  /** The placement that last set the visibility. */
  __visibleTagIndex = -1;
  /** The stage being left, while "removedFromStage" is under way. */
  __disposableStage: Stage | null = null;

  __parent: DisplayObjectContainer | null = null;
  __parentInternal: DisplayObjectContainerInternal | null = null;
  /** Stands as parent for the stage transform: the button or morph shape that owns a state. */
  __stageParent: DisplayObject | null = null;
  /** Whose transforms this object's are joined to when drawn. */
  __renderParent: DisplayObject | null = null;
  /** The parent being left, while "removed" is under way. */
  __disposableParent: DisplayObjectContainer | null = null;
  /** The content was released, because its file was unloaded. */
  __disposed = false;

  __mask: DisplayObject | null = null;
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

  _graphics: Graphics | null = null;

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
  _cacheAsBitmap = false;
  _soundEngine: SWFSoundEngine | null = null;
  __accessibilityProperties: unknown = null;

  /** 0 drawn; 1 skipped; 2 skipped, but looked at once more. */
  __disableDraw = 0;
  /** Above 1 while the object moves. */
  __matrixAnim = 0;
  /** The largest such counter below this object. */
  __matrixAnimChildren = 0;
  /** Bits of `Dirty`. */
  _dirty = 0;
  /** 1 until program code changes the object. */
  __static = 1;
  /** 1 while the content is as its tag built it. */
  __staticContent = 0;
  __staticBounds: Rectangle | null = null;
  __staticBoundsVisible: Rectangle | null = null;
  /** Bits of `Drawable`. */
  __drawable = 0;
  /** Bits of `Edited`. */
  __edited = 0;

  _cache: BitmapData | null = null;
  _cacheNeed = false;
  _cacheCreating = 0;
  _cacheDetails: CacheDisplayObjectDetails | null = null;
  /** This object's own content cache. */
  _contentCache: CacheDisplayObject | null = null;
  /** One borrowed from another object of the same tag. */
  _contentCacheSuitable: CacheDisplayObject | null = null;
  _contentCacheCreating = 0;

  /** Copies of the assigned filters. */
  __filters: BitmapFilter[] | null = null;
  /** Those of the copies that change pixels. */
  __filtersPure: BitmapFilter[] | null = null;
  __filterHashes: (string | null)[] | null = null;
  __blendShader: object | null = null;
  /** Blend number. */
  _blendMode = 1;
  _blendModeWithShader = false;
  _blendModeLayer = 0;
  _blendModeLayerNeed = 0;
  _blendModeRequiresLayer = 0;

  _scrollRect: Rectangle | null = null;
  _scale9Grid: Rectangle | null = null;
  /** Made on demand by `__createTransform`. */
  __transform: Transform | null = null;
  __scaleX = 1;
  __scaleY = 1;
  /** Degrees. */
  __rotation = 0;
  __rotationSine = 0;
  __rotationCosine = 1;
  /** 1 when a timeline placed the object mirrored on that axis. */
  __invertScaleX = 0;
  __invertScaleY = 0;

  /** 1 when the four transforms below must be computed anew. */
  _worldTransformInvalid = 0;
  /** The local matrices joined, without scroll offsets. */
  readonly _worldTransform = new Matrix();
  /** With scroll offsets: where the content is drawn. */
  readonly _renderTransform = new Matrix();
  /** The render transform as visibility tests need it while the object draws its own cache. */
  readonly _scopeTransform = new Matrix();
  /** The transform to the real stage, also while the object is drawn elsewhere. */
  readonly _stageTransform = new Matrix();
  /** Where the mask lay, relative to this object, when the cache was drawn. */
  _cacheWorldMaskRelativePosition: Point | null = null;

  constructor(external: DisplayObject) {
    this.__external = external;
  }

  /** Marks changes and ends the static state of the object and of those above it. */
  __setDirty(_bits: number): void {
    missing("DisplayObjectInternal.__setDirty");
  }

  /** Clears the marks of what was drawn. */
  __setDirty0(): void {
    missing("DisplayObjectInternal.__setDirty0");
  }

  __setWorldTransformInvalid(): void {
    missing("DisplayObjectInternal.__setWorldTransformInvalid");
  }

  __getWorldTransform(): Matrix {
    return missing("DisplayObjectInternal.__getWorldTransform");
  }

  __getRenderTransform(): Matrix {
    return missing("DisplayObjectInternal.__getRenderTransform");
  }

  __getScopeTransform(): Matrix {
    return missing("DisplayObjectInternal.__getScopeTransform");
  }

  __createTransform(): Transform {
    return missing("DisplayObjectInternal.__createTransform");
  }

  /** Takes scale and rotation from a matrix that was assigned whole. */
  __applyTransform(_flags: number): void {
    missing("DisplayObjectInternal.__applyTransform");
  }

  /** Decides anew whether the object is drawn at all. */
  __setDisableDraw(): void {
    missing("DisplayObjectInternal.__setDisableDraw");
  }

  __globalToLocal(_point: Point, _out: Point): Point {
    return missing("DisplayObjectInternal.__globalToLocal");
  }

  /** Brings caches up to date; answers whether something visible changed. */
  __predraw(_ctx: WebGLContext2D, _flags: number, _maskMode: number): boolean {
    return missing("DisplayObjectInternal.__predraw");
  }

  __draw(_ctx: WebGLContext2D, _smooth: boolean): void {
    missing("DisplayObjectInternal.__draw");
  }

  /** Applied by the parent just before `__draw`. */
  __updateContext(_ctx: WebGLContext2D): void {
    missing("DisplayObjectInternal.__updateContext");
  }

  __getBounds(_result: Rectangle, _matrix: Matrix | null): Rectangle {
    return missing("DisplayObjectInternal.__getBounds");
  }

  __getBounds__visible(_result: Rectangle, _matrix: Matrix | null): Rectangle {
    return missing("DisplayObjectInternal.__getBounds__visible");
  }

  __broadcastSetParent(_parent: DisplayObjectContainer | null, _silent: boolean): void {
    missing("DisplayObjectInternal.__broadcastSetParent");
  }

  __broadcastSetStage(_stage: Stage | null, _internal: boolean, _silent: boolean): void {
    missing("DisplayObjectInternal.__broadcastSetStage");
  }

  __stopAllMovieClips(_unload: boolean, _swfUID: number): void {
    missing("DisplayObjectInternal.__stopAllMovieClips");
  }

  __isObjectAtStage(): boolean {
    return missing("DisplayObjectInternal.__isObjectAtStage");
  }

  /** Switches program scope on or off; answers what it was. */
  static __setPublicScope(_value: number): number {
    return missing("DisplayObjectInternal.__setPublicScope");
  }
}
