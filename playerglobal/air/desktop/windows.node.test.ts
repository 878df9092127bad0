/*
 * Tests native windows against a small window system kept in memory, whose whole state is an array
 * of windows from front to back and a count of insertions. The service is provided anew before
 * each test and withdrawn after it, so no order leaks into the next one. Fixed cases cover
 * refusals, minimizing and ownership; the last test applies repeatable pseudo-random orderings and
 * checks the ownership rule after each step.
 */
import { afterEach, beforeEach, expect, test } from "vitest";
import { Point } from "../../display/geometry/Point";
import { Rectangle } from "../../display/geometry/Rectangle";
import { provideService, type WindowSystem } from "../services";
import { NativeWindow } from "./NativeWindow";
import { NativeWindowInitOptions } from "./NativeWindowInitOptions";

/**
 * Front to back: index 0 is the foremost window, and hidden or minimized ones are absent.
 */
let order: NativeWindow[];
/**
 * Counts insertions alone, so a test can prove that a call rearranged nothing.
 */
let moves: number;
/**
 * Lifts `readonly` from the members, because a test switches `restoresLater` halfway through.
 */
let system: { -readonly [K in keyof WindowSystem]: WindowSystem[K] };

const drop = (window: NativeWindow): void => {
  // Builds a new array instead of changing the old one, so whoever holds the earlier order keeps
  // it intact.
  order = order.filter((each) => each !== window);
};
const insert = (window: NativeWindow, at: number): void => {
  moves++;
  order.splice(at, 0, window);
};
beforeEach(() => {
  order = [];
  moves = 0;
  system = {
    restoresLater: false,
    // Has to be a getter: `order` is reassigned on each removal, and a plain property would go on
    // showing the first array.
    get order() {
      return order;
    },
    create() {},
    stageOf: () => null,
    windowOf: () => null,
    close: drop,
    show(window, isVisible) {
      drop(window);
      if (isVisible) insert(window, 0);
    },
    activate() {},
    setState(window, state) {
      drop(window);
      // A window that leaves the minimized state returns at the very front, but only if it is
      // visible.
      if (state !== "minimized" && window.visible) insert(window, 0);
    },
    setBounds() {},
    toFront(window) {
      drop(window);
      insert(window, 0);
    },
    toBack(window) {
      drop(window);
      insert(window, order.length);
    },
    place(window, isInFront, other) {
      if (window === other || !order.includes(window) || !order.includes(other)) return false;
      drop(window);
      // The neighbour's index is looked up after the removal, which may have shifted it. Placing A
      // behind C in [A, B, C] leaves [B, C], finds C at 1 and inserts at 2, giving [B, C, A].
      insert(window, order.indexOf(other) + (isInFront ? 0 : 1));
      return true;
    },
  } satisfies WindowSystem;
  provideService("windows", system);
});
afterEach(() => provideService("windows"));

/** The desktop's own record, which keeps what it is told. */
function open(settings: object = {}): NativeWindow {
  const options = new NativeWindowInitOptions();
  // Defining the property directly sets it even where the options class offers no plain
  // assignment.
  for (const [name, value] of Object.entries(settings))
    Object.defineProperty(options, name, { value });
  return new NativeWindow(options);
}
const refused = (errorID: number): unknown => expect.objectContaining({ errorID });

test("windows that cannot be are refused", () => {
  const closed = open();
  closed.close();
  expect(() => new NativeWindow(null)).toThrow(refused(2007));
  expect(() => open({ transparent: true })).toThrow("Transparent windows are only");
  expect(() => open({ type: "lightweight", systemChrome: "standard" })).toThrow("Lightweight");
  expect(open({ type: "lightweight", systemChrome: "none" }).closed).toBe(false);
  expect(() => open({ owner: closed })).toThrow("Owner windows cannot be closed.");
  expect(() => closed.activate()).toThrow(refused(3200));
  // The window is already closed, yet the error is 2004 and not 3200: a number that is NaN is
  // refused before the closed state matters.
  expect(() => Object.assign(closed, { x: Number.NaN })).toThrow(refused(2004));
  expect(() => Object.assign(closed, { bounds: new Rectangle() })).toThrow(refused(3200));
  // Withdraws the service in the middle of the test, to see that support is denied and that
  // opening a window names what is lacking.
  provideService("windows");
  expect([NativeWindow.isSupported, () => open()]).toEqual([false, expect.any(Function)]);
  expect(() => open()).toThrow("windows");
});

