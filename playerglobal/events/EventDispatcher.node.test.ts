/*
 * Pins down how events are dispatched, first on single dispatchers and then through a tree of
 * nodes. Listeners write names into a shared log, so most tests compare the order of calls as well
 * as the returned result. The stage hook is module state that receives listener errors, and both
 * it and the log are reset before each test.
 */
import { beforeEach, expect, test, vi } from "vitest";
import { register } from "../kernel/register";
import { Event } from "./Event";
import { EventDispatcher } from "./EventDispatcher";
import { type StageHook, stageHook } from "./stageHook";
import { dispatchThroughTree } from "./treeDispatch";

let log: string[] = [];
// Without this reset, an error handler installed by one test would still receive the errors of the
// next.
beforeEach(() => {
  log = [];
  stageHook.current = null;
});
/**
 * Each call makes a new function, so a listener that is to be removed later has to be kept in a
 * variable.
 */
const note = (name: string) => () => log.push(name);

/**
 * Carries just the two parent links that these tests set up for the tree walk.
 */
class Node extends EventDispatcher {
  __internal!: { __parent: Node | null; __disposableParent: Node | null };

  static {
    register(Node, "test::Node");
  }

  constructor(parent: Node | null = null) {
    super();
    this.__internal = { __parent: parent, __disposableParent: null };
  }

  onEvent(): void {
    log.push("method");
  }
}

// C goes in behind B, because only a lower priority gives way: A, then B A, then B C A, then B C A
// D. The capture listener stays silent despite its priority of 9, as the sender is the target.
test("listeners run by priority, and equal ones in order of registration", () => {
  const sender = new EventDispatcher();
  for (const [name, priority] of [
    ["A", 0],
    ["B", 5],
    ["C", 5],
    ["D", -1],
  ] as const)
    sender.addEventListener("x", note(name), false, priority);
  sender.addEventListener("x", note("capture"), true, 9);

  expect(sender.dispatchEvent(new Event("x"))).toBe(true);
  expect(log).toEqual(["B", "C", "A", "D"]);
});

// The second registration adds nothing, and removal with the capture flag also clears the one made
// without it.
test("a method is one registration, whatever the phase it is given with", () => {
  const node = new Node();
  node.addEventListener("x", node.onEvent);
  node.addEventListener("x", node.onEvent, true);
  node.dispatchEvent(new Event("x"));
  expect(log).toEqual(["method"]);

  node.removeEventListener("x", node.onEvent, true);
  expect(node.hasEventListener("x")).toBe(false);
});

// In the first run `last` is still called after its removal, while `new` has to wait. The second
// run adds another `new`, a distinct function, which again isn't called before a third run.
test("a run keeps to the listeners that stood at its beginning", () => {
  const sender = new EventDispatcher();
  const last = note("last");
  sender.addEventListener("x", () => {
    sender.removeEventListener("x", last);
    sender.addEventListener("x", note("new"));
  });
  sender.addEventListener("x", last);
  sender.dispatchEvent(new Event("x"));
  expect(log).toEqual(["last"]);
  sender.dispatchEvent(new Event("x"));
  expect(log).toEqual(["last", "new"]);
});

// The thrown string reaches the hook as an object with a message, in exactly one call, and the
// dispatch returns false.
test("a listener that throws is reported once and holds up none of the others", () => {
  const handleError = vi.fn(() => false);
  stageHook.current = { handleError } as Partial<StageHook> as StageHook;
  const sender = new EventDispatcher();
  sender.addEventListener("x", note("before"));
  sender.addEventListener("x", () => {
    throw "broken";
  });
  sender.addEventListener("x", note("after"));

  expect(sender.dispatchEvent(new Event("x"))).toBe(false);
  expect(log).toEqual(["before", "after"]);
  expect(handleError.mock.calls).toEqual([[expect.objectContaining({ message: "broken" })]]);
});

