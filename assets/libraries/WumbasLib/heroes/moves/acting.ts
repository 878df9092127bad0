import { Clip, type Layer } from "../../../../compiler/characters/Clip";
import { put } from "../../../../compiler/clips";
import type { Motion } from "../../../../compiler/figure/Pose";
import { asOne, inFrames } from "../../../../compiler/layers";

/*
 * Getting into a joint action and out of it. Each hero is drawn from the place between his soles; the
 * game brings that from where he stands to the leader's, between the frames "leaves" and "lands".
 */

/** Into an action: then its clip begins. Out of it, who lands is himself again. */
export const MOVE = 12;

type Air = readonly [leaves: number, lands: number];

/**
 * Who has not landed at the end does so in the frame after it. `x`: how far before the leader his
 * place is.
 */
export function actor(name: string, layers: readonly Layer[], air: Air, x = 0): Layer {
  const [leaves, lands] = air;
  const labels = { leaves, ...(lands <= MOVE && { lands }) };
  return put(new Clip({ frames: MOVE, labels, layers }), { name, x });
}

/** Who stays where he is. */
export function below(name: string, layers: readonly Layer[]): Layer {
  return put(new Clip({ frames: MOVE, layers }), { name });
}

export function scene(sounds: Readonly<Record<string, number>>, ...layers: Layer[]): Clip {
  return new Clip({ frames: MOVE, labels: sounds, layers });
}

/** From one height to another as things fly, and so far above the straight way. */
export function flight([leaves, lands]: Air, from: number, to: number, above: number): Motion {
  return (frame) => {
    const share = Math.min(1, Math.max(0, (frame - leaves) / (lands - leaves)));
    return { it: { y: from + (to - from) * share - 4 * above * share * (1 - share) } };
  };
}

/** Once head over heels between the frames, around a point above the soles. */
export function somersault(
  layers: readonly Layer[],
  [from, to]: Air,
  middle: number,
  way = 1,
): Layer[] {
  const turn = (frame: number): number =>
    360 * way * Math.min(1, Math.max(0, (frame - from) / (to - from)));
  return asOne(layers, (frame) => ({ it: { turn: turn(frame) } }), [0, -middle]);
}

/** Between the frames the near arm, which is drawn last, is in front of whom he holds. */
export function armInFront(
  layers: readonly Layer[],
  from: number,
  to: number,
): readonly [behind: Layer[], front: Layer[]] {
  const arm = layers.slice(-3);
  const rest = [...inFrames(1, from - 1, ...arm), ...inFrames(to + 1, MOVE, ...arm)];
  return [[...layers.slice(0, -3), ...rest], inFrames(from, to, ...arm)];
}
