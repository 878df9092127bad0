/*
 * Drives Tweener with a clock moved by hand and frames broadcast by hand, so each result depends
 * only on the simulated time. The tests share Tweener's list of running changes, while the box is
 * made anew for each of them.
 */
import { beforeEach, expect, test, vi } from "vitest";
import { Event } from "zovir/events";
import { broadcast } from "../../playerglobal/display/broadcast";
import { type Transition, Tweener } from "./Tweener";

let now = 0;
vi.spyOn(performance, "now").mockImplementation(() => now);

/**
 * Steps of 100 ms stay below Tweener's longest frame of 0.25 s, so no time is cut off. The small
 * tolerance keeps rounding from adding a frame.
 */
function run(seconds: number): void {
  for (const end = now + 1000 * seconds; now < end - 1e-6; ) {
    now += 100;
    broadcast(new Event(Event.ENTER_FRAME));
  }
}

let box: { x: number; alpha: number };
beforeEach(() => {
  box = { x: 10, alpha: 1 };
});

test("after its delay a change starts from what the object is then, and ends exactly", () => {
  const onComplete = vi.fn();
  Tweener.add(box, { x: 20, time: 1, delay: 1, transition: "linear", onComplete });
  run(1);
  // Set when the delay has just run out but before the start is read. Half a second later x is
  // therefore halfway from 0 to 20, not from 10 to 20.
  box.x = 0;
  Tweener.add(box, { alpha: 0, time: 0.2 });
  run(0.5);
  expect(box.x).toBeCloseTo(10, 0);
  expect(onComplete).not.toHaveBeenCalled();
  run(1);
  expect(box).toEqual({ x: 20, alpha: 0 });
  expect(onComplete).toHaveBeenCalledOnce();
});

test("a later change of the same number wins, and a removed one stops where it is", () => {
  Tweener.add(box, { x: 100, alpha: 0, time: 1 });
  // Takes only x from the first change; its alpha still runs to 0.
  Tweener.add(box, { x: -10, time: 1 });
  run(1.1);
  expect(box).toEqual({ x: -10, alpha: 0 });
  Tweener.add(box, { x: 0, time: 1, transition: "linear" });
  run(0.5);
  Tweener.remove(box);
  const { x } = box;
  run(1);
  expect(box.x).toBe(x);
  expect(x).toBeCloseTo(-5, 0);
});

/** At a quarter, half and three quarters of the time. */
const courses: readonly (readonly [Transition, number, number, number])[] = [
  ["easeOutCubic", 0.578, 0.875, 0.984],
  ["easeInQuad", 0.063, 0.25, 0.563],
  ["easeInOutCubic", 0.063, 0.5, 0.938],
  ["easeOutBack", 0.817, 1.088, 1.064],
  ["easeOutBounce", 0.473, 0.766, 0.973],
];
test.each(courses)("%s", (transition, ...parts) => {
  box.x = 0;
  Tweener.add(box, { x: 1, time: 1.2, transition });
  // Each run is a quarter of 1.2 s. With easeInQuad that gives 0.0625, 0.25 and 0.5625, rounded to
  // three places.
  const seen = parts.map(() => {
    run(0.3);
    return Math.round(box.x * 1000) / 1000;
  });
  expect(seen).toEqual(parts);
  run(0.3);
  expect(box.x).toBe(1);
});
