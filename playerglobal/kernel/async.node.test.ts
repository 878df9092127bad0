/*
 * Drives a `Scheduler` by a hand-set clock, so that no real time passes and each `frameAt` stands
 * for one movie frame. Closures report through `note` into `calls`, which `frameAt` empties first,
 * so its result shows that frame alone.
 */
import { afterEach, beforeEach, expect, test, vi } from "vitest";
import { Scheduler } from "./async";

let now: number;
let calls: unknown[];
let scheduler: Scheduler;
const note = (...args: unknown[]): void => void calls.push(...args);

function frameAt(time: number): unknown[] {
  now = time;
  calls = [];
  scheduler.resolve();
  return calls;
}

beforeEach(() => {
  now = 0;
  calls = [];
  scheduler = new Scheduler(() => now);
  vi.spyOn(console, "error").mockImplementation(() => {});
});
afterEach(() => {
  vi.restoreAllMocks();
});

test("timeouts fire in the order of their requests, none in the frame that asked for it", () => {
  // The outer call runs in the frame at 40, and the inner one carries that frame's number, so even
  // with a delay of 0 it waits for 41.
  scheduler.setTimeout(() => scheduler.setTimeout(note, 0, "inner"), 30);
  scheduler.setTimeout(note, 20, "b", 1);
  const cleared = scheduler.setTimeout(note, 10, "cleared");
  scheduler.setTimeout(note, Number.NaN, "at once");
  scheduler.clearTimeout(cleared);
  expect(frameAt(5)).toEqual(["at once"]);
  expect(frameAt(40)).toEqual(["b", 1]);
  expect(frameAt(41)).toEqual(["inner"]);
  expect(frameAt(99)).toEqual([]);
});

test("an interval that fell behind fires once a frame and keeps its spacing", () => {
  const id = scheduler.setInterval(note, 10, "tick");
  const ticks = [25, 26, 27, 31].map((time) => frameAt(time).length);
  // Due times are 10, 20 and 30: 25 takes the first, 26 the second, 27 comes too early for 30, and
  // 31 takes the third.
  expect(ticks).toEqual([1, 1, 0, 1]);
  scheduler.clearInterval(id);
  expect(frameAt(100)).toEqual([]);
});

test("the time of a pause does not count", () => {
  scheduler.setTimeout(note, 100, "late");
  scheduler.setInterval(note, 50, "tick");
  now = 40;
  scheduler.pause();
  expect(frameAt(600_000)).toEqual([]);
  scheduler.resume();
  // The pause lasted 599960 ms, which moves the due times 50 and 100 to 600010 and 600060.
  expect(frameAt(600_005)).toEqual([]);
  expect(frameAt(600_010)).toEqual(["tick"]);
  expect(frameAt(600_060)).toEqual(["late", "tick"]);
});

test("queued calls run first, in order, and a throwing one stops neither them nor the timers", () => {
  const later = scheduler.handler((text: string) => {
    if (text === "bad") throw "no";
    if (text === "again") later("queued meanwhile");
    note(text);
  });
  scheduler.setTimeout(note, 0, "timer");
  for (const text of ["a", "bad", "again"]) later(text);
  expect(calls).toEqual([]);
  expect(frameAt(1)).toEqual(["a", "again", "timer"]);
  expect(console.error).toHaveBeenCalledTimes(1);
  // `_runQueue` swaps the queues before it runs them, so this text went into the next frame's
  // queue.
  expect(frameAt(2)).toEqual(["queued meanwhile"]);
});
