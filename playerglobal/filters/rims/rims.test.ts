/*
 * Compares the bevel and the two gradient filters with models computed pixel by pixel on plain
 * arrays. Each model builds a rim from the source picture by moving, blurring and colouring it;
 * the main test then combines rim and object for each type, with and without knockout. The models
 * repeat the filters' order of steps, so a change to that order has to be made in both. Two
 * shorter tests cover the area of an inner bevel and improper gradients.
 */
import { expect, test } from "vitest";
import { Point } from "../../display/geometry/Point";
import { Rectangle } from "../../display/geometry/Rectangle";
import { VERSIONS } from "../../gpu/testing";
import { BitmapData } from "../../render/bitmap/BitmapData";
import { openContext } from "../../render/testing";
import type { BitmapFilter } from "../BitmapFilter";
import { BlurFilter } from "../BlurFilter";
import "../fillSlots";
import {
  CLEAR,
  expectPicture,
  limited,
  multiplied,
  type Picture,
  type Pixel,
  pictureOf,
  pure,
  randomBitmap,
  scaled,
  sumOf,
} from "../testing";
import { BevelFilter } from "./BevelFilter";
import { GradientBevelFilter } from "./GradientBevelFilter";
import { GradientGlowFilter } from "./GradientGlowFilter";

const SIDE = 48;
/**
 * Clear pixels on each side of the block, for the moved and blurred rim; the block itself is 48 -
 * 2 * 14 = 20 wide.
 */
const ROOM = 14;
const DISTANCE = 3;
const STRENGTH = 1.5;
const COLORS = [0xff0000, 0x00ff80, 0x2040ff, 0xffffff];
const ALPHAS = [0, 1, 0.5, 1];
/**
 * 100 and 140 lie on either side of 127, so both halves of a bevel's gradient begin between two
 * steps.
 */
const RATIOS = [0, 100, 140, 255];

const over = (top: Pixel, under: Pixel): Pixel => sumOf([top, scaled(under, 1 - top[3])]);
const erased = (pixel: Pixel, by: Pixel): Pixel => scaled(pixel, 1 - by[3]);
/**
 * Keeps only the pixel's alpha: at 0.5, yellow with alpha 0.8 gives red and green 0.4, blue 0,
 * alpha 0.4.
 */
const colored = (pixel: Pixel, color: number, alpha: number): Pixel =>
  multiplied([...[16, 8, 0].map((shift) => ((color >> shift) & 255) / 255), pixel[3] * alpha]);
/**
 * Sideways only, which is enough because the filters under comparison have angle 0.
 */
const moved =
  (picture: Picture, x: number): Picture =>
  (atX, atY) =>
    picture(atX - x, atY);

/** Drawn into a bitmap and blurred there; blurs have a test of their own. */
function softened(picture: Picture): Picture {
  const bitmap = new BitmapData(SIDE, SIDE, true, 0);
  for (let y = 0; y < SIDE; y++) {
    for (let x = 0; x < SIDE; x++) {
      // `setPixel32` takes colours that are not multiplied by alpha, so they are divided by it
      // first.
      const bytes = pure(picture(x, y)).map((value) => Math.round(limited(value) * 255));
      const color = (bytes[3] << 24) | (bytes[0] << 16) | (bytes[1] << 8) | bytes[2];
      bitmap.setPixel32(x, y, color >>> 0);
    }
  }
  bitmap.applyFilter(bitmap, bitmap.rect, new Point(), new BlurFilter(4, 4, 2));
  const blurred = pictureOf(bitmap);
  return (x, y) => {
    const pixel = blurred(x, y);
    // Strength raises alpha up to 1 and the colour by the same factor: 0.5 becomes 0.75, while 0.8
    // becomes 1 with a factor of 1.25. Empty pixels are kept from a division by zero.
    return scaled(pixel, pixel[3] > 0 ? limited(pixel[3] * STRENGTH) / pixel[3] : 0);
  };
}

