import { WContext3DBufferUsage } from "../constants";
import type { WGLContext3D } from "../WGLContext3D";

const STATIC_DRAW = 0x88e4;
const DYNAMIC_DRAW = 0x88e8;

export function glUsage(usage: number): number {
  return usage === WContext3DBufferUsage.DYNAMIC_DRAW ? DYNAMIC_DRAW : STATIC_DRAW;
}

/** Makes the first `length` values the buffer's content and leaves the buffer bound. */
export function uploadBuffer(
  device: WGLContext3D,
  target: number,
  buffer: WebGLBuffer | null,
  data: Float32Array | Uint16Array,
  length: number,
  usage: number,
): void {
  const gl = device.__gl;
  gl.bindBuffer(target, buffer);
  if (length === data.length) gl.bufferData(target, data, usage);
  else if (device.version === 1) gl.bufferData(target, data.subarray(0, length), usage);
  // Without a view there is no garbage; but a length of 0 would mean everything.
  else if (length > 0) (gl as WebGL2RenderingContext).bufferData(target, data, usage, 0, length);
  else gl.bufferData(target, 0, usage);
}
