/*
 * Checks random noise and clouds by their statistics, since the exact pixels are not laid down.
 * Every picture is drawn over grey and split into lists of channel values, so that a channel left
 * untouched would show up as 128. Further draws with changed arguments tell which of them matter.
 */
import { expect, test } from "vitest";
import { Point } from "../display/geometry/Point";
import { VERSIONS } from "../gpu/testing";
import { BitmapData } from "../render/bitmap/BitmapData";
import { openContext } from "../render/testing";
import "./fillSlots";

const SIDE = 48;

/** Each channel of a picture that was drawn over a grey one: red, green, blue and alpha. */
function channelsOf(draw: (bitmap: BitmapData) => void, transparent = true, side = SIDE) {
  const bitmap = new BitmapData(side, side, transparent, 0xff808080);
  draw(bitmap);
  const colors = Array.from({ length: side * side }, (_, i) =>
    bitmap.getPixel32(i % side, Math.floor(i / side)),
  );
  // Pixels are packed with alpha in the top byte, then red, green and blue.
  return [16, 8, 0, 24].map((shift) => colors.map((color) => (color >>> shift) & 255));
}

const kindsOf = (values: readonly number[]): number => new Set(values).size;
const same = (values: readonly number[], value: number): boolean =>
  values.every((each) => each === value);

test.each(VERSIONS)("noise is random within its bounds, and repeats (WebGL %i)", (version) => {
  openContext(version, 64, 64);
  const noise = (...args: Parameters<BitmapData["noise"]>) =>
    channelsOf((bitmap) => bitmap.noise(...args));
  // Channels 5 is red (1) plus blue (4); the others must come out as 0 for green and 255 for
  // alpha.
  const [red, green, blue, alpha] = noise(7, 100, 163, 5);
  expect([Math.min(...red, ...blue), Math.max(...red, ...blue)]).toEqual([100, 163]);
  // The bounds 100 and 163 are both included, which makes 64 values.
  expect([kindsOf(red), kindsOf(blue)]).toEqual([64, 64]);
  expect(same(green, 0) && same(alpha, 255)).toBe(true);
  // Neighbours, in both directions and in the other channel, are no more alike than any two.
  const likeness = (other: readonly number[], step: number) => {
    // A correlation: 131.5 is the middle of 100 to 163, and 341 about the variance of 64 equally
    // likely values, (64 * 64 - 1) / 12. Missing neighbours count as the middle and add nothing.
    const products = red.map((value, i) => (value - 131.5) * ((other[i + step] ?? 131.5) - 131.5));
    return products.reduce((sum, value) => sum + value, 0) / red.length / 341;
  };
  const others = [likeness(red, 1), likeness(red, SIDE), likeness(blue, 0)];
  expect(Math.max(...others.map(Math.abs))).toBeLessThan(0.1);
  expect(likeness(noise(8, 100, 163, 5)[0], 0)).toBeLessThan(0.1);
  expect(noise(7, 100, 163, 5)[0]).toEqual(red);
  const gray = noise(-3, 0, 255, 7, true);
  expect(gray[1]).toEqual(gray[0]);
  expect(gray[2]).toEqual(gray[0]);
  expect(kindsOf(noise(1, 0, 255, 8)[3])).toBeGreaterThan(200);
  // An opaque bitmap keeps its alpha at 255 even when noise is asked for in all four channels.
  expect(same(channelsOf((bitmap) => bitmap.noise(1, 0, 255, 15), false)[3], 255)).toBe(true);
});

test.each(VERSIONS)("clouds are smooth and follow their settings (WebGL %i)", (version) => {
  openContext(version, 64, 64);
  type Settings = Parameters<BitmapData["perlinNoise"]>;
  const clouds = (...args: Settings) => channelsOf((bitmap) => bitmap.perlinNoise(...args));
  const [red, green, blue, alpha] = clouds(24, 16, 1, 5, false, false, 5);
  expect(same(green, 0) && same(alpha, 255)).toBe(true);
  expect(kindsOf(red)).toBeGreaterThan(50);
  expect(blue).not.toEqual(red);
  // The last pixel of a row is skipped, because with a step of 1 its neighbour in the list begins
  // the next row.
  const steps = (step: number) =>
    red.slice(step).map((value, i) => (i % SIDE === SIDE - 1 ? 0 : Math.abs(value - red[i])));
  // The steepest slope between two random values that lie 24 or 16 pixels apart.
  expect(Math.max(...steps(1))).toBeLessThanOrEqual(Math.ceil((1.5 * 255) / 24) + 1);
  // Here 1.5 * 255 / 16 is 23.9, so a step may be 24, plus 1 for rounding.
  expect(Math.max(...steps(SIDE))).toBeLessThanOrEqual(Math.ceil((1.5 * 255) / 16) + 1);

  // With these settings a seed larger by 1000000 and both flags turned on give the very same
  // picture.
  expect(clouds(24, 16, 1, 1000005, true, true, 5)[0]).toEqual(red);
  expect(clouds(24, 16, 1, -5, false, false, 5)[0]).not.toEqual(red);
  expect(clouds(24, 16, 3, 5, false, false, 5)[0]).not.toEqual(red);
  // In grey the channel choice of 0 does not matter: all three colours equal the red of the
  // coloured clouds.
  const gray = clouds(24, 16, 1, 5, false, false, 0, true);
  expect(gray.slice(0, 3)).toEqual([red, red, red]);
  const still = clouds(24, 16, 2, 0, false, false);
  expect([kindsOf(still[0]), kindsOf(still[1]) > 50]).toEqual([1, true]);

  const shifted = clouds(24, 16, 1, 5, false, false, 5, false, [new Point(3, 2)])[0];
  // Only 40 by 40 places are compared, so that those moved by 3 and 2 still lie within the 48 by
  // 48 picture.
  const places = Array.from({ length: 40 * 40 }, (_, i) => SIDE * Math.floor(i / 40) + (i % 40));
  const off = places.map((at) => Math.abs(shifted[at] - red[at + 2 * SIDE + 3]));
  expect(Math.max(...off)).toBeLessThanOrEqual(1);
});

test("clouds stay where they are, whatever the size of the bitmap", () => {
  openContext(2, 64, 64);
  const draw = (bitmap: BitmapData) => bitmap.perlinNoise(10, 10, 2, 3, false, false);
  const small = channelsOf(draw, true, 20)[0];
  const large = channelsOf(draw, true, 70)[0];
  // Looks up the same x and y in the wider picture: index 25 is place 5, 1 and becomes 75.
  expect(small).toEqual(small.map((_, i) => large[70 * Math.floor(i / 20) + (i % 20)]));
});