test("a minimized window comes back for its new place, and keeps to its greatest size", () => {
  const window = open();
  window.activate();
  window.minimize();
  window.bounds = new Rectangle(0, 0, 0, 10);
  expect(window.displayState).toBe("minimized");
  system.restoresLater = true;
  window.bounds = new Rectangle(1, 2, 300, 200);
  expect([window.displayState, window.width]).toEqual(["normal", 300]);
  window.maxSize = new Point(250, 400);
  // Only the side that exceeds the limit shrinks: 300 becomes 250, while 200 is below 400 and
  // stays.
  expect([window.width, window.height]).toEqual([250, 200]);
});

test("what a window owns is shown and hidden with it", () => {
  const [top, other] = [open(), open()];
  const tool = open({ owner: top });
  const tip = open({ owner: tool });
  tool.activate();
  expect(tool.visible, "its owner was never shown").toBe(false);
  for (const window of [top, tool, tip, other]) window.activate();
  top.minimize();
  expect(order).toEqual([other]);
  // Neither call may bring back a window whose owner is minimized. `tip` even keeps its normal
  // state, and both reappear once `top` is restored.
  tool.restore();
  tip.maximize();
  expect(tip.displayState).toBe("normal");
  top.restore();
  expect(order).toEqual([tip, tool, top, other]);
  tool.close();
  expect([tip.closed, top.closed]).toEqual([true, false]);
});

/** The same numbers each time. */
function numbers(seed: number): (below: number) => number {
  let state = seed;
  return (below) => {
    // A multiplicative generator modulo a prime, so a seed from 1 upwards never reaches 0. Seed 1
    // gives 48271, and `pick(9)` then returns 4. The products stay below 2^53 and are therefore
    // exact.
    state = (state * 48271) % 2147483647;
    return state % below;
  };
}

test("however windows are ordered, each one is in front of its owner", () => {
  for (let seed = 1; seed <= 60; seed++) {
    const pick = numbers(seed);
    order = [];
    const windows: NativeWindow[] = [];
    for (let i = 0; i < 9; i++) {
      // Two of the `i + 2` possible indexes lie past the end of the list and give null, so some
      // windows have no owner. The first one never has.
      const owner = windows[pick(i + 2)] ?? null;
      const window = open({ owner });
      window.activate();
      windows.push(window);
    }
    const placeOf = (window: NativeWindow): number => order.indexOf(window);
    // Walks up to the topmost owner. It ends because an owner is always created before what it
    // owns.
    const owners = (window: NativeWindow): NativeWindow[] =>
      window.owner ? [window.owner, ...owners(window.owner)] : [];
    for (let step = 0; step < 30; step++) {
      const [one, two] = [windows[pick(9)], windows[pick(9)]];
      const action = pick(4);
      if (action === 0) {
        one.orderToFront();
        const ahead = order.slice(0, placeOf(one));
        // Whatever is still ahead must belong to `one`, directly or through other owners.
        expect(ahead.every((each) => owners(each).includes(one))).toBe(true);
        moves = 0;
        one.orderToFront();
        expect(moves, "all are in place").toBe(0);
      } else if (action === 1) one.orderToBack();
      else {
        const isInFront = action === 2;
        const done = isInFront ? one.orderInFrontOf(two) : one.orderInBackOf(two);
        // An owner may not go in front of what it owns, nor an owned window behind its owner,
        // however many levels lie between them. The roles of `one` and `two` swap with the
        // direction.
        const forbidden =
          one === two || owners(isInFront ? two : one).includes(isInFront ? one : two);
        expect(done).toBe(!forbidden);
        if (done) expect(placeOf(one) < placeOf(two)).toBe(isInFront);
      }
      for (const window of windows) {
        if (window.owner) expect(placeOf(window)).toBeLessThan(placeOf(window.owner));
      }
      // Shows that no reordering loses a window or inserts one twice.
      expect(order.length).toBe(9);
    }
  }
});
