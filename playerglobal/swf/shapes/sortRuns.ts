import type { ShapeSubPath } from "./ShapeSubPath";

/**
 * Orders the runs of one style so that each starts where the one before it ended, as far as there
 * is such a run: the first that is left. Otherwise the last one that is left begins a new outline.
 */
export function sortRuns(runs: readonly ShapeSubPath[]): ShapeSubPath[] {
  if (runs.length < 2) return runs.slice();
  const starts = runsByStart(runs);
  const order: ShapeSubPath[] = [];
  let last = runs.length - 1;
  let current: ShapeSubPath | undefined = runs[0];
  while (current !== undefined) {
    current.sorted = true;
    order.push(current);
    current = takeContinuation(starts, current);
    if (current !== undefined) continue;
    while (last >= 0 && runs[last].sorted) last--;
    current = runs[last];
  }
  return order;
}

/** The open runs by a hash of their start, in order. */
function runsByStart(runs: readonly ShapeSubPath[]): Map<number, ShapeSubPath[]> {
  const starts = new Map<number, ShapeSubPath[]>();
  for (const run of runs) {
    if (run.isClosed()) continue;
    const key = hash(run.fromX, run.fromY);
    const list = starts.get(key);
    if (list === undefined) starts.set(key, [run]);
    else list.push(run);
  }
  return starts;
}

function takeContinuation(
  starts: ReadonlyMap<number, readonly ShapeSubPath[]>,
  run: ShapeSubPath,
): ShapeSubPath | undefined {
  return starts
    .get(hash(run.toX, run.toY))
    ?.find((candidate) => !candidate.sorted && candidate.continues(run));
}

function hash(x: number, y: number): number {
  return Math.imul(x, 73856093) ^ Math.imul(y, 19349663);
}
