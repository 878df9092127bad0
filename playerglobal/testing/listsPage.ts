/** The page of `compareLists.ts`. */
import file from "../../assets/fonts/OpenSans-Regular.ttf?url";
import { startModule } from "../../bench/startModule";
import { loadFont } from "../text/font/loadFont";
import { compareList, HEIGHT, simplify, WIDTH } from "./randomList";

export { compareList, simplify };

export async function start(): Promise<void> {
  await startModule();
  const bytes = new Uint8Array(await (await fetch(file)).arrayBuffer());
  loadFont("device|regular::Segoe UI Regular", bytes);
}

const ZOOM = 3;

/** As the address of an image: what was found, what was wanted, and the difference four times as strong. */
export function paint(found: Uint8Array, wanted: Uint8Array): string {
  const difference = wanted.map((value, i) => 255 - Math.min(4 * Math.abs(value - found[i]), 255));
  const canvas = document.createElement("canvas");
  canvas.width = 3 * ZOOM * WIDTH;
  canvas.height = ZOOM * HEIGHT;
  const pen = canvas.getContext("2d")!;
  pen.imageSmoothingEnabled = false;
  // The lowest row comes first.
  pen.setTransform(ZOOM, 0, 0, -ZOOM, 0, ZOOM * HEIGHT);
  for (const [i, data] of [found, wanted, difference].entries()) {
    const part = document.createElement("canvas");
    part.width = WIDTH;
    part.height = HEIGHT;
    const image = new ImageData(new Uint8ClampedArray(data), WIDTH, HEIGHT);
    part.getContext("2d")!.putImageData(image, 0, 0);
    pen.drawImage(part, i * WIDTH, 0);
  }
  return canvas.toDataURL();
}
