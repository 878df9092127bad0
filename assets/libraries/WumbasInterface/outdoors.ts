import { Clip, type Layer } from "../../compiler/characters/Clip";
import { Shape } from "../../compiler/characters/Shape";
import { animate, group, put } from "../../compiler/clips";
import { Figure } from "../../compiler/figure/Figure";
import { sway } from "../../compiler/figure/motions";
import { mixedColor } from "../../compiler/pictures";
import type { Fill } from "../../compiler/svg/Fill";
import { LODGERS, WATCH, watchful } from "../burrow";
import { boxOf, sheet } from "./pieces";

/*
 * What lies around the screens. Their drawings are 650 x 500; wide and tall windows show more: land
 * to both sides, clouds above, and what is under the ground.
 */

const WIDTH = 650;
/** From the drawing's upper edge to that of the tallest window. */
const HIGH = 1000;

const scene = new Figure("title/scene");
const below = new Figure("title/below");

/** Colours of what lies outdoors: on the beach, at night, and in the village. */
const COLOURS = {
  clouds: ["ffffff e2f6f3", "7fa9d6 7099cc", "ffffff ecf6ea"],
  cap: [
    "b9694a 6a3042 ffe9ae fffae6",
    "55508f 2c2658 5fd3a4 b0f5cd",
    "9f4641 5e2435 f9d27f fff0bd",
  ],
  earth: [
    "dc8f58 824a34 8d5038 5b3029 a65e43",
    "6f6bab 474280 413c7a 241f4a 5a5598",
    "c9604a 7a3436 7f3738 4a1f2a 97433f",
  ],
  stones: ["94543b b5838c d9ada6", "4a4585 8f93cc b7bde6", "853a3a e08a68 f3b08a"],
  cave: ["593224 6f3f2c", "241f4a 2f2a5c", "4a1f2a 5e2435"],
};
/** The third colour of the second row. */
const CAP = 4;
const [onBeach, atNight, inVillage] = [0, 1, 2].map((place) =>
  Object.values(COLOURS).flatMap((rows) =>
    rows[place].split(" ").map((color) => Number(`0xff${color}`)),
  ),
);

/** A part of the beach's drawings in the colours of another place. */
function painted(figure: Figure, id: string, colours: readonly number[]): Shape {
  const changed = (color: number): number => colours[onBeach.indexOf(color)] ?? color;
  const fills = figure.part(id).shape.fills.map(({ steps, paint }): Fill => {
    if (paint.kind === "color")
      return { steps, paint: { kind: "color", color: changed(paint.color) } };
    const stops = paint.stops.map(([at, color]) => [at, changed(color)] as const);
    return { steps, paint: { ...paint, stops } };
  });
  return new Shape(fills);
}

/** Land's cap; its ends join, and lie over each other a little. */
const SAND = 1765;

const UNDERGROUND = ["deep", "earth", "layers", "stones", ...LODGERS];

function outdoors(colours: readonly number[]) {
  /** The wind takes clouds of a kind along together. */
  const cloud = (id: string, every: number): Clip => {
    const drifting = put(painted(scene, id, colours), { motion: sway(every, { it: { x: 22 } }) });
    return new Clip({ frames: every, layers: [drifting] });
  };
  const sand = painted(scene, "sand", colours);
  const instead = Object.fromEntries(
    UNDERGROUND.map((id) => [id, { show: painted(below, id, colours) }]),
  );
  return {
    cloudL: cloud("cloudL", 1080),
    cloudR: cloud("cloudR", 840),
    cap: colours[CAP],
    earth: put(painted(scene, "earth", colours)),
    sand: [-2, -1, 0, 1, 2].map((i) => put(sand, { x: i * SAND })),
    underground: put(animate(below, WATCH, watchful, { only: UNDERGROUND, instead })),
  };
}

export type Outdoors = ReturnType<typeof outdoors>;

export const beach = outdoors(onBeach);
export const night = outdoors(atNight);
export const village = outdoors(inVillage);

/** The drawing's sky, deeper above, with what shines in it. */
export function sky(drawing: Figure): Layer[] {
  const [air, ...lights] = drawing.part("sky").shape.fills;
  if (air.paint.kind === "color") throw new Error("A sky grows paler towards the land.");
  const [[, top]] = air.paint.stops;
  return [
    put(sheet([-WIDTH, -HIGH, 3 * WIDTH, HIGH + 1], mixedColor(top, 0xff1f55a8, 0.5), top)),
    put(new Shape([air]), { x: -WIDTH, scaleX: 3 }),
    ...(lights.length > 0 ? [put(new Shape(lights))] : []),
  ];
}

const heavens = new Figure("screens/title2").part("stars").shape;

/** Over the stars of the drawings, and beside them. */
export const stars: readonly Layer[] = [
  put(heavens, { x: -WIDTH }),
  put(heavens, { x: WIDTH }),
  put(heavens, { x: WIDTH, y: -370, scaleX: -1 }),
  put(heavens, { y: -740 }),
];

/** Clouds around the drawing: up to its edges, above it, and further out. */
export function clouds({ cloudL, cloudR }: Outdoors): Layer[] {
  return [
    put(cloudR, { x: -130, y: 170 }),
    put(cloudL, { x: 790, y: 96 }),
    put(cloudR, { x: 120, y: -96, scale: 1.1 }),
    put(cloudL, { x: 500, y: -226, scale: 1.1 }),
    put(cloudL, { x: 210, y: -350 }),
  ];
}

/** Drawings go on so far beyond their edges, or almost: no gap may show. */
const BLEED = 5.5;

/** Land goes on mirrored at both edges, so that what reaches an edge meets itself there. */
export function land(...shapes: readonly Shape[]): Layer[] {
  return shapes.flatMap((shape) => [
    put(shape, { x: -2 * BLEED, scaleX: -1 }),
    put(shape, { x: 2 * (WIDTH + BLEED), scaleX: -1 }),
    put(shape),
  ]);
}

const isStrip = (fill: Fill): boolean => boxOf(fill).width > WIDTH;

/** In pixels: below it the cap's line would still be seen. */
const LINE = 4;

/**
 * The drawing's ground, which has ends, gives way to one without; what grows on it stays. Its cap can be
 * thicker than drawn: where the window ends within it, one would see spikes.
 */
export function ground(
  drawing: Figure,
  { cap, earth, sand, underground }: Outdoors,
  thicker = 0,
): Layer[] {
  const { fills } = drawing.part("ground").shape;
  const { top } = boxOf(fills.findLast(isStrip)!);
  const y = top - boxOf(scene.part("sand").shape.fills.at(-1)!).top;
  const more = [
    put(group(...sand), { y: y + thicker }),
    put(sheet([-WIDTH, top + LINE, 3 * WIDTH, thicker + LINE], cap)),
  ];
  return [
    put(group(earth), { y }),
    underground,
    ...land(new Shape(fills.filter((fill) => !isStrip(fill)))),
    put(group(...sand), { y }),
    ...(thicker > 0 ? more : []),
  ];
}
