import { WContext3DBufferUsage } from "../constants";
import { GL } from "../glCodes";
import type { WGLContext3D } from "../WGLContext3D";

export function glUsage(usage: number): number {
  return usage === WContext3DBufferUsage.DYNAMIC_DRAW ? GL.DYNAMIC_DRAW : GL.STATIC_DRAW;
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
  device.__glState.bindBuffer(target, buffer);
  if (length === data.length) gl.bufferData(target, data, usage);
  else if (device.version === 1) gl.bufferData(target, data.subarray(0, length), usage);
  // Without a view there is no garbage; but a length of 0 would mean everything.
  else if (length > 0) (gl as WebGL2RenderingContext).bufferData(target, data, usage, 0, length);
  else gl.bufferData(target, 0, usage);
}
