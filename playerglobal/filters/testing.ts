/** Help for tests that compare filters with a model over plain arrays. */
import { expect } from "vitest";
import { BitmapData } from "../render/bitmap/BitmapData";

/** Red, green, blue and alpha from 0 to 1; colours are multiplied by alpha. */
export type Pixel = readonly number[];
/** What a picture has at a place; nothing beyond its edges. */
export type Picture = (x: number, y: number) => Pixel;

export const CLEAR: Pixel = [0, 0, 0, 0];

export function randomBitmap(width: number, height: number, seed: number): BitmapData {
  let state = seed;
  const random = (): number => {
    state = (state * 16807) % 2147483647;
    return state % 256;
  };
  const bitmap = new BitmapData(width, height, true, 0);
  for (let y = 0; y < height; y++) {
    for (let x = 0; x < width; x++) {
      // Of pale pixels, eight bits do not tell the colour exactly.
      const alpha = random() < 60 ? 0 : 128 + (random() >> 1);
      bitmap.setPixel32(
        x,
        y,
        ((alpha << 24) | (random() << 16) | (random() << 8) | random()) >>> 0,
      );
    }
  }
  return bitmap;
}

export function pictureOf(bitmap: BitmapData): Picture {
  const pixels = Array.from({ length: bitmap.width * bitmap.height }, (_, at) => {
    const color = bitmap.getPixel32(at % bitmap.width, Math.floor(at / bitmap.width));
    const alpha = (color >>> 24) / 255;
    return [...[16, 8, 0].map((shift) => (((color >> shift) & 255) * alpha) / 255), alpha];
  });
  return (x, y) =>
    x < 0 || y < 0 || x >= bitmap.width || y >= bitmap.height
      ? CLEAR
      : pixels[y * bitmap.width + x];
}

/** Tells the places where the bitmap has another colour than the model; small errors are allowed. */
export function expectPicture(bitmap: BitmapData, model: Picture, tolerance = 3): void {
  const found = pictureOf(bitmap);
  const faults: string[] = [];
  for (let y = 0; y < bitmap.height; y++) {
    for (let x = 0; x < bitmap.width; x++) {
      const [is, wanted] = [found(x, y), model(x, y)];
      if (is.every((value, i) => Math.abs(value - wanted[i]) * 255 <= tolerance)) continue;
      const inBytes = (pixel: Pixel) => pixel.map((value) => Math.round(value * 255)).join(" ");
      faults.push(`${x},${y}: ${inBytes(is)} instead of ${inBytes(wanted)}`);
    }
  }
  expect(faults.slice(0, 12)).toEqual([]);
}

export const limited = (value: number): number => Math.min(Math.max(value, 0), 1);

/** Colours not multiplied by alpha, and back. */
export const pure = ([r, g, b, a]: Pixel): Pixel =>
  a > 0 ? [r / a, g / a, b / a, a] : [r, g, b, a];
export const multiplied = ([r, g, b, a]: Pixel): Pixel => [r * a, g * a, b * a, a];

export const sumOf = (pixels: readonly Pixel[]): Pixel =>
  CLEAR.map((_, i) => pixels.reduce((sum, pixel) => sum + pixel[i], 0));
export const scaled = (pixel: Pixel, factor: number): Pixel => pixel.map((value) => value * factor);
