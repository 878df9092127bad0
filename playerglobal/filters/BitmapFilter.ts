import type { Matrix } from "../display/geometry/Matrix";
import type { Rectangle } from "../display/geometry/Rectangle";
import { AS3Object } from "../kernel/AS3Object";
import { register } from "../kernel/register";
import type { BitmapData } from "../render/bitmap/BitmapData";
import type { WebGLContext2D } from "../render/WebGLContext2D";
import type { WBitmapFilter } from "./WBitmapFilter";

/**
 * Parameters of a filter, with value semantics: objects keep copies of the filters that they are
 * given. The runtime filter does the drawing.
 */
export class BitmapFilter extends AS3Object {
  /** Made by the first `__init`. */
  __wfilter: WBitmapFilter | null = null;
  __fixedHash: string | null = null;
  __replaceContent = false;
  /** Such a filter is skipped. */
  __notImplemented = false;

  static {
    register(BitmapFilter, "zovir.filters::BitmapFilter");
  }

  clone(): BitmapFilter | null {
    return null;
  }
  /** Makes the runtime filter at first, and always hands it the parameters as they are now. */
  __init(_ctx: WebGLContext2D): void {}
  /** For filters of objects, which are drawn at the size that the objects have on the screen. */
  __setScale(x: number, y: number): void {
    this.__wfilter?.__setScale(x, y);
  }
  __bounds(rect: Rectangle): Rectangle {
    return this.__wfilter?.__bounds(rect) ?? rect;
  }
  __boundsDraw(rect: Rectangle): Rectangle {
    return this.__wfilter?.__boundsDraw(rect) ?? this.__bounds(rect);
  }
  __reachesFar(): boolean {
    return this.__wfilter?.__reachesFar() ?? false;
  }
  __lookFor(object: Rectangle, view: Rectangle): boolean {
    return this.__wfilter?.__lookFor(object, view) ?? false;
  }
  /** Equal for filters of one class that draw alike. */
  __getHash(): string | null {
    return this.__fixedHash;
  }
  /** For filters that never change: the hash is not computed again. */
  __setFixedHash(): this {
    this.__fixedHash = this.__getHash();
    return this;
  }
  __isIdentical(): boolean {
    return this.__wfilter?.__isIdentical() ?? false;
  }
  /** Draws a new bitmap from the source; the caller disposes it. */
  __apply(
    ctx: WebGLContext2D,
    source: BitmapData,
    notLast: boolean,
    matrix: Matrix | null,
    rect: Rectangle | null,
  ): BitmapData {
    return this.__wfilter?.__apply(ctx, source, notLast, matrix, rect) ?? source;
  }
}
