import { missing } from "../kernel/missing";
import type { ByteArray } from "../language/ByteArray";
import { BitmapData } from "./BitmapData";

/** Bitmaps that the runtime makes for its own purposes; the kind decides how they end. */
export class SystemBitmapData extends BitmapData {
  static readonly SWF = 1;
  static readonly LOADER = 2;
  static readonly EMBED = 3;
  static readonly VECTOR = 4;
  static readonly TEXT = 5;
  static readonly DISPLAY = 6;
  static readonly FILTERS = 7;
  static readonly BUFFER = 8;
  static readonly CPP_BUFFER = 9;

  /** Kept after decoding, so that a dropped texture can be made again. */
  _encodedCache: ByteArray | null = null;
  _encodedAlphaCache: ByteArray | null = null;

  constructor(
    type: number,
    width: number,
    height: number,
    transparent = true,
    fillColor = 0xffffffff,
    fill = true,
  ) {
    super(width, height, transparent, fillColor, fill);
    this._type = type;
  }

  /** A scratch buffer of at least the size asked for; `dispose` gives it back. */
  static __popBuffer(
    _width: number,
    _height: number,
    _transparent: boolean,
    _clear = true,
  ): SystemBitmapData {
    return missing("SystemBitmapData.__popBuffer");
  }

  static __clearUnused(): void {
    missing("SystemBitmapData.__clearUnused");
  }
}
