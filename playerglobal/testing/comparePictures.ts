/** Comparison of drawn pictures, for tests in the browser. */
import { expect } from "vitest";
import { commands } from "vitest/browser";

/** R, G, B, A from the top row down; an `ImageData` is one. */
export interface Picture {
  readonly width: number;
  readonly height: number;
  readonly data: Uint8Array | Uint8ClampedArray;
}

const BLOCK = 8;
const MEAN_LIMIT = 2;
const BLOCK_LIMIT = 24;

/** Mean difference of the channels, of 255: over the whole picture and in the worst block. */
export function differenceOf(found: Picture, wanted: Picture): { mean: number; worst: number } {
  const { width, height } = wanted;
  const columns = Math.ceil(width / BLOCK);
  const sums = new Float64Array(columns * Math.ceil(height / BLOCK));
  const counts = new Float64Array(sums.length);
  let sum = 0;
  for (let at = 0; at < wanted.data.length; at++) {
    const pixel = at >> 2;
    const row = Math.floor(pixel / width);
    const block = Math.floor(row / BLOCK) * columns + Math.floor((pixel % width) / BLOCK);
    const difference = Math.abs(found.data[at] - wanted.data[at]);
    sum += difference;
    sums[block] += difference;
    counts[block]++;
  }
  const worst = sums.reduce((most, value, block) => Math.max(most, value / counts[block]), 0);
  return { mean: sum / wanted.data.length, worst };
}

/**
 * Fails when a viewer would see a difference: more than 2 of 255 on the average, or 24 in a block of
 * 8 × 8 pixels. Then found, wanted and difference are in `dist/pictures`, under the name given.
 */
export async function comparePictures(
  name: string,
  found: Picture,
  wanted: Picture,
): Promise<void> {
  expect(sizeOf(found), name).toEqual(sizeOf(wanted));
  const { mean, worst } = differenceOf(found, wanted);
  const isAlike = mean <= MEAN_LIMIT && worst <= BLOCK_LIMIT;
  if (!isAlike) await keepAll(name, found, wanted);
  const values = `mean ${mean.toFixed(2)}, worst block ${worst.toFixed(1)}`;
  expect(isAlike, `${name}: the pictures differ (${values}); see dist/pictures.`).toBe(true);
}

async function keepAll(name: string, found: Picture, wanted: Picture): Promise<void> {
  const data = wanted.data.map((value, at) =>
    at % 4 === 3 ? 255 : Math.abs(value - found.data[at]),
  );
  await keep(`${name}-found`, found);
  await keep(`${name}-wanted`, wanted);
  await keep(`${name}-difference`, { ...sizeOf(wanted), data });
}

const sizeOf = ({ width, height }: Picture) => ({ width, height });

async function keep(name: string, { width, height, data }: Picture): Promise<void> {
  const canvas = document.createElement("canvas");
  canvas.width = width;
  canvas.height = height;
  const image = new ImageData(new Uint8ClampedArray(data), width, height);
  canvas.getContext("2d")!.putImageData(image, 0, 0);
  const base64 = canvas.toDataURL().replace(/^.*,/, "");
  const file = `dist/pictures/${name.replace(/[^\w-]+/g, "-")}.png`;
  await commands.writeFile(file, base64, "base64");
}
