import type { Motion } from "../compiler/figure/Pose";

/** Somebody lives under the ground: parts of the drawing "title/below". */
export const LODGERS = ["cave", "lodger", "lodger2"];
/** In frames. */
export const WATCH = 288;
const BLINKS = [40, 46, 150, 220];

/** They look about. */
export const watchful: Motion = (frame) => {
  const shown = !BLINKS.some((at) => frame >= at && frame < at + 3);
  return {
    lodger: { shown, x: frame > 100 && frame < 190 ? 4 : 0 },
    lodger2: { shown, x: frame > 108 && frame < 196 ? 3 : 0 },
  };
};
