import type { BitmapData } from "./BitmapData";
import type { SystemBitmapData } from "./SystemBitmapData";

/** Makes bitmaps for the files that the bitmap classes themselves are built on. */
interface BitmapFactory {
  /** Empty; with `fill`, one without alpha is black. */
  create(width: number, height: number, transparent: boolean, fill: boolean): BitmapData;
  /** A scratch bitmap of at least that size; `dispose` gives it back. */
  popBuffer(width: number, height: number, transparent: boolean, clear: boolean): SystemBitmapData;
}

/** The classes fill it when they load. */
export const bitmapFactory = {} as BitmapFactory;
