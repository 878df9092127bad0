/*
 * Checks what objects in a display tree hear when the tree changes, in which order, and what they
 * can read while they hear it. The trees mostly hang under a bare stage from stageWith, and logOf
 * puts listeners on chosen objects that write into one shared array, emptied between steps where a
 * test has several. Further tests cover child order, refused calls, broadcasts and objects placed
 * before their constructor has run.
 */
import { afterEach, expect, test } from "vitest";
import { Event } from "../events/Event";
import { constructOn } from "../kernel/AS3Object";
import { broadcast } from "./broadcast";
import { currentStage } from "./currentStage";
import { allocateDisplayObject, DisplayObject } from "./DisplayObject";
import { DisplayObjectContainer } from "./DisplayObjectContainer";
import type { Stage } from "./Stage";
import { bareStage } from "./testing";

/**
 * Children join in the order given. Listeners they already carry hear the joining, so a log made
 * before this call records it and one made afterwards does not.
 */
function stageWith(...children: DisplayObject[]): Stage {
  const stage = bareStage();
  for (const child of children) stage.addChild(child);
  return stage;
}

// bareStage leaves its stage in a variable shared by the module; without this the next test would
// start with the stage of the last one.
afterEach(() => {
  currentStage.current = null;
});

/** Writes down what the objects hear of the tree. */
function logOf(objects: Record<string, DisplayObject>): string[] {
  const log: string[] = [];
  for (const [name, object] of Object.entries(objects)) {
    for (const type of ["added", "removed", "addedToStage", "removedFromStage"]) {
      object.addEventListener(type, (event) => {
        // A target other than the object itself means that the event bubbled up from a descendant.
        // The expected lists show this for "added" and "removed", but not for the two stage
        // events.
        log.push(`${name}: ${event.target === object ? "" : "of a child, "}${type}`);
      });
    }
  }
  return log;
}

test("a child that moves, leaves the stage and comes back hears each change once", () => {
  // The third container, off, is not put on the stage, so moving the child there means leaving the
  // stage.
  const [a, b, off] = [0, 1, 2].map(() => new DisplayObjectContainer());
  const child = new DisplayObjectContainer();
  const leaf = new DisplayObject();
  child.addChild(leaf);
  const stage = stageWith(a, b);
  const log = logOf({ a, b, off, child, leaf });

  a.addChild(child);
  // splice(0) returns the whole log and empties it, so the next expectation sees its own step
  // alone. The leaf hears no "added", because its parent stays the same; only its stage is new.
  expect(log.splice(0)).toEqual([
    "child: added",
    "a: of a child, added",
    "child: addedToStage",
    "leaf: addedToStage",
  ]);
  b.addChild(child);
  // Both parents are on the same stage, so no stage event is sent and the leaf hears nothing.
  expect(log.splice(0)).toEqual([
    "child: removed",
    "a: of a child, removed",
    "child: added",
    "b: of a child, added",
  ]);
  expect(leaf.stage).toBe(stage);
  off.addChild(child);
  // The stage events come last, after the child has been added to its new parent.
  expect(log.splice(0)).toEqual([
    "child: removed",
    "b: of a child, removed",
    "child: added",
    "off: of a child, added",
    "child: removedFromStage",
    "leaf: removedFromStage",
  ]);
  expect(leaf.stage).toBeNull();
});

test("while an object leaves, it knows what it leaves, and its parent does not count it", () => {
  const parent = new DisplayObjectContainer();
  const child = new DisplayObject();
  const stage = stageWith(parent);
  parent.addChild(child);
  const seen: unknown[] = [];
  // The last argument asks for the capture phase: the parent hears the event on its way down to
  // the child, hence before the child does.
  parent.addEventListener("removedFromStage", () => seen.push("captured"), true);
  child.addEventListener("removed", () => seen.push(child.parent, parent.numChildren));
  child.addEventListener("removedFromStage", () => seen.push(child.stage));
  parent.removeChild(child);
  // During "removed" the child still knows its parent, while the parent already counts 0 children.
  // During "removedFromStage" the stage can still be read. Both references are null only after the
  // call.
  expect(seen).toEqual([parent, 0, "captured", stage]);
  expect([child.parent, child.stage]).toEqual([null, null]);
});

