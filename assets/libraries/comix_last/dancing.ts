import { Clip, type Layer } from "../../compiler/characters/Clip";
import { put } from "../../compiler/clips";
import type { Figure } from "../../compiler/figure/Figure";
import { ease, keys, repeat } from "../../compiler/figure/motions";
import type { Motion, Pose } from "../../compiler/figure/Pose";

/** So long is a beat of the music, and the first one is heard in this frame. */
export const BEAT = 9.5;
export const FIRST = 2;
/** The last frame, which stays. */
export const END = 361;
/** Where all stand. */
export const GROUND = 430;

/** Up and down on each beat, with soft knees. */
export function hops(height: number, every = BEAT): Motion {
  const soft = { it: { scaleX: 1.07, scaleY: 0.91 } };
  return repeat(
    every,
    keys(
      [1, soft],
      [1 + every / 4, { it: { y: -height * 0.7, scaleX: 0.96, scaleY: 1.05 } }, ease.steady],
      [1 + every / 2, { it: { y: -height } }, ease.out],
      [1 + every, soft, ease.in],
    ),
  );
}

/** A pose in which some parts do something else. */
export function but(pose: Pose, parts: readonly string[], motion: Motion): Motion {
  return (frame) => {
    const other = motion(frame);
    return { ...pose, ...Object.fromEntries(parts.map((id) => [id, other[id]])) };
  };
}

/** Four beats of somebody who moves as one; on their own move only his limbs. */
export function dance(
  figure: Figure,
  limbs: Motion,
  whole: Motion,
  ...things: readonly Layer[]
): Clip {
  const frames = 4 * BEAT;
  const body = new Clip({ frames, layers: [...figure.layers(limbs), ...things] });
  return new Clip({ frames, layers: [put(body, { motion: whole })] });
}
