import { Button } from "./characters/Button";
import type { Character } from "./characters/Character";
import { Clip, type Layer, type Place } from "./characters/Clip";
import { Shape } from "./characters/Shape";
import type { Figure, FigureOptions } from "./figure/Figure";
import type { Change, Motion, Pose } from "./figure/Pose";
import { chain, rotation, scaling, translation } from "./matrix";
import { Outline } from "./svg/Outline";

/* The short forms in which clips are written down. */

export interface Spot extends Change {
  readonly scale?: number;
  readonly name?: string;
  /** Moves it from its spot; the motion names it "it". */
  readonly motion?: (frame: number) => Pose;
}

/** Puts a character somewhere. */
export function put(show: Character, spot: Spot = {}): Layer {
  const { name, scale = 1, motion } = spot;
  const still = placeOf(spot, scale);
  if (motion === undefined) return { show, name, at: () => still };
  return {
    show,
    name,
    at: (frame) => {
      const { it = {} } = motion(frame);
      if (it.shown === false) return null;
      const moved = placeOf(it, 1);
      const alpha = (still.alpha ?? 1) * (moved.alpha ?? 1);
      const [, , , , x, y] = moved.matrix;
      const [a, b, c, d] = moved.matrix;
      const [e, f, g, h, left, top] = still.matrix;
      const matrix = chain([1, 0, 0, 1, left + x, top + y], [a, b, c, d, 0, 0], [e, f, g, h, 0, 0]);
      return { matrix, alpha };
    },
  };
}

function placeOf(change: Change, scale: number): Place {
  const { x = 0, y = 0, turn = 0, scaleX = 1, scaleY = 1, alpha } = change;
  const matrix = chain(translation(x, y), rotation(turn), scaling(scale * scaleX, scale * scaleY));
  return { matrix, alpha };
}

/** A clip of a figure's parts, or of some of them. */
export function animate(
  figure: Figure,
  frames: number,
  motion: Motion,
  options?: FigureOptions,
): Clip {
  return new Clip({ frames, layers: figure.layers(motion, options) });
}

/** A clip that stands still. */
export function group(...layers: readonly Layer[]): Clip {
  return new Clip({ layers });
}

/** Of the layers only what lies within the mask is shown. */
export function masked(mask: Layer, ...layers: readonly Layer[]): Layer[] {
  return [{ ...mask, masks: layers.length }, ...layers];
}

/** The area that takes the pointer, which may be larger than what is seen. */
export function disc(radius: number): Layer {
  const outline = new Outline([1, 0, 0, 1, 0, 0]);
  outline.ellipse(0, 0, radius, radius);
  return put(new Shape([{ steps: outline.steps, paint: { kind: "color", color: 0xff000000 } }]));
}

/** A button from a figure whose poses are the states. */
export function posedButton(
  figure: Figure,
  poses: { readonly up: Pose; readonly over: Pose; readonly down: Pose },
  hit: Layer,
  spot: Spot = {},
): Button {
  const state = (pose: Pose): Layer[] =>
    figure.layers(() => pose).map((layer) => within(layer, spot));
  const { up, over, down } = poses;
  return new Button({
    up: state(up),
    over: state(over),
    down: state(down),
    hit: [within(hit, spot)],
  });
}

function within(layer: Layer, spot: Spot): Layer {
  const { matrix: outer } = placeOf(spot, spot.scale ?? 1);
  return {
    ...layer,
    at: (frame) => {
      const place = layer.at(frame);
      return place && { ...place, matrix: chain(outer, place.matrix) };
    },
  };
}