/** What the gradient has for a shadow, over the whole of it or one of its halves. */
function graded(alpha: number, half: "lower" | "upper" | null): Pixel {
  const steps = RATIOS.map((ratio, i) => {
    // Both halves count outwards from 127. Ratio 100 is at 54 in the lower half and at -54 in the
    // upper, 140 at -26 and 26.
    const place = { lower: (127 - ratio) * 2, upper: (ratio - 127) * 2 };
    return {
      at: (half ? place[half] : ratio) / 255,
      color: pure(colored([0, 0, 0, 1], COLORS[i], 1)),
      alpha: ALPHAS[i],
    };
  });
  // The lower half's places fall as the ratios rise; the search below needs them rising.
  if (half === "lower") steps.reverse();
  let result: Pixel = CLEAR;
  steps.forEach(({ at, color, alpha: end }, i) => {
    const next = steps[i + 1];
    // Where two spans meet both match, and the later one overwrites the result, as in the shader.
    // Past the last step its colour holds.
    if (alpha < at || (next && alpha > next.at)) return;
    // For alpha 0 in the lower half, between -26 and 54, the share is 26 / 80 = 0.325.
    const share = next ? (alpha - at) / (next.at - at) : 0;
    const mixed = color.map((value, k) => value + ((next ?? steps[i]).color[k] - value) * share);
    const opacity = end + ((next ?? steps[i]).alpha - end) * share;
    result = multiplied([...mixed.slice(0, 3), opacity]);
  });
  return result;
}

type Rim = (source: Picture) => Picture;

const bevelRim: Rim = (source) => {
  const [ahead, behind] = [moved(source, DISTANCE), moved(source, -DISTANCE)];
  return softened((x, y) => {
    const [a, b] = [ahead(x, y), behind(x, y)];
    // Two opaque copies give 2, limited to 1, and the rim vanishes there; two of alpha 0.5 leave
    // half of it.
    const overlap = limited(2 * a[3] * b[3]);
    // The highlight lies over the shadow, as the filter draws it second.
    const rim = over(colored(b, 0xffff00, 0.8), colored(a, 0x000080, 1));
    return erased(rim, [0, 0, 0, overlap]);
  });
};
const gradientRim: Rim = (source) => {
  const shadow = softened(moved(source, DISTANCE));
  return (x, y) => graded(shadow(x, y)[3], null);
};
const gradientBevelRim: Rim = (source) => {
  const [ahead, behind] = [moved(source, DISTANCE), moved(source, -DISTANCE)];
  const lower = softened((x, y) => erased(ahead(x, y), behind(x, y)));
  const upper = softened((x, y) => erased(behind(x, y), ahead(x, y)));
  return (x, y) => {
    const [a, b] = [graded(lower(x, y)[3], "lower"), graded(upper(x, y)[3], "upper")];
    // Either half shows only as far as the other is transparent, which is what XOR does.
    return sumOf([erased(a, b), erased(b, a)]);
  };
};

type Settings = [type: string, knockout: boolean];
/**
 * From `colors` to `quality` in the constructor's order. The blur must agree with the one in
 * `softened`.
 */
const gradient = [COLORS, ALPHAS, RATIOS, 4, 4, STRENGTH, 2] as const;
const KINDS: [name: string, make: (...settings: Settings) => BitmapFilter, rim: Rim][] = [
  [
    "bevel",
    (...settings) =>
      new BevelFilter(DISTANCE, 0, 0xffff00, 0.8, 0x000080, 1, 4, 4, STRENGTH, 2, ...settings),
    bevelRim,
  ],
  [
    "gradient glow",
    (...settings) => new GradientGlowFilter(DISTANCE, 0, ...gradient, ...settings),
    gradientRim,
  ],
  [
    "gradient bevel",
    (...settings) => new GradientBevelFilter(DISTANCE, 0, ...gradient, ...settings),
    gradientBevelRim,
  ],
];

