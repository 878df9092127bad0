/*
 * Decodes one drawing from deflate, PNG and JPEG data, with the module and with the browser, and
 * prints both times. The module has to be started first, because put and both comparisons use it.
 * Inputs are copied into its memory once and stay there, while a round frees only what it has
 * decoded.
 */
import { ASM } from "../playerglobal/kernel/native/ASM";
import type { NativeCodecs } from "../playerglobal/kernel/native/NativeCodecs";
import { startModule } from "./startModule";

/** Inflate and PNG decoding against the browser's own native code, on one drawing and its pixels. */
const SIDE = 1024;
const ROUNDS = 30;

let module: NativeCodecs;

function put(bytes: Uint8Array): number {
  const address = ASM.getBuffer(bytes.length, 1);
  module.HEAPU8.set(bytes, address);
  return address;
}

function drawing(): OffscreenCanvas {
  const canvas = new OffscreenCanvas(SIDE, SIDE);
  const context = canvas.getContext("2d", { willReadFrequently: true })!;
  for (let i = 0; i < 400; i++) {
    // Both factors are odd and so share no divisor with 1024: among these 400 shapes no two
    // centres have the same x or the same y.
    const x = (i * 389) % SIDE;
    const y = (i * 641) % SIDE;
    const colours = context.createRadialGradient(x, y, 0, x, y, 90);
    colours.addColorStop(0, `hsl(${i * 47} 80% 60%)`);
    colours.addColorStop(1, `hsl(${i * 31} 70% 30%)`);
    context.fillStyle = i % 3 ? `hsl(${i * 53} 70% 50%)` : colours;
    context.beginPath();
    // The end angle of 7 is beyond a full turn, about 6.28, so the ellipse is closed.
    context.ellipse(x, y, 20 + (i % 70), 90 - (i % 60), i, 0, 7);
    context.fill();
  }
  return canvas;
}

/** Milliseconds of the fastest round. */
async function fastest(run: () => unknown): Promise<number> {
  let best = Number.POSITIVE_INFINITY;
  for (let round = 0; round < ROUNDS; round++) {
    const start = performance.now();
    await run();
    best = Math.min(best, performance.now() - start);
  }
  return best;
}

async function compare(
  what: string,
  ours: () => unknown,
  browsers: () => Promise<unknown>,
): Promise<void> {
  const own = await fastest(ours);
  const native = await fastest(browsers);
  // Above 1 the module is the faster one: 20 ms in the browser against 10 ms here gives 2.00.
  const speed = (native / own).toFixed(2);
  console.log(
    `${what}: ${own.toFixed(2)} ms, browser ${native.toFixed(2)} ms: ${speed} × its speed`,
  );
}

async function compareInflate(canvas: OffscreenCanvas): Promise<void> {
  const pixels = canvas.getContext("2d")!.getImageData(0, 0, SIDE, SIDE).data;
  // In this API "deflate" means the zlib format, with its header and checksum, and not a bare
  // deflate stream.
  const packing = new Blob([pixels]).stream().pipeThrough(new CompressionStream("deflate"));
  const packed = new Uint8Array(await new Response(packing).arrayBuffer());
  const packedAt = put(packed);
  const packedBlob = new Blob([packed]);
  await compare(
    `inflate ${(pixels.length / 2 ** 20).toFixed(0)} MB`,
    () => {
      const { resultBuffer } = module.decompressZLIB(packedAt, packed.length, pixels.length);
      // The copy must be made before the buffer is freed. It also matches the browser's side,
      // which ends with bytes of its own.
      const bytes = module.HEAPU8.slice(resultBuffer, resultBuffer + pixels.length);
      ASM.freeBuffer(resultBuffer);
      return bytes;
    },
    () => {
      const stream = packedBlob.stream().pipeThrough(new DecompressionStream("deflate"));
      return new Response(stream).arrayBuffer();
    },
  );
}

async function comparePictures(canvas: OffscreenCanvas, type: string): Promise<void> {
  // PNG is lossless and ignores the quality; it matters for JPEG.
  const blob = await canvas.convertToBlob({ type, quality: 0.9 });
  const file = new Uint8Array(await blob.arrayBuffer());
  const fileAt = put(file);
  await compare(
    `${type} of ${SIDE} × ${SIDE}`,
    () => ASM.freeBuffer(module.decode(fileAt, file.length).decodedData),
    async () => (await createImageBitmap(blob)).close(),
  );
}

async function run(): Promise<void> {
  module = await startModule();
  const canvas = drawing();
  await compareInflate(canvas);
  await comparePictures(canvas, "image/png");
  await comparePictures(canvas, "image/jpeg");
}
export default run();
