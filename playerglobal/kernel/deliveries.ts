/** What the bundle brings after start-up, a file at a time. */
export interface Delivery {
  readonly file: string;
  /** The libraries that it brings, or parts of them. */
  readonly libraries: readonly string[];
}

interface Expected extends Delivery {
  readonly arrival: Promise<void>;
  readonly end: () => void;
}

/** In the order of their coming. */
let expected: readonly Expected[] = [];

/** Whether all of a library is there; its symbols are empty until then. */
export function libraryReady(name: string): boolean {
  return expected.every(({ libraries }) => !libraries.includes(name));
}

/** Resolves when all of a library is there. What somebody waits for comes before all the rest. */
export async function whenLibraryReady(name: string): Promise<void> {
  const awaited = expected.filter(({ libraries }) => libraries.includes(name));
  expected = [...awaited, ...expected.filter((each) => !awaited.includes(each))];
  await Promise.all(awaited.map(({ arrival }) => arrival));
}

export function expectDeliveries(deliveries: readonly Delivery[]): void {
  const added = deliveries.map((delivery) => {
    let end = (): void => {};
    const arrival = new Promise<void>((resolve) => {
      end = resolve;
    });
    return { ...delivery, arrival, end };
  });
  expected = [...expected, ...added];
}

export function nextDelivery(): Delivery | undefined {
  return expected[0];
}

export function endDelivery({ file }: Delivery): void {
  const ended = expected.filter((each) => each.file === file);
  expected = expected.filter((each) => each.file !== file);
  for (const { end } of ended) end();
}

/** Resolves with each file that comes; false when none is on its way. */
export async function nextArrival(): Promise<boolean> {
  if (expected.length === 0) return false;
  await Promise.race(expected.map(({ arrival }) => arrival));
  return true;
}