/** A block with ragged edges, in the middle of an empty picture. */
function ragged(): BitmapData {
  const bitmap = new BitmapData(SIDE, SIDE, true, 0);
  const inner = SIDE - 2 * ROOM;
  const noise = randomBitmap(inner, inner, 3);
  bitmap.copyPixels(noise, noise.rect, new Point(ROOM, ROOM));
  // An opaque core of 14 by 14 pixels leaves a ragged band 3 wide, so the edge has both holes and
  // partly transparent pixels.
  bitmap.fillRect(new Rectangle(ROOM + 3, ROOM + 3, inner - 6, inner - 6), 0xff40a0c0);
  return bitmap;
}

const CASES = VERSIONS.flatMap((version) => KINDS.map((kind) => [version, ...kind] as const));

test.each(CASES)(
  "WebGL %i, %s: a rim lies inside, outside or on both sides",
  (version, _name, make, rimOf) => {
    openContext(version, SIDE, SIDE);
    const bitmap = ragged();
    const source = pictureOf(bitmap);
    const rim = rimOf(source);
    const inner = (x: number, y: number, knockout: boolean): Pixel => {
      const [object, edge] = [source(x, y), rim(x, y)];
      // Inside, the rim is cut to the object's alpha and replaces the object by its own. Object
      // 0.5 and rim 0.4 give 0.2 of rim and 0.3 of object, so the object's alpha remains.
      const within = scaled(edge, object[3]);
      if (knockout) return within;
      const shown = sumOf([within, scaled(object, 1 - edge[3])]);
      return [...shown.slice(0, 3), object[3]];
    };
    const outer = (x: number, y: number, knockout: boolean): Pixel =>
      knockout ? erased(rim(x, y), source(x, y)) : over(source(x, y), rim(x, y));
    for (const knockout of [false, true]) {
      const models: Record<string, Picture> = {
        inner: (x, y) => inner(x, y, knockout),
        outer: (x, y) => outer(x, y, knockout),
        full: (x, y) => over(inner(x, y, knockout), outer(x, y, knockout)),
        // A type that is none of the three draws nothing, with or without knockout.
        other: () => CLEAR,
      };
      for (const [type, model] of Object.entries(models)) {
        const target = new BitmapData(SIDE, SIDE, true, 0);
        target.applyFilter(bitmap, bitmap.rect, new Point(), make(type, knockout));
        expectPicture(target, model, 6);
      }
    }
  },
);

// Filters the whole bitmap, then only the block's own area put back in the same place. Both must
// look alike, although the rim is made from copies moved beyond that area, and the reported
// rectangle must not grow.
test("an inner bevel needs room to be drawn, but none to be shown", () => {
  openContext(2, SIDE, SIDE);
  const bitmap = ragged();
  const whole = new BitmapData(SIDE, SIDE, true, 0);
  const filter = new BevelFilter();
  whole.applyFilter(bitmap, bitmap.rect, new Point(), filter);
  const area = new Rectangle(ROOM, ROOM, SIDE - 2 * ROOM, SIDE - 2 * ROOM);
  const part = new BitmapData(SIDE, SIDE, true, 0);
  part.applyFilter(bitmap, area, new Point(ROOM, ROOM), filter);
  expectPicture(part, pictureOf(whole), 1);
  expect(String(part.generateFilterRect(area, filter))).toBe(String(area));
});

test("without a proper gradient, a glow is white, or there is none", () => {
  openContext(2, SIDE, SIDE);
  const bitmap = new BitmapData(8, 8, false, 0);
  const glowOf = (...lists: number[][]) => {
    const target = new BitmapData(20, 20, true, 0);
    const filter = new GradientGlowFilter(
      0,
      0,
      ...(lists as [number[], number[], number[]]),
      6,
      6,
      9,
      1,
      "outer",
    );
    target.applyFilter(bitmap, bitmap.rect, new Point(6, 6), filter);
    // Two pixels left of the object, which starts at x = 6, and within its height; strength 9
    // makes the blurred shadow full there.
    return target.getPixel32(4, 10);
  };
  // One ratio for two colours: the shadow keeps its white.
  expect(glowOf([1, 2], [1, 1], [0]).toString(16)).toBe("ffffffff");
  // A single colour makes no gradient, so the glow stays empty.
  expect(glowOf([1], [1], [0])).toBe(0);
});
