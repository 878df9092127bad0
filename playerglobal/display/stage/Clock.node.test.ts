/*
 * Runs a real stage and clock against a simulated browser, without waiting for real time. `now`
 * stands behind `performance.now`, and the stubbed `requestAnimationFrame` keeps the clock's
 * callback in `onBrowserFrame`, so `run` can move time on and fire one browser frame after
 * another. What the picture asks of its context lands in `calls`. The tests then compare on which
 * browser frames the movie moved, which timers fired and what was drawn.
 */
import { afterEach, beforeEach, expect, test, vi } from "vitest";
import { clearInterval, getTimer, setInterval } from "../../events/timing";
import type { WebGLContext2D } from "../../render/WebGLContext2D";
import { currentStage } from "../currentStage";
import { DisplayObject } from "../DisplayObject";
import { setPublicScope } from "../engine/dirty";
import { Stage } from "../Stage";
import { type TimelineObject, timelineObjects } from "./registries";

let now = 0;
let stage: Stage;
let calls: string[];
let isBlank: boolean;
let onBrowserFrame: () => void;

/** Writes down what the stage asks of its drawing context. */
function recordingContext(): WebGLContext2D {
  const scope = { x: 0, y: 0, width: 650, height: 500 };
  const answers: Record<string, unknown> = {
    contextScope: scope,
    dirty: () => isBlank,
  };
  // There is no set trap, so a method assigned to the context, such as `enter` in a later test,
  // lands in `answers` and takes the place of the recording one.
  return new Proxy(answers, {
    get: (known, name: string) =>
      name in known
        ? known[name]
        : () => {
            calls.push(name);
            return false;
          },
  }) as unknown as WebGLContext2D;
}

beforeEach(() => {
  now = 1000;
  calls = [];
  isBlank = false;
  vi.spyOn(performance, "now").mockImplementation(() => now);
  vi.stubGlobal("requestAnimationFrame", (callback: () => void) => {
    onBrowserFrame = callback;
    return 1;
  });
  vi.stubGlobal("cancelAnimationFrame", () => {
    // A cancelled request leaves a callback that does nothing, so `run` still moves time on but no
    // frame happens.
    onBrowserFrame = () => {};
  });
  stage = new Stage();
  currentStage.current = stage;
  stage._picture.ctx = recordingContext();
  stage.frameRate = 24;
  stage._clock.start();
});
afterEach(() => {
  stage._clock.release();
  currentStage.current = null;
  vi.restoreAllMocks();
  vi.unstubAllGlobals();
});

/** Answers the browser frames, of so many, on which the movie moved on. */
function run(browserFrames: number, interval: () => number): number[] {
  const moved: number[] = [];
  for (let i = 0; i < browserFrames; i++) {
    now += interval();
    const before = Stage.sFrameNumber;
    onBrowserFrame();
    // An index is noted once for each movie frame, so it appears twice when one browser frame runs
    // two.
    for (let n = before; n < Stage.sFrameNumber; n++) moved.push(i);
  }
  return moved;
}

test.each([
  ["60 Hz", 1000 / 60, 0],
  ["120 Hz", 1000 / 120, 0],
  ["144 Hz", 1000 / 144, 0],
  ["60 Hz whose callbacks come up to 6 ms late", 1000 / 60, 6],
  ["30 ms of work in every frame, which skips a refresh", 2000 / 60, 0],
  ["40 ms from frame to frame", 40, 0],
])("a movie of 24 frames a second keeps its rate: %s", (_name, interval, jitter) => {
  let due = now;
  let turn = 0;
  const next = (): number => {
    // Lateness is measured from the ideal time `due`, not from the last callback, so it never adds
    // up. With a jitter of 6 the turns 7, 4, 1 make callbacks 4.2, 2.4 and 0.6 ms late.
    due += interval;
    turn = (turn + 7) % 10;
    return due + (jitter * turn) / 10 - now;
  };
  const frames = run(Math.round(60_000 / interval), next).length / 60;
  expect(frames).toBeGreaterThan(23.5);
  expect(frames).toBeLessThan(24.5);
});

test("the movie's frames are spread evenly over those of the browser", () => {
  // A movie frame takes 41.7 ms, a browser frame 16.7 ms. After frame 0 the wait is 25 ms, then
  // 8.3 on frame 1, which is above the early share of 4.2, and -8.3 on frame 2, which runs.
  expect(run(20, () => 1000 / 60)).toEqual([0, 2, 4, 7, 9, 12, 14, 17, 19]);
});

test("a long pause is followed by one frame at a time", () => {
  run(10, () => 1000 / 60);
  // The wait is cut off at one movie frame below zero, so 90 seconds leave at most one frame to
  // make up for.
  expect(run(1, () => 90_000)).toHaveLength(1);
  expect(run(60, () => 1000 / 60).length).toBeLessThan(27);
});

