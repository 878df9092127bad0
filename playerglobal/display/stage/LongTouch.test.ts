/*
 * Plays one finger's touches through `follow` on a canvas under fake timers, then compares where
 * `contextmenu` was asked for with what each case expects.
 */
import { afterEach, beforeEach, expect, test, vi } from "vitest";
import { settings } from "../../kernel/settings";
import { LongTouch } from "./LongTouch";

beforeEach(() => {
  // Without debug mode `follow` never starts its timer.
  settings.debug = true;
  vi.useFakeTimers();
});
afterEach(() => {
  settings.debug = false;
  vi.useRealTimers();
});

// From the start at 10, a move to 14 stirs 4 pixels, under the limit of 10, so the timer runs on;
// 40 is 30 away and clears it.
test.each<[string, [type: string, x: number, after: number][], boolean]>([
  ["rests", [["touchmove", 14, 300]], true],
  ["moves on", [["touchmove", 40, 300]], false],
  ["is taken away", [["touchend", 10, 300]], false],
])("a finger that %s", (_, later, asks) => {
  const canvas = document.createElement("canvas");
  const opened = vi.fn();
  canvas.addEventListener("contextmenu", opened);
  const { follow } = new LongTouch();
  for (const type of ["touchstart", "touchmove", "touchend"]) {
    canvas.addEventListener(type, follow as (event: globalThis.Event) => void);
  }
  for (const [type, clientX, after] of [["touchstart", 10, 0] as const, ...later]) {
    vi.advanceTimersByTime(after);
    const touch = new Touch({ identifier: 1, target: canvas, clientX, clientY: 20 });
    const touches = type === "touchend" ? [] : [touch];
    canvas.dispatchEvent(new globalThis.TouchEvent(type, { touches, changedTouches: [touch] }));
  }
  vi.advanceTimersByTime(1000);
  // The request keeps the place of the touchstart, hence 10 and not 14.
  expect(opened.mock.calls.map(([{ clientX, clientY }]) => [clientX, clientY])).toEqual(
    asks ? [[10, 20]] : [],
  );
});
