/*
 * Checks what becomes of listeners added with the weak flag once garbage is collected: a method
 * goes when its object goes, while a plain closure stays. Tests add listeners, force a collection
 * through `collect`, then dispatch an event and count the calls.
 */
import { setFlagsFromString } from "node:v8";
import { runInNewContext } from "node:vm";
import { expect, test, vi } from "vitest";
import { register } from "../kernel/register";
import { Event } from "./Event";
import { EventDispatcher } from "./EventDispatcher";

// Must run before the context is made: V8 puts `gc` only into contexts created after the flag is
// set.
setFlagsFromString("--expose-gc");
const collectGarbage: () => void = runInNewContext("gc");

class Counter extends EventDispatcher {
  static count = 0;

  static {
    register(Counter, "test::Counter");
  }

  onEvent(): void {
    Counter.count++;
  }
}

test("a weak method lives as long as its object, and leaves its dispatcher with it", async () => {
  const sender = new EventDispatcher();
  const owner: { counter: Counter | null } = { counter: null };
  // In a function of its own: a suspended one keeps alive whatever it has touched.
  (() => {
    owner.counter = new Counter();
    sender.addEventListener("x", owner.counter.onEvent, false, 0, true);
  })();
  await collect();
  sender.dispatchEvent(new Event("x"));
  expect(Counter.count).toBe(1);

  // Drops the test's own strong reference. The collection is then retried, since one round may not
  // be enough.
  owner.counter = null;
  await vi.waitFor(async () => {
    await collect();
    expect(sender.hasEventListener("x")).toBe(false);
  });
});

test("a method that no longer listens to one type goes on listening to others", async () => {
  const sender = new EventDispatcher();
  const counter = new Counter();
  // The count is static, so calls from the test before would otherwise be added.
  Counter.count = 0;
  (() => {
    const method = counter.onEvent;
    for (const type of ["x", "y"]) sender.addEventListener(type, method, false, 0, true);
    sender.removeEventListener("x", method);
  })();
  await collect();
  sender.dispatchEvent(new Event("y"));
  expect(Counter.count).toBe(1);
});

test("a weakly added closure stays", async () => {
  const sender = new EventDispatcher();
  let calls = 0;
  sender.addEventListener("x", () => calls++, false, 0, true);
  await collect();
  sender.dispatchEvent(new Event("x"));
  expect(calls).toBe(1);
});

async function collect(): Promise<void> {
  // Targets of weak references may be held until the current job ends, so the collection waits for
  // a later task.
  await new Promise((done) => setTimeout(done, 5));
  collectGarbage();
  await new Promise((done) => setTimeout(done, 5));
}
