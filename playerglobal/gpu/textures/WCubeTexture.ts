/*
 * Manages a cube texture whose six faces are uploaded one at a time, level by level. Bitmaps and
 * byte arrays are first turned into typed arrays, and both end in `uploadFromTypedArray`, which
 * defines one level of one face and notes the side in `__uploadedSides`.
 */
import { define } from "../../kernel/definitions";
import { IllegalOperationError } from "../../kernel/errors/IllegalOperationError";
import { register } from "../../kernel/register";
import type { ByteArray } from "../../language/ByteArray";
import { GL } from "../glCodes";
import type { WGLContext3D } from "../WGLContext3D";
import { type PixelSource, pixelsInSize } from "./pixels";
import { WTextureBase } from "./WTextureBase";

const SIDES = 6;
/** GL numbers the faces in the order of the sides: positive x, negative x, y and z likewise. */
const FIRST_FACE = GL.TEXTURE_CUBE_MAP_POSITIVE_X;

/** Six square images. Uploads define them; there is no storage before. */
export class WCubeTexture extends WTextureBase {
  __size!: number;
  /** Bit n: side n has been uploaded. */
  __uploadedSides!: number;

  static {
    const fields = this.prototype;
    fields.__size = 0;
    // The constructor does not set this field, so the first upload adds its bit to this 0.
    fields.__uploadedSides = 0;
    const native = "zovir.__native.renderer3D";
    register(this, `${native}.textures::WCubeTexture`, { plain: true });
    define(`${native}.webgl.textures::WGLCubeTexture`, this);
    define(`${native}.webgl.webgl20.textures::WGL20CubeTexture`, this);
    define(`${native}.webgl.webgl10.textures::WGL10CubeTexture`, this);
  }

  constructor(
    device: WGLContext3D,
    size: number,
    _format = 0,
    optimizeForRenderToTexture = false,
    streamingLevels = 0,
  ) {
    super(device, GL.TEXTURE_CUBE_MAP);
    this.__size = size;
    this.__optimizeForRenderToTexture = optimizeForRenderToTexture;
    this.__streamingLevels = streamingLevels;
  }

  uploadFromTypedArray(data: ArrayBufferView | null, side: number, level = 0): void {
    // Written as a negated range, the test also rejects NaN. It comes before the check for null,
    // so a bad side throws even without data.
    if (!(side >= 0 && side < SIDES)) throw new IllegalOperationError();
    // Edges halve per level: a size of 4 gives 4, 2, 1 and then 0 at level 3, where there is
    // nothing to upload.
    const edge = this.__size >> level;
    if (data === null || edge === 0) return;
    this._beginUpload(false);
    this._specify(FIRST_FACE + side, level, edge, edge, data);
    this._endUpload();
    // Any level sets the bit, and repeating a side changes nothing; all six together make 63.
    this.__uploadedSides |= 1 << side;
  }

  uploadFromBitmapData(bitmap: PixelSource | null, side: number, level = 0): void {
    const edge = this.__size >> level;
    if (bitmap === null || edge === 0) return;
    this.uploadFromTypedArray(pixelsInSize(bitmap, edge, edge), side, level);
  }

  uploadFromByteArray(bytes: ByteArray, byteOffset: number, side: number, level = 0): void {
    // `subarray` makes a view from the offset to the end of the bytes, without copying them.
    this.uploadFromTypedArray(bytes.__bytes().subarray(byteOffset), side, level);
  }

  /** Containers with six sides are not read; only "textureReady" follows when `async` asks. */
  uploadCompressedTextureFromByteArray(
    _bytes: ByteArray,
    _byteOffset: number,
    async = false,
  ): void {
    if (async) this._announceReady(1);
  }

  protected override _mipmappedSide(): number {
    return this.__size;
  }
}
