/** Help for tests that draw: a drawing context of either WebGL version, and what it shows. */
import type { Picture } from "../testing/comparePictures";
import { contextHook } from "./contextHook";
import { frameClock } from "./frameClock";
import { WebGLContext2D } from "./WebGLContext2D";

const contexts = new Map<1 | 2, WebGLContext2D>();

/**
 * Bitmaps made from now on belong to it. All tests of a page share one for each version, since making
 * it takes longer than most tests do; it starts as a new one does.
 */
export function openContext(version: 1 | 2, width: number, height: number): WebGLContext2D {
  const context = contexts.get(version) ?? makeContext(version);
  contexts.set(version, context);
  contextHook.current = { getCtx: () => context };
  context.configureBackBuffer(width, height);
  // Caches of earlier tests age by it.
  context.frameNumber(frameClock.frame + 1);
  context.enter(false);
  return context;
}

/** For tests of what a context makes once. */
export function openNewContext(version: 1 | 2, width: number, height: number): WebGLContext2D {
  contexts.get(version)?.context().dispose();
  contexts.delete(version);
  return openContext(version, width, height);
}

function makeContext(version: 1 | 2): WebGLContext2D {
  const canvas = document.createElement("canvas");
  if (version === 1) {
    const getContext = canvas.getContext.bind(canvas) as (...args: unknown[]) => unknown;
    const withoutWebGL2 = (kind: string, ...rest: unknown[]) =>
      kind === "webgl2" ? null : getContext(kind, ...rest);
    canvas.getContext = withoutWebGL2 as typeof canvas.getContext;
  }
  return new WebGLContext2D(canvas);
}

/** The current target, colours multiplied by alpha. */
export function readPicture(ctx: WebGLContext2D, width: number, height: number): Picture {
  const data = new Uint8Array(4 * width * height);
  ctx.updatePixelsAtBitmapData({
    width,
    height,
    __allocPixels: () => data,
    __fromPixels: (_pixels, _width, _height, flip) => flip && data.set(rowsReversed(data, width)),
    __updatePixelsPostProcessing() {},
  });
  return { width, height, data };
}

function rowsReversed(data: Uint8Array, width: number): Uint8Array {
  const row = 4 * width;
  const reversed = new Uint8Array(data.length);
  for (let from = 0; from < data.length; from += row) {
    reversed.set(data.subarray(from, from + row), data.length - row - from);
  }
  return reversed;
}
