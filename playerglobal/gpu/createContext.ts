/*
 * Asks a canvas for a WebGL 2 context, then for WebGL 1 under its two names, and wraps the first
 * one it gets in the matching device. The attributes are settled before the first request, because
 * a canvas keeps those its context was made with. Without a context it throws a message meant for
 * players.
 */
import { TOLD_TO_PLAYERS } from "../kernel/errorScreen";
import { Error } from "../kernel/errors/Error";
import { trace } from "../kernel/log";
import { wasLostLately } from "./graphicsOff";
import type { CanvasLayer } from "./resources";
import type { DeviceAttributes, WContext3D } from "./WContext3D";
import { WGL10Context3D } from "./WGL10Context3D";
import { WGL20Context3D } from "./WGL20Context3D";

const DEFAULTS: DeviceAttributes = {
  alpha: false,
  depth: false,
  stencil: false,
  antialias: false,
  premultipliedAlpha: false,
  preserveDrawingBuffer: false,
  failIfMajorPerformanceCaveat: false,
};

const NO_GRAPHICS =
  "This browser does not let the game use the graphics processor (WebGL). Please allow hardware " +
  "acceleration in its settings, or open the game in another browser.";

const GRAPHICS_OFF =
  "The browser has switched off its graphics for the moment. The game goes on by itself as soon as " +
  "they are back; your progress is saved.";

/** Makes the device of a canvas: WebGL 2 where the browser has it, else WebGL 1. */
export function createContext(
  canvas: HTMLCanvasElement,
  wanted: DeviceAttributes | null = null,
  stage3D: CanvasLayer | null = null,
): WContext3D {
  // Copied, since the Safari case below writes to it; null spreads to nothing and leaves the
  // defaults.
  const attributes = { ...DEFAULTS, ...wanted };
  if (!attributes.alpha && isSafari()) {
    // Safari shows an opaque canvas wrongly; a black ground looks the same.
    attributes.alpha = true;
    canvas.style.backgroundColor = "black";
  }
  const webgl2 = request(canvas, "webgl2", attributes) as WebGL2RenderingContext | null;
  if (webgl2) {
    announce(2);
    return new WGL20Context3D(canvas, attributes, webgl2, stage3D);
  }
  const webgl =
    request(canvas, "webgl", attributes) ?? request(canvas, "experimental-webgl", attributes);
  // A loss noted less than 300 000 ms ago makes the refusal look temporary, so the text differs.
  if (!webgl) throw new Error(wasLostLately() ? GRAPHICS_OFF : NO_GRAPHICS, TOLD_TO_PLAYERS);
  announce(1);
  return new WGL10Context3D(canvas, attributes, webgl as WebGLRenderingContext, stage3D);
}

function isSafari(): boolean {
  const agent = globalThis.navigator.userAgent;
  // Chrome, Edge and Opera also put Safari in their user agent, so that name alone proves nothing.
  return agent.includes("Safari") && !/Chrom|Edg|OPR/.test(agent);
}

function announce(version: number): void {
  trace(`[Context3D] WebGL version: ${version}`);
}

/** A browser that refuses a kind by an exception has simply not got it. */
function request(
  canvas: HTMLCanvasElement,
  kind: string,
  attributes: DeviceAttributes,
): RenderingContext | null {
  try {
    // A canvas that already has a context of another kind answers null.
    return canvas.getContext(kind, attributes);
  } catch {
    return null;
  }
}
