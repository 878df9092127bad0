/*
 * Measures how long one large object takes to be written and read as AMF3, compared with JSON and
 * structuredClone. The encoded forms are made once beforehand for the reading runs, and the
 * fastest time of each run is printed with two ratios.
 */
import { ByteArray } from "../playerglobal/language/ByteArray";
import "../playerglobal/language/amf/AMF";

/** Saved progress of many players: the shape of what the game stores, made large. */
const value = {
  players: Array.from({ length: 2000 }, (_, i) => ({
    name: `player ${i}`,
    level: i % 60,
    time: i * 1.25,
    done: Array.from({ length: 30 }, (__, level) => level < i % 30),
    scores: { best: i * 1000, last: i * 7, average: i / 3 },
  })),
};

function encodeAmf(): ByteArray {
  const bytes = new ByteArray();
  bytes.writeObject(value);
  return bytes;
}

const amf = encodeAmf();
const json = JSON.stringify(value);

const runs: readonly [name: string, run: () => unknown][] = [
  ["AMF3 write", encodeAmf],
  [
    "AMF3 read",
    () => {
      // Reading moves the position to the end, so each round has to go back first.
      amf.position = 0;
      return amf.readObject();
    },
  ],
  ["JSON write", () => JSON.stringify(value)],
  ["JSON read", () => JSON.parse(json)],
  ["structuredClone", () => structuredClone(value)],
];

/** Milliseconds of the fastest of many rounds, the runs taking turns. */
const best = new Map(runs.map(([name]) => [name, Number.POSITIVE_INFINITY]));
// Taking turns spreads a slow moment of the machine over all runs instead of spoiling one of them.
for (let round = 0; round < 60; round++) {
  for (const [name, run] of runs) {
    const start = performance.now();
    run();
    best.set(name, Math.min(best.get(name) ?? 0, performance.now() - start));
  }
}

const time = (name: string): number => best.get(name) ?? 0;
const amfTime = time("AMF3 write") + time("AMF3 read");
for (const [name] of runs) console.log(`${name.padEnd(16)} ${time(name).toFixed(2)} ms`);
// All the text in the value is ASCII, so the length of the JSON string is also its size in bytes.
console.log(`sizes            ${amf.length} bytes of AMF3, ${json.length} of JSON`);
console.log(
  `AMF3 both ways takes ${(amfTime / time("structuredClone")).toFixed(2)} × structuredClone`,
);
console.log(
  `                and ${(amfTime / (time("JSON write") + time("JSON read"))).toFixed(2)} × JSON`,
);
