import { AS3Object } from "../kernel/AS3Object";
import { missing } from "../kernel/missing";
import type { BitmapData } from "../render/BitmapData";
import type { CacheDisplayObject } from "../render/CacheDisplayObject";
import type { DisplayObject } from "./DisplayObject";
import type { DisplayObjectInternal } from "./DisplayObjectInternal";
import type { Matrix } from "./geometry/Matrix";
import type { Rectangle } from "./geometry/Rectangle";

/** A shape tag, as far as a drawing surface needs to know it. */
export interface ShapeSource {
  readonly root: object | null;
  exportShape(exporter: object, ratio: number): void;
}

/**
 * Records drawing as one flat list: each command is its code followed by as many arguments as
 * `ARGUMENTS_LENGTH` says. The renderer reads the list; nothing is drawn here.
 */
export class Graphics extends AS3Object {
  static readonly BEGIN_FILL = 0;
  static readonly BEGIN_GRADIENT_FILL = 1;
  static readonly BEGIN_BITMAP_FILL = 2;
  static readonly LINE_STYLE = 3;
  static readonly LINE_GRADIENT_STYLE = 4;
  static readonly LINE_BITMAP_STYLE = 5;
  static readonly MOVE_TO = 6;
  static readonly LINE_TO = 7;
  static readonly CURVE_TO = 8;
  static readonly CUBIC_CURVE_TO = 9;
  static readonly END_FILL = 10;
  /** By command code. */
  static readonly ARGUMENTS_LENGTH: readonly number[] = [2, 8, 4, 8, 8, 4, 2, 2, 4, 6, 0];

  _commands: unknown[] = [];
  /** Entries in use; those behind it are stale. */
  _commandsLength = 0;
  _bitmaps: BitmapData[] = [];
  _bitmapsLength = 0;
  _dirty = false;
  _cache: CacheDisplayObject | null = null;
  _suitableCache: CacheDisplayObject | null = null;
  _maskMode = 0;
  _renderingMode: string | null = null;
  _source: Graphics | null = null;

  /** True also while the shape tag behind the graphics has not been read yet. */
  __hasCommands(): boolean {
    return missing("Graphics.__hasCommands");
  }
  /** Unites the bounds, under the matrix, into the rectangle. */
  __getBounds(_rect: Rectangle, _matrix: Matrix | null = null): void {
    missing("Graphics.__getBounds");
  }
  __getCache(
    _owner: DisplayObjectInternal,
    _world: Matrix,
    _maskMode: number | null,
  ): CacheDisplayObject | null {
    return missing("Graphics.__getCache");
  }
  __disposeCache(_collect: boolean): void {
    missing("Graphics.__disposeCache");
  }
  __hitTest(
    _owner: DisplayObject,
    _x: number,
    _y: number,
    _shape: boolean,
    _transform: Matrix,
  ): boolean {
    return missing("Graphics.__hitTest");
  }
  __validateBitmaps(): boolean {
    return missing("Graphics.__validateBitmaps");
  }
  __updateBitmapVersion(_bitmap: BitmapData): BitmapData {
    return missing("Graphics.__updateBitmapVersion");
  }
  __consumePendingTag(): void {
    missing("Graphics.__consumePendingTag");
  }
  __getSourceTag(): ShapeSource | null {
    return missing("Graphics.__getSourceTag");
  }
  __getSourceTagRatio(): number {
    return missing("Graphics.__getSourceTagRatio");
  }
  __fromTag(_tag: ShapeSource, _ratio: number): this {
    return missing("Graphics.__fromTag");
  }
  /** Makes the target draw the source's commands until it is changed. */
  static __clone__lazy(_source: Graphics, _target: Graphics): void {
    missing("Graphics.__clone__lazy");
  }
}
