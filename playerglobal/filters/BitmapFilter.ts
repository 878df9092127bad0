import type { Matrix } from "../display/geometry/Matrix";
import type { Rectangle } from "../display/geometry/Rectangle";
import { AS3Object } from "../kernel/AS3Object";
import { register } from "../kernel/register";
import type { BitmapData } from "../render/BitmapData";
import type { WebGLContext2D } from "../render/WebGLContext2D";
import type { WBitmapFilter } from "./WBitmapFilter";

/** Parameters of a filter, with value semantics; the runtime filter does the drawing. */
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
  __init(_ctx: WebGLContext2D): void {}
  __bounds(rect: Rectangle): Rectangle {
    return this.__wfilter?.__bounds(rect) ?? rect;
  }
  __boundsDraw(rect: Rectangle): Rectangle {
    return this.__wfilter?.__boundsDraw(rect) ?? rect;
  }
  __getHash(): string | null {
    return this.__fixedHash;
  }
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
