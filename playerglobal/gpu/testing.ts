/** Help for tests that draw: a device of either WebGL version, and the pixels of its target. */
import type { WContext3D } from "./WContext3D";
import { WGL10Context3D } from "./WGL10Context3D";
import { WGL20Context3D } from "./WGL20Context3D";

export const VERSIONS = [2, 1] as const;

type Device = WGL10Context3D | WGL20Context3D;

const devices = new Map<string, Device>();

/** All tests of a page share one of each kind: making it takes longer than most tests do. */
export function makeDevice(version: 1 | 2, width = 4, height = 4, optimizeUniforms = true): Device {
  const kind = `${version} ${optimizeUniforms}`;
  const device = devices.get(kind) ?? openDevice(version, optimizeUniforms);
  devices.set(kind, device);
  device.__frameNumber = 1;
  device.configureBackBuffer(width, height);
  device.setRenderToBackBuffer();
  return device;
}

function openDevice(version: 1 | 2, optimizeUniforms: boolean): Device {
  const canvas = document.createElement("canvas");
  const attributes = { alpha: true, depth: false, premultipliedAlpha: true, optimizeUniforms };
  const gl = canvas.getContext(version === 2 ? "webgl2" : "webgl", attributes);
  return version === 2
    ? new WGL20Context3D(canvas, attributes, gl as WebGL2RenderingContext)
    : new WGL10Context3D(canvas, attributes, gl as WebGLRenderingContext);
}

/** Attribute 0 runs over the whole target, attribute 1 over a texture; both from the top left. */
export function bindQuad(device: WContext3D): () => void {
  const corners = [-1, 1, 0, 0, 1, 1, 1, 0, 1, -1, 1, 1, -1, -1, 0, 1];
  const vertices = device.createVertexBuffer(4, 4);
  vertices.uploadFromTypedArray(new Float32Array(corners));
  const indices = device.createIndexBuffer(6);
  indices.uploadFromTypedArray(new Uint16Array([0, 2, 1, 0, 3, 2]));
  device.setVertexBufferAt(0, vertices, 0, 2);
  device.setVertexBufferAt(1, vertices, 2, 2);
  return () => device.drawTriangles(indices);
}

/** R, G, B, A from the top row down. */
export function readTarget(device: WContext3D, width = 4, height = 4): number[] {
  const row = 4 * width;
  const pixels = new Uint8Array(row * height);
  let rows: number[] = [];
  device.drawToBitmapData({
    width,
    height,
    __allocPixels: () => pixels,
    __fromPixels: (_pixels, _width, _height, flip) => {
      const lines = Array.from({ length: height }, (_, y) => [
        ...pixels.subarray(row * y, row * (y + 1)),
      ]);
      rows = (flip ? lines.reverse() : lines).flat();
    },
    __updatePixelsPostProcessing() {},
  });
  return rows;
}
