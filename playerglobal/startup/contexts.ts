import { getCanvas } from "../kernel/canvases";
import { Error } from "../kernel/errors/Error";
import { contextHook } from "../render/contextHook";
import type { WebGLContext2D } from "../render/WebGLContext2D";
import { Capabilities } from "../services/Capabilities";
import { parts } from "./parts";

const contexts: WebGLContext2D[] = [];

/** The drawing context of a stage, made on the first call. */
export function getCtx(stageIndex = 0): WebGLContext2D {
  contexts[stageIndex] ??= createContext(getCanvas(stageIndex));
  return contexts[stageIndex];
}

function createContext(canvas: HTMLCanvasElement): WebGLContext2D {
  if (!parts.createContext) throw new Error("Nothing can draw on a stage here.");
  // The stage gives it its own size later; until then nothing may be cut off. A canvas that is in use
  // already would wait here for the programs that are being compiled.
  canvas.width = Capabilities.screenResolutionX;
  canvas.height = Capabilities.screenResolutionY;
  const context = parts.createContext(canvas);
  context.configureBackBuffer(canvas.width, canvas.height);
  return context;
}

contextHook.current = { getCtx };
