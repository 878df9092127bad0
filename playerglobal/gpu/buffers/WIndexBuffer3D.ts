/*
 * Holds a GL buffer of triangle indices for `drawTriangles`, which reads its id, element type and
 * count. Vectors and byte arrays are first brought into a `Uint16Array`, and the typed array
 * upload then sends them to the device.
 */
import { define } from "../../kernel/definitions";
import { register } from "../../kernel/register";
import type { ByteArray } from "../../language/ByteArray";
import { WContext3DBufferUsage } from "../constants";
import { GL } from "../glCodes";
import type { WGLContext3D } from "../WGLContext3D";
import { glUsage, uploadBuffer } from "./upload";

/** Indices of 16 bits. Every upload replaces the whole content. */
export class WIndexBuffer3D {
  readonly __id: WebGLBuffer | null;
  readonly __elementType = GL.UNSIGNED_SHORT;
  private readonly _usage: number;

  static {
    register(this, "zovir.__native.renderer3D.buffers::WIndexBuffer3D", { plain: true });
    // A second name for the same class.
    define("zovir.__native.renderer3D.webgl.buffers::WGLIndexBuffer", this);
  }

  constructor(
    private readonly _device: WGLContext3D,
    readonly __numIndices: number,
    usage: number = WContext3DBufferUsage.STATIC_DRAW,
  ) {
    this.__id = _device.__gl.createBuffer();
    this._usage = glUsage(usage);
  }

  dispose(): void {
    this._device.__glState.deleteBuffer(this.__id);
  }

  uploadFromVector(values: ArrayLike<number> | null, start: number, count: number): void {
    if (values === null) return;
    const packed = new Uint16Array(count);
    // Storing in 16 bits wraps large values, so 65536 becomes 0. Positions past the end of
    // `values` also give 0.
    for (let i = 0; i < count; i++) packed[i] = values[start + i];
    this.uploadFromTypedArray(packed);
  }

  /** Reads little-endian indices, whatever the byte array's own order. */
  uploadFromByteArray(
    bytes: ByteArray | null,
    byteOffset: number,
    start: number,
    count: number,
  ): void {
    if (bytes === null) return;
    // A view on the bytes, not a copy. With `byteOffset` 4 and `start` 3 it begins at byte 10. An
    // odd offset or a range past the end throws a `RangeError`.
    this.uploadFromTypedArray(new Uint16Array(bytes.buffer, byteOffset + 2 * start, count));
  }

  /** Takes the first `length` indices; without it, all. */
  uploadFromTypedArray(data: Uint16Array | null, length = data?.length ?? 0): void {
    if (data === null) return;
    uploadBuffer(this._device, GL.ELEMENT_ARRAY_BUFFER, this.__id, data, length, this._usage);
  }
}
