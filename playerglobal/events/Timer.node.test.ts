/*
 * Checks the timer against a clock that the tests move by hand. Each simulated frame advances the
 * mocked time and then lets the scheduler run once, so the ticks depend on no real waiting.
 */
import { afterEach, beforeEach, expect, test, vi } from "vitest";
import { scheduler } from "../kernel/async";
import { Timer } from "./Timer";
import type { TimerEvent } from "./TimerEvent";

/**
 * Not reset between tests: the scheduler is shared, and its time should not run backwards.
 */
let now = 1e6;
beforeEach(() => {
  vi.spyOn(performance, "now").mockImplementation(() => now);
});
afterEach(() => {
  vi.restoreAllMocks();
});

function frames(count: number, duration = 40): void {
  for (let i = 0; i < count; i++) {
    now += duration;
    scheduler.resolve();
  }
}

function logged(timer: Timer): string[] {
  const log: string[] = [];
  const note = (event: TimerEvent) => log.push(`${event.type} ${timer.currentCount}`);
  timer.addEventListener("timer", note);
  timer.addEventListener("timerComplete", note);
  return log;
}

test("a timer ticks at most once a frame and completes with its last tick", () => {
  const timer = new Timer(10, 3);
  const log = logged(timer);
  timer.start();
  // The second start finds the timer running and does nothing; another schedule would add extra
  // ticks.
  timer.start();
  frames(6);
  expect(log).toEqual(["timer 1", "timer 2", "timer 3", "timerComplete 3"]);
  expect(timer.running).toBe(false);
});

test("changes of a running timer take effect at once", () => {
  const timer = new Timer(0);
  const log = logged(timer);
  timer.start();
  frames(5);
  expect(log).toHaveLength(5);

  timer.delay = 100;
  // Two frames make 80 ms, short of the new delay; the third reaches 120 ms and brings tick 6.
  frames(2);
  expect(log).toHaveLength(5);
  frames(1);
  expect(log).toHaveLength(6);

  // Six ticks already exceed two, so the setter stops the timer without sending timerComplete.
  timer.repeatCount = 2;
  expect(timer.running).toBe(false);
  timer.start();
  timer.reset();
  expect([timer.running, timer.currentCount]).toEqual([false, 0]);
  expect(log).not.toContain("timerComplete 6");
});

test.each([-1, Number.NaN, Number.POSITIVE_INFINITY])("a delay of %s is refused", (delay) => {
  const refusal = expect.objectContaining({ errorID: 2066 });
  expect(() => new Timer(delay)).toThrow(refusal);
  const timer = new Timer(5);
  expect(() => {
    timer.delay = delay;
  }).toThrow(refusal);
  // The check throws before the assignment, so the old delay survives.
  expect(timer.delay).toBe(5);
});
