/*
 * Holds a GL buffer of vertex data, whose id and stride `setVertexBufferAt` uses to describe an
 * attribute. Whole uploads all end in the typed array method, while the partial one writes
 * straight into the existing buffer. Positions and counts are given in vertices for vectors and
 * byte arrays, but in single values for typed arrays.
 */
import { define } from "../../kernel/definitions";
import { register } from "../../kernel/register";
import type { ByteArray } from "../../language/ByteArray";
import { WContext3DBufferUsage } from "../constants";
import { GL } from "../glCodes";
import type { WGLContext3D } from "../WGLContext3D";
import { glUsage, uploadBuffer } from "./upload";

/** Vertices as 32-bit floats. Every upload but the partial one replaces the whole content. */
export class WVertexBuffer3D {
  readonly __id: WebGLBuffer | null;
  readonly __stride: number;
  private readonly _usage: number;

  static {
    const native = "zovir.__native.renderer3D";
    register(this, `${native}.buffers::WVertexBuffer3D`, { plain: true });
    define(`${native}.webgl.buffers::WGLVertexBuffer`, this);
    define(`${native}.webgl.webgl20.buffers::WGL20VertexBuffer`, this);
    define(`${native}.webgl.webgl10.buffers::WGL10VertexBuffer`, this);
  }

  /** `__vertexSize` counts the 32-bit values of a vertex. */
  constructor(
    private readonly _device: WGLContext3D,
    readonly __numVertices: number,
    readonly __vertexSize: number,
    usage: number = WContext3DBufferUsage.STATIC_DRAW,
  ) {
    this.__id = _device.__gl.createBuffer();
    // Bytes from one vertex to the next: 5 values make 20.
    this.__stride = 4 * __vertexSize;
    this._usage = glUsage(usage);
  }

  dispose(): void {
    this._device.__glState.deleteBuffer(this.__id);
  }

  uploadFromVector(values: ArrayLike<number> | null, start: number, count: number): void {
    if (values === null) return;
    // With 5 values for each vertex, `start` 2 begins at value 10, and `count` 3 takes 15 values.
    const first = start * this.__vertexSize;
    const packed = new Float32Array(count * this.__vertexSize);
    for (let i = 0; i < packed.length; i++) packed[i] = values[first + i];
    this.uploadFromTypedArray(packed);
  }

  /** Reads little-endian floats, whatever the byte array's own order. */
  uploadFromByteArray(
    bytes: ByteArray | null,
    byteOffset: number,
    start: number,
    count: number,
  ): void {
    if (bytes === null) return;
    const first = byteOffset + start * this.__stride;
    // A view on the bytes, not a copy. It throws a `RangeError` if `first` is not a multiple of 4
    // or the range passes the end.
    this.uploadFromTypedArray(new Float32Array(bytes.buffer, first, count * this.__vertexSize));
  }

  /** Takes the first `length` values; without it, all. */
  uploadFromTypedArray(data: Float32Array | null, length = data?.length ?? 0): void {
    if (data === null) return;
    uploadBuffer(this._device, GL.ARRAY_BUFFER, this.__id, data, length, this._usage);
  }

  /** Replaces a part of the content; only a WebGL 2 device can. */
  fragmentUploadFromTypedArray(
    destinationOffset: number,
    source: ArrayBufferView | null,
    sourceOffset: number,
    length: number,
  ): void {
    // On a WebGL 1 device the call does nothing and reports nothing. The version check also
    // justifies the cast below.
    if (source === null || this._device.version !== 2) return;
    const gl = this._device.__gl as WebGL2RenderingContext;
    this._device.__glState.bindBuffer(GL.ARRAY_BUFFER, this.__id);
    // The destination offset is in bytes, while source offset and length count elements of a typed
    // array. The buffer cannot grow here, so a whole upload must have given it its size before.
    gl.bufferSubData(GL.ARRAY_BUFFER, destinationOffset, source, sourceOffset, length);
  }
}
