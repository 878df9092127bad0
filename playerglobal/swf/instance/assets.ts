/*
 * Adds to embedded clips, bitmaps and byte arrays the class names they are registered under, and
 * to the two visible kinds also a measured size and methods to move and resize them.
 */
import { register } from "../../kernel/register";
import { BitmapSymbol } from "./BitmapSymbol";
import { ByteArraySymbol } from "./ByteArraySymbol";
import { SpriteSymbol } from "./SpriteSymbol";

/* Classes that compilers give to embedded content. Component frameworks measure and lay it out. */

export class SpriteAsset extends SpriteSymbol {
  measuredWidth!: number;
  measuredHeight!: number;

  static {
    const fields = SpriteAsset.prototype;
    // What code sees that runs while the base constructor still builds the clip.
    fields.measuredWidth = Number.NaN;
    fields.measuredHeight = Number.NaN;
    register(SpriteAsset, "zovir.__native.format.swf.instance::SpriteAsset");
  }

  constructor(...definitions: readonly unknown[]) {
    super(...definitions);
    // Measured once, after the base constructor has built the content. A later setActualSize
    // changes width and height but not these.
    this.measuredWidth = this.width;
    this.measuredHeight = this.height;
  }

  move(x: number, y: number): void {
    this.x = x;
    this.y = y;
  }

  setActualSize(width: number, height: number): void {
    this.width = width;
    this.height = height;
  }

  override toString(): string {
    return "[object SpriteAsset]";
  }
}

export class BitmapAsset extends BitmapSymbol {
  static {
    register(BitmapAsset, "zovir.__native.format.swf.instance::BitmapAsset");
  }

  /**
   * Read from the bitmap data at each call, so resizing the object does not change it; 0 while
   * there is no data.
   */
  get measuredWidth(): number {
    return this.bitmapData?.width ?? 0;
  }

  get measuredHeight(): number {
    return this.bitmapData?.height ?? 0;
  }

  move(x: number, y: number): void {
    this.x = x;
    this.y = y;
  }

  setActualSize(width: number, height: number): void {
    this.width = width;
    this.height = height;
  }

  override toString(): string {
    return "[object BitmapAsset]";
  }
}

export class ByteArrayAsset extends ByteArraySymbol {
  static {
    register(ByteArrayAsset, "zovir.__native.format.swf.instance::ByteArrayAsset");
  }
}