test("listeners that change the tree in the middle of a change are not overruled", () => {
  const parent = new DisplayObjectContainer();
  const [first, second, third] = [0, 1, 2].map(() => new DisplayObject());
  for (const child of [first, second, third]) parent.addChild(child);
  // The first child takes itself out while the stage is being announced to its siblings. A plain
  // walk by index would then skip the second, which has moved down to index 0.
  first.addEventListener("addedToStage", () => parent.removeChild(first));
  const log = logOf({ second, third });
  const stage = stageWith(parent);
  expect(log).toEqual(["second: addedToStage", "third: addedToStage"]);
  expect([first.stage, second.stage]).toEqual([null, stage]);

  // The listener gives the object a new parent in the middle of its removal. The rest of the
  // removal must not wipe out that parent and stage.
  second.addEventListener("removed", () => stage.addChild(second));
  parent.removeChild(second);
  expect([second.parent, second.stage]).toEqual([stage, stage]);

  const wanted = stage.addChild(new DisplayObjectContainer());
  // Here the listener acts during a move: the object ends where the listener put it, and the
  // container it was meant for stays empty.
  third.addEventListener("removed", () => stage.addChild(third));
  wanted.addChild(third);
  expect([third.parent, third.stage, wanted.numChildren]).toEqual([stage, stage, 0]);

  const outer = parent.addChild(new DisplayObjectContainer());
  // The listener puts the destination inside the object that is being moved. Finishing the move
  // would make each the parent of the other, so outer ends without a parent and wanted stays
  // inside it.
  outer.addEventListener("removed", () => outer.addChild(wanted));
  wanted.addChild(outer);
  expect([outer.parent, outer.stage, wanted.parent, wanted.stage]).toEqual([
    null,
    null,
    outer,
    null,
  ]);

  const group = new DisplayObjectContainer();
  const [back, middle, front] = [0, 1, 2].map(() => group.addChild(new DisplayObject()));
  // When the middle child at index 1 is told, the swap brings front from index 2 to index 0, which
  // has already been passed. A walk by index would miss it, so its stage is checked.
  middle.addEventListener("addedToStage", () => group.swapChildren(back, front));
  stage.addChild(group);
  expect(front.stage).toBe(stage);
});

test("children change places without hearing of it", () => {
  const parent = new DisplayObjectContainer();
  const children = [..."abcd"].map((name) => Object.assign(new DisplayObject(), { name }));
  for (const child of children) parent.addChild(child);
  const log = logOf({ a: children[0] });
  const order = (): string => children.map((_, i) => parent.getChildAt(i).name).join("");
  const [a, b, , d] = children;
  // The index counts after the child has been taken out: without a, "abcd" is "bcd", and a at
  // index 2 gives "bcad".
  parent.addChildAt(a, 2);
  expect(order()).toBe("bcad");
  parent.addChildAt(d, 0);
  expect(order()).toBe("dbca");
  // Adding a child that is already there moves it to the end.
  parent.addChild(b);
  expect(order()).toBe("dcab");
  parent.swapChildren(d, b);
  expect(order()).toBe("bcad");
  expect(log).toEqual([]);
});

test("wrong calls throw and change nothing", () => {
  const parent = new DisplayObjectContainer();
  const child = new DisplayObjectContainer();
  parent.addChild(child);
  parent.addChild(new DisplayObject());
  parent.addChild(new DisplayObject());
  // The cast gets null past the type checker, so that the check at run time is reached.
  const nothing = null as unknown as DisplayObject;
  // The parent has three children, so 3 is the first index that getChildAt refuses, while
  // removeChildren takes 3 as its end and refuses 4.
  const calls: [() => void, number][] = [
    [() => parent.swapChildren(nothing, nothing), 2007],
    [() => parent.addChild(nothing), 2007],
    [() => parent.addChild(parent), 2024],
    [() => child.addChild(parent), 2150],
    [() => parent.removeChild(new DisplayObject()), 2025],
    [() => parent.getChildAt(3), 2006],
    [() => parent.removeChildren(-1), 2006],
    [() => parent.removeChildren(0, 4), 2006],
  ];
  for (const [call, id] of calls) {
    expect(call).toThrow(expect.objectContaining({ errorID: id }));
  }
  // A start beyond the last child, with no end given, removes nothing and does not throw. On the
  // emptied container even negative bounds are let through.
  parent.removeChildren(5);
  expect(parent.numChildren).toBe(3);
  parent.removeChildren(0, 3);
  expect(parent.numChildren).toBe(0);
  parent.removeChildren(-1, -5);
});

test("a broadcast reaches listening objects once each, on the stage or not", () => {
  const object = new DisplayObject();
  let calls = 0;
  const count = (): void => {
    calls++;
  };
  object.addEventListener("enterFrame", count);
  // A wrapper makes this a second listener on the same object. Two calls are right; an object
  // enrolled once for each listener would give four.
  object.addEventListener("enterFrame", () => count());
  broadcast(new Event("enterFrame"));
  expect(calls).toBe(2);
  object.removeEventListeners();
  broadcast(new Event("enterFrame"));
  expect(calls).toBe(2);
});

test("a broadcast reaches objects by their priority, then in order", () => {
  const order: number[] = [];
  const objects = [0, 5, 5, -1, 9].map((priority, i) => {
    const object = new DisplayObject();
    object.addEventListener("enterFrame", () => order.push(i), false, priority);
    return object;
  });
  broadcast(new Event("enterFrame"));
  // Priority 9 belongs to object 4, the two fives to 1 and 2 in the order they were added, then
  // come 0 with priority 0 and 3 with -1.
  expect(order).toEqual([4, 1, 2, 0, 3]);
  // Broadcasts reach objects without a stage, so listeners left here would go on hearing those of
  // later tests.
  for (const object of objects) object.removeEventListeners();
});

test("an object is placed before its constructor runs, and keeps its place", () => {
  const child = allocateDisplayObject(DisplayObjectContainer);
  child.x = 5;
  const parent = new DisplayObjectContainer();
  parent.__addChildAt(child, 0, true, false);
  // The constructor runs on an object that already has a position and a parent. If it assigned
  // starting values to such fields, x would lose its 5 and the parent its link.
  constructOn(DisplayObjectContainer, child);
  expect([child.x, child.parent]).toEqual([5, parent]);
});
