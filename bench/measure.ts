/** What is measured. */
export interface Work {
  /** Does all that a frame takes. */
  drawFrame(frame: number): void;
  /** Waits for the GPU, outside the measured time. */
  finish(): void;
}

/** One side of a comparison. */
export interface Side extends Work {
  readonly name: string;
}

const WARM_UP = 5;
export const SAMPLES = 41;

export const waitFor = (gl: WebGLRenderingContext): (() => void) => {
  const pixel = new Uint8Array(4);
  return () => gl.readPixels(0, 0, 1, 1, gl.RGBA, gl.UNSIGNED_BYTE, pixel);
};

/** Each look at `memory` is a new reading; a reading itself does not change. */
export const usedBytes = (): number =>
  (performance as unknown as { memory: { usedJSHeapSize: number } }).memory.usedJSHeapSize;

export const median = (values: number[]): number =>
  values.sort((a, b) => a - b)[values.length >> 1];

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

/**
 * A comparison whose sides each get a browser process of their own: within one page the same code can
 * take half as long again, by what else ran there. A benchmark exports it as default.
 */
export interface Contest {
  readonly cases: readonly string[];
  readonly sides: readonly string[];
  /** Milliseconds that a frame takes; both are given by their places in the lists. */
  sample(side: number, which: number): Promise<number>;
}

/** Of each side a function that starts it, and answers the one that sets up a case. */
export type Start = () => Promise<(which: number) => Work>;

export function contest(
  cases: readonly string[],
  framesOf: (which: number) => number,
  sides: Readonly<Record<string, Start>>,
): Contest {
  let open: ((which: number) => Work) | null = null;
  let current: Work | null = null;
  let currentCase = -1;
  let frame = 1;
  const run = (frames: number): number => {
    current!.finish();
    const start = performance.now();
    for (let i = 0; i < frames; i++) current!.drawFrame(frame++);
    return (performance.now() - start) / frames;
  };
  const sample = async (side: number, which: number): Promise<number> => {
    if (which !== currentCase) {
      open ??= await Object.values(sides)[side]();
      current = open(which);
      currentCase = which;
      for (let i = 0; i < WARM_UP; i++) run(framesOf(which));
    }
    return run(framesOf(which));
  };
  return { cases, sides: Object.keys(sides), sample };
}

/** The first side is ours; the others' times are also given as multiples of it. */
export function report(
  what: string,
  sides: readonly { name: string }[],
  times: readonly number[],
): void {
  const parts = sides.map(({ name }, i) => {
    const ratio = i === 0 ? "" : ` (${(times[i] / times[0]).toFixed(1)} times as long)`;
    return `${name} ${times[i].toFixed(2)} ms${ratio}`;
  });
  console.log(`${what}: ${parts.join(", ")}`);
}
