import type { DisplayObjectInternal } from "../display/engine/DisplayObjectInternal";

export const Motion = {
  NONE: 0,
  /** Only the place changes. */
  MOVED: 1,
  /** Size or turn change, too. */
  RESHAPED: 2,
} as const;

/** How text will be drawn: it moves along with whatever contains it. */
export function motionOf(internal: DisplayObjectInternal, isReshaped: boolean): number {
  for (let at: DisplayObjectInternal | null = internal; at !== null; at = at.__above) {
    if (at.__matrixAnim > 1) return isReshaped ? Motion.RESHAPED : Motion.MOVED;
  }
  return Motion.NONE;
}
