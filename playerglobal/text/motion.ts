import type { DisplayObjectInternal } from "../display/engine/DisplayObjectInternal";

/** Whether the object will be drawn smoothly, because it moves or something that contains it does. */
export function isInMotion(twin: DisplayObjectInternal): boolean {
  for (let at: DisplayObjectInternal | null = twin; at !== null; at = at.__above) {
    if (at.__matrixAnim > 1) return true;
  }
  return false;
}
