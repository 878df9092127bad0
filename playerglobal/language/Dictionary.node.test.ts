/*
 * Checks which keys a Dictionary treats as the same, how counting, method keys and stored
 * functions behave, and when weak entries disappear. Cases about object and method keys run for
 * strong and weak dictionaries alike, because the two store such keys differently.
 */
import { setFlagsFromString } from "node:v8";
import { runInNewContext } from "node:vm";
import { expect, test } from "vitest";
import { AS3Object } from "../kernel/AS3Object";
import { In, of } from "../kernel/iteration";
import { register } from "../kernel/register";
import { Dictionary } from "./Dictionary";

class Owner extends AS3Object {
  static {
    register(this, "test::Owner");
  }
  greet(): string {
    return "hello";
  }
}

test("numbers share the entry of their text, everything else is a key by identity", () => {
  const map = new Dictionary();
  const first = {};
  map.__set(1, "one");
  map.__set(true, "yes");
  map.__set(first, "first");
  map.__set({}, "second");
  expect(map.__get("1")).toBe("one");
  expect(map.__get("true")).toBeUndefined();
  expect(map.__get(first)).toBe("first");
  expect(of(map)).toEqual(["one", "yes", "first", "second"]);
  // Deletes the entry set under the number 1, which is stored as the text "1". Setting it again
  // appends it, so it is now the last key.
  map.__delete(1);
  map.__set("1", "again");
  expect(In(map).at(-1)).toBe("1");
  expect(JSON.stringify({ map })).toBe('{"map":"Dictionary"}');
});

test.each([false, true])("counts under an object (weak keys: %s)", (weak) => {
  const map = new Dictionary(weak);
  const key = Object.freeze({});
  // A missing entry reads as undefined, which counts as NaN; NaN is also what gets stored.
  expect(map.__postinc(key)).toBeNaN();
  map.__set(key, 5);
  // Answers 5 and stores 6, so the decrement below answers 5 again.
  expect(map.__postinc(key)).toBe(5);
  expect(map.__predec(key)).toBe(5);
  expect([...map.__iterator(false)]).toEqual([key]);
});

test.each([false, true])("two reads of a method are one key (weak keys: %s)", (weak) => {
  const map = new Dictionary(weak);
  const owner = new Owner();
  map.__set__F(owner.greet, 1);
  map.__set__F(owner.greet, 2);
  expect(map.__get__F(owner.greet)).toBe(2);
  // Another object's method has the same body but a different receiver, so it is a different key.
  expect(map.__has__F(new Owner().greet)).toBe(false);
  expect(map.__delete__F(owner.greet)).toBe(true);
  expect(of(map)).toEqual([]);
});

test("stored functions run on the dictionary, classes and bound methods stay as they are", () => {
  const map = new Dictionary<string, unknown>();
  map.__set("self", function (this: unknown) {
    return this;
  });
  expect((map.__get("self") as () => unknown)()).toBe(map);
  expect(map.__set("class", Owner)).toBe(Owner);
  const greet = new Owner().greet;
  expect(map.__set("bound", greet)).toBe(greet);
});

test("an entry goes with its key, a method's entry with the method's object", async () => {
  setFlagsFromString("--expose-gc");
  // The flag is set while the process runs, so gc is taken from a context created afterwards.
  const collect = runInNewContext("gc") as () => void;
  const map = new Dictionary(true);
  const kept = new Owner();
  map.__set(kept.greet, "kept");
  map.__set("text", "text");
  // The keys are made in a function of their own, so that no variable of the test keeps them
  // alive.
  (() => {
    map.__set({}, "lost");
    map.__set(new Owner().greet, "lost too");
  })();
  expect(of(map)).toHaveLength(4);
  for (let i = 0; i < 20 && of(map).length > 2; i++) {
    // Gives the event loop a turn, since finalization callbacks do not run in the middle of a job.
    await new Promise((resolve) => setTimeout(resolve, 10));
    collect();
  }
  expect(of(map)).toEqual(["kept", "text"]);
  // Using the object here also keeps it reachable during the loop, so its entry has to stay.
  expect(kept.greet()).toBe("hello");
});