// The failure on `sender` reaches the hook, which calls `fail` a second time. That second error
// goes to the console; handing it to the hook again would never end.
test("a listener of uncaught errors that throws is not told of its own error", () => {
  const uncaught = new EventDispatcher();
  const fail = () => {
    log.push("called");
    throw "broken";
  };
  uncaught.addEventListener("uncaughtError", fail);
  const handleError = () => uncaught.dispatchEvent(new Event("uncaughtError"));
  stageHook.current = { handleError } as Partial<StageHook> as StageHook;
  const written = vi.spyOn(console, "error").mockImplementation(() => {});

  const sender = new EventDispatcher();
  sender.addEventListener("x", fail);
  sender.dispatchEvent(new Event("x"));
  expect(log).toEqual(["called", "called"]);
  expect(written).toHaveBeenCalledOnce();
  written.mockRestore();
});

// Stopping leaves the result true. Preventing turns it false even though this event was created
// without being cancelable.
test("stopping at once and preventing the default show in the result", () => {
  const sender = new EventDispatcher();
  sender.addEventListener("stop", (event) => event.stopImmediatePropagation());
  sender.addEventListener("stop", note("never"));
  sender.addEventListener("prevent", (event) => event.preventDefault());
  expect(sender.dispatchEvent(new Event("stop"))).toBe(true);
  expect(sender.dispatchEvent(new Event("prevent"))).toBe(false);
  expect(log).toEqual([]);
});

// The inner dispatch runs first, so `seen[0]` is the clone and `seen[1]` the original. The
// original's target is `owner`, the object that `sender` was constructed to dispatch for.
test("an event that is sent on from a listener goes out as a clone", () => {
  const owner = new EventDispatcher();
  const sender = new EventDispatcher(owner);
  const seen: Event[] = [];
  owner.addEventListener("x", (event) => seen.push(event));
  sender.addEventListener("x", (event) => {
    owner.dispatchEvent(event);
    seen.push(event);
  });
  const event = new Event("x", true);
  sender.dispatchEvent(event);
  expect(seen[0]).not.toBe(event);
  expect(seen[0].bubbles).toBe(true);
  expect(seen[1]).toBe(event);
  expect(event.target).toBe(owner);
});

// The casts get null past the type checker, so that the check at run time is what is tested.
test("a missing listener or event is refused", () => {
  const sender = new EventDispatcher();
  const refusal = expect.objectContaining({ errorID: 2007 });
  expect(() => sender.addEventListener("x", null as never)).toThrow(refusal);
  expect(() => sender.removeEventListener("x", null as never)).toThrow(refusal);
  expect(() => sender.dispatchEvent(null as never)).toThrow(refusal);
});

test("an event goes down the tree as it stood, and up the tree as it stands", () => {
  const root = new Node();
  const other = new Node();
  const middle = new Node(root);
  const leaf = new Node(middle);
  for (const [name, node] of Object.entries({ root, other, middle, leaf })) {
    node.addEventListener("x", (event) => log.push(`${name} down ${event.eventPhase}`), true);
    node.addEventListener("x", (event) => log.push(`${name} up ${event.eventPhase}`));
  }
  // Added after the loop's listeners, this moves `middle` only once "root down" is logged. The way
  // down still visits `middle`, while the way up finds `other` through the disposable parent and
  // no longer reaches `root`.
  root.addEventListener(
    "x",
    () => {
      middle.__internal.__parent = null;
      middle.__internal.__disposableParent = other;
    },
    true,
  );

  expect(dispatchThroughTree(leaf, new Event("x", true))).toBe(true);
  expect(log).toEqual(["root down 1", "middle down 1", "leaf up 2", "middle up 3", "other up 3"]);
});

// A stop at the parent, in the bubbling phase, keeps `root` silent but still returns true. A stop
// at the leaf itself returns false.
test("a stop ends the walk, and tells the sender only until the event bubbles", () => {
  const root = new Node();
  const leaf = new Node(new Node(root));
  root.addEventListener("x", note("root"));
  const stop = (event: Event) => event.stopPropagation();

  leaf.__internal.__parent?.addEventListener("x", stop);
  expect(dispatchThroughTree(leaf, new Event("x", true))).toBe(true);
  leaf.addEventListener("x", stop);
  expect(dispatchThroughTree(leaf, new Event("x", true))).toBe(false);
  expect(log).toEqual([]);
});

// An event that was never dispatched already shows phase 2, at target.
test("events print their fields", () => {
  expect(`${new Event("enterFrame")}`).toBe(
    '[Event type="enterFrame" bubbles=false cancelable=false eventPhase=2]',
  );
});
