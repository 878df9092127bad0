/*
 * Composes the picture of the icon from the parts of the title scene and three posed figures. The
 * sky comes first, then the rays around a point on the horizon, then the figures.
 */
import type { Layer } from "../compiler/characters/Clip";
import { group, put, type Spot } from "../compiler/clips";
import { Figure } from "../compiler/figure/Figure";

/** What the page, phones and stores show of the game: a square of this size. */
export const SIZE = 512;

const scene = new Figure("title/scene");
const { shape: ray } = scene.part("ray");
const HORIZON = 250;

function friend(name: string, pose: string, spot: Spot): Layer {
  // The same pose is given whatever the frame, so the figure stands still.
  const figure = new Figure(`heroes/${name}`);
  return put(group(...figure.layers(() => figure.pose(pose))), spot);
}

/**
 * The 14 rays are about 25.7 degrees apart and go once round.
 */
const rays = Array.from({ length: 14 }, (_, i) =>
  put(ray, { x: SIZE / 2, y: HORIZON, turn: (i * 360) / 14 }),
);

export const icon = group(
  put(scene.part("sky").shape),
  ...rays,
  friend("slim", "stand", { x: 398, y: 624, scale: 1.9 }),
  friend("big", "stand", { x: 190, y: 570, scale: 2.05 }),
  friend("mini", "victory", { x: 384, y: 548, scale: 1.7 }),
);
