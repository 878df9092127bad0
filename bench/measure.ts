/** One side of a comparison. */
export interface Side {
  readonly name: string;
  /** Does all that a frame takes. */
  drawFrame(frame: number): void;
  /** Waits for the GPU, outside the measured time. */
  finish(): void;
}

const WARM_UP = 5;
const SAMPLES = 41;

export const waitFor = (gl: WebGLRenderingContext): (() => void) => {
  const pixel = new Uint8Array(4);
  return () => gl.readPixels(0, 0, 1, 1, gl.RGBA, gl.UNSIGNED_BYTE, pixel);
};

/** Each look at `memory` is a new reading; a reading itself does not change. */
export const usedBytes = (): number =>
  (performance as unknown as { memory: { usedJSHeapSize: number } }).memory.usedJSHeapSize;

const median = (values: number[]): number => values.sort((a, b) => a - b)[values.length >> 1];

/**
 * Median script time of a frame, in milliseconds. The clock is coarse, so that a sample has several
 * frames. The sides take turns: a busy moment hits all.
 */
export function measure(sides: readonly Side[], frames: number): number[] {
  const times = sides.map((): number[] => []);
  let frame = 1;
  for (let sample = -WARM_UP; sample < SAMPLES; sample++) {
    sides.forEach((side, index) => {
      side.finish();
      const start = performance.now();
      for (let i = 0; i < frames; i++) side.drawFrame(frame + i);
      if (sample >= 0) times[index].push((performance.now() - start) / frames);
    });
    frame += frames;
  }
  return times.map(median);
}

/** The first side is ours; the others' times are also given as multiples of it. */
export function report(what: string, sides: readonly Side[], times: readonly number[]): void {
  const parts = sides.map(({ name }, i) => {
    const ratio = i === 0 ? "" : ` (${(times[i] / times[0]).toFixed(1)} times as long)`;
    return `${name} ${times[i].toFixed(2)} ms${ratio}`;
  });
  console.log(`${what}: ${parts.join(", ")}`);
}