test("a clock that catches up runs the frames that slow ones have left out", () => {
  const work = [50, 0, 0, 0];
  new DisplayObject().addEventListener("enterFrame", () => {
    now += work.shift() ?? 0;
  });
  const drawing = [70];
  const { ctx } = stage._picture;
  ctx.enter = () => {
    now += drawing.shift() ?? 0;
  };
  stage._clock.catchesUp = true;
  // Frame 0 takes 50 ms of scripts and 70 of drawing. That is 78 ms over the frame time, but the
  // debt is capped at the longest run, 50. Frame 1 pays 41.7 of it with a second movie frame; the
  // 8 ms left are too few for another on frame 2.
  expect(run(3, () => 42)).toEqual([0, 1, 1, 2]);
});

test("a driven clock moves timers and the movie on by hand, and draws when asked", () => {
  const { _clock: clock } = stage;
  const ticks: number[] = [];
  clock.drive();
  const start = getTimer();
  const timer = setInterval(() => ticks.push(getTimer() - start), 1000);
  run(10, () => 42);
  expect([ticks, getTimer() - start]).toEqual([[], 0]);
  calls = [];
  clock.advance(48, false);
  // 48 frames of 41.7 ms make 2000 ms, so a timer of one second fires twice.
  expect(ticks).toEqual([1000, 2000]);
  expect(calls).not.toContain("present");
  clock.advance(1, true);
  expect(calls).toContain("present");

  clock.release();
  clearInterval(timer);
  expect(run(3, () => 42)).toEqual([0, 1, 2]);
  // 49 driven frames give about 2042 ms, and the three browser frames after the release add 126.
  expect(getTimer() - start).toBeGreaterThan(2100);
});

test("while the movie rests no time passes for it", () => {
  const ticks: number[] = [];
  const start = getTimer();
  const timer = setInterval(() => ticks.push(getTimer() - start), 1000);
  run(10, () => 42);
  stage._clock.isResting = true;
  expect(run(100, () => 42)).toEqual([]);
  stage._clock.isResting = false;
  expect(run(13, () => 42)).toHaveLength(13);
  // Only unrested time counts: 10 and 13 frames of 42 ms make 966 ms. Two more reach 1050, and the
  // timer fires.
  expect(ticks).toEqual([]);
  run(2, () => 42);
  expect(ticks).toHaveLength(1);
  clearInterval(timer);
});

test("frame rates become whole numbers from 1 to 60", () => {
  const rates = [0, -5, Number.NaN, Number.POSITIVE_INFINITY, Number.NEGATIVE_INFINITY, 1000, 29.9];
  const kept = rates.map((rate) => {
    stage.frameRate = rate;
    return stage.frameRate;
  });
  // NaN and positive infinity fall back to 24; the others are clamped, and fractions are cut off,
  // not rounded.
  expect(kept).toEqual([1, 1, 24, 24, 1, 60, 29]);
});

test("a stage at rest draws once more after the last change, then only looks", () => {
  const presented = (): number => {
    calls = [];
    run(1, () => 42);
    return calls.filter((call) => call === "present").length;
  };
  isBlank = true;
  expect(presented()).toBe(1);
  isBlank = false;
  expect([presented(), presented(), presented()]).toEqual([1, 0, 0]);
  expect(calls).toContain("batchStop");
});

test("a movie frame takes its steps in order, and a failing one leaves nothing behind", () => {
  const steps: string[] = [];
  const listener = new DisplayObject();
  for (const type of ["enterFrame", "frameConstructed", "exitFrame", "render"]) {
    listener.addEventListener(type, (event) => steps.push(event.type));
  }
  const clip = Object.assign(new DisplayObject(), {
    __enterFrame: () => steps.push("advance"),
    __exitFrame: (step: number) => steps.push(step === 0 ? "tidy" : "scripts"),
  }) as unknown as TimelineObject;
  timelineObjects.add(clip);
  // Added twice, the clip must still take each step once per frame.
  timelineObjects.add(clip);
  stage.invalidate();
  run(1, () => 42);
  const frame = ["tidy", "advance", "enterFrame", "frameConstructed", "scripts", "exitFrame"];
  // `splice(0)` empties the list as well, so the next check sees only its own frame.
  expect(steps.splice(0)).toEqual([...frame, "render"]);

  stage.__internal.__predraw = () => {
    throw new globalThis.Error("broken");
  };
  // `setPublicScope` answers the value it replaces, so the second call shows whether the failed
  // frame put the scope back to 1.
  const before = setPublicScope(1);
  expect(() => run(1, () => 42)).toThrow("broken");
  expect([before, setPublicScope(1)]).toEqual([1, 1]);
  expect(steps.splice(0)).toEqual(frame);

  timelineObjects.remove(clip);
  stage._clock.isPaused = true;
  run(5, () => 42);
  expect(steps).toEqual([]);
  // Pausing also halts the scheduler, which is shared beyond this stage, and `release` does not
  // resume it.
  stage._clock.isPaused = false;
  listener.removeEventListeners();
});
