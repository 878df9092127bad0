import { blend, join, type Motion, type Pose } from "./Pose";

/* The words in which a clip tells how its parts move. All of them can be joined with `together`. */

type Ease = (share: number) => number;

export const ease = {
  steady: (t) => t,
  /** Starts fast and comes to rest. */
  out: (t) => 1 - (1 - t) ** 3,
  in: (t) => t ** 3,
  both: (t) => (1 - Math.cos(Math.PI * t)) / 2,
  /** Goes a little too far and comes back. */
  over: (t) => 1 + 2.7 * (t - 1) ** 3 + 1.7 * (t - 1) ** 2,
  /** Falls, and springs up twice. */
  bounce: (t) => {
    if (t < 0.36) return (t / 0.36) ** 2;
    if (t < 0.72) return 1 - 0.25 * (1 - ((t - 0.54) / 0.18) ** 2);
    return 1 - 0.06 * (1 - ((t - 0.86) / 0.14) ** 2);
  },
} satisfies Record<string, Ease>;

export function hold(pose: Pose): Motion {
  return () => pose;
}

export function together(...motions: readonly Motion[]): Motion {
  return (frame) => join(motions.map((motion) => motion(frame)));
}

/** To the pose, back, and as far to the other side, once in so many frames. */
export function sway(every: number, pose: Pose, late = 0): Motion {
  return (frame) => blend({}, pose, Math.sin(((frame - 1 - late) / every) * 2 * Math.PI));
}

/** To the pose and back, once in so many frames. */
export function breathe(every: number, pose: Pose, late = 0): Motion {
  return (frame) => blend({}, pose, (1 - Math.cos(((frame - 1 - late) / every) * 2 * Math.PI)) / 2);
}

/** The frame at which a pose is reached, and how the way to it goes. */
export type Key = readonly [frame: number, pose: Pose, ease?: Ease];

/** From pose to pose; before the first and after the last key that pose stays. */
export function keys(...list: readonly Key[]): Motion {
  return (frame) => {
    const next = list.findIndex(([at]) => at > frame);
    if (next < 0) return list.at(-1)![1];
    if (next === 0) return list[0][1];
    const [[fromFrame, from], [toFrame, to, way = ease.both]] = list.slice(next - 1, next + 1);
    return blend(from, to, way((frame - fromFrame) / (toFrame - fromFrame)));
  };
}

/** Shows the pose from a frame on for some frames, now and then. */
export function during(pose: Pose, length: number, ...starts: readonly number[]): Motion {
  return (frame) => (starts.some((at) => frame >= at && frame < at + length) ? pose : {});
}

/** Begins anew after so many frames. */
export function repeat(every: number, motion: Motion): Motion {
  return (frame) => motion(((frame - 1) % every) + 1);
}
