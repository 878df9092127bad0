/*
 * Runs the vector classes through construction, conversion, resizing, sorting and refusal. Many
 * checks call `__get` and `__set` instead of indexing, because conversion, defaults and the range
 * check live in those methods. Vectors are often spread into plain arrays first, so that the
 * elements alone are compared.
 */
import { expect, test } from "vitest";
import { Point, Vector3D } from "../../display/geometry/Point";
import { SortOption } from "../../kernel/arraySort";
import { definition } from "../../kernel/definitions";
import { In, of } from "../../kernel/iteration";
import * as typed from "./typedVectors";
import { Vector$any } from "./Vector";

const { Vector$Number, Vector$String, Vector$int, Vector$uint, Vector$Boolean } = typed;

test("all typed classes are registered under their names and build their own kind", () => {
  const classes = Object.entries(typed);
  // Only the classes count, as types are gone at run time. A class added to the module has to
  // raise this number.
  expect(classes).toHaveLength(25);
  for (const [name, Typed] of classes) {
    expect(definition(`__AS3__.vec::${name}`)).toBe(Typed);
    const vector = new Typed(2);
    expect(vector).toBeInstanceOf(Vector$any);
    expect(Array.isArray(vector)).toBe(true);
    // The browser's array methods build their results with the vector's own constructor, which
    // keeps the class. The splice leaves one element before `concat` runs.
    for (const made of [vector.slice(), vector.splice(0, 1), vector.concat(vector)]) {
      expect(made).toBeInstanceOf(Typed);
    }
  }
});

// Each row holds a class, the values given and the values expected in store. The same row is tried
// through `from`, `push` and `create`.
test.each([
  [Vector$Number, [1, "2", true, undefined], [1, 2, 1, Number.NaN]],
  [Vector$int, [3.7, -1, null], [3, -1, 0]],
  [Vector$uint, [-1, Number.NaN], [4294967295, 0]],
  [Vector$Boolean, [1, "0", "", null], [true, true, false, false]],
  [Vector$String, [5, null, undefined, "a"], ["5", null, null, "a"]],
  [Vector$any, [1, undefined, "a"], [1, undefined, "a"]],
])("%s converts what it stores", (Typed, values, stored) => {
  // A copy is needed because `from` converts the array in place, and the raw values are used again
  // below.
  const array = [...values];
  const adopted = Typed.from(array);
  expect(adopted).toBe(array);
  expect([...adopted]).toEqual(stored);
  const pushed = new Typed() as Vector$any;
  pushed.push(...values);
  expect([...pushed]).toEqual(stored);
  expect([...Typed.create(...values)]).toEqual(stored);
});

test("new and absent slots", () => {
  expect([...new Vector$Number(3)]).toEqual([0, 0, 0]);
  const numbers = Vector$int.create(1, 2);
  // Setting the length directly leaves slots 2 and 3 absent, without the default. `__get` then
  // answers 0 for them, and `__postinc` counts from that 0 to 1.
  numbers.length = 4;
  expect([numbers.__get(3), numbers.__get(10), numbers.__postinc(2), numbers[2]]).toEqual([
    0, 0, 0, 1,
  ]);
  const texts = new Vector$String(2);
  // Strings have no default, so both slots stay absent and iteration finds no values.
  expect([texts.__get(1), of(texts), In(Vector$String.create("a"))]).toEqual([
    undefined,
    [],
    ["0"],
  ]);
});

test("positions count from the end and are clamped", () => {
  const vector = (): Vector$any<number> => Vector$Number.create(1, 2, 3);
  expect([...vector().slice(-2)]).toEqual([2, 3]);
  // The end 1 lies before the start 3 and is raised to it, which leaves nothing to copy.
  expect([...vector().slice(3, 1)]).toEqual([]);
  expect([...vector().slice(1, 100)]).toEqual([2, 3]);
  expect([...vector().splice(1)]).toEqual([2, 3]);
  // As an unsigned number -1 is 4294967295, so everything from the start position on is removed.
  expect([...vector().splice(1, -1)]).toEqual([2, 3]);
  expect([...vector().splice()]).toEqual([]);
  const changed = vector();
  // Position 10 is past the end, so 4 is appended; -1 means before the last element, which gives
  // 1, 2, 3, 9, 4.
  changed.insertAt(10, 4);
  changed.insertAt(-1, 9);
  expect([changed.removeAt(10), changed.removeAt(0), ...changed]).toEqual([
    undefined,
    1,
    2,
    3,
    9,
    4,
  ]);
});

test("a fixed vector keeps its length, and no vector has gaps", () => {
  const vector = Vector$any.create(1, 2, 3);
  expect(() => vector.__set(5, 0)).toThrow("The index 5 is out of range 3.");
  expect(() => vector.__set(-1, 0)).toThrow("The index -1 is out of range 3.");
  vector.fixed = true;
  expect(In(vector)).toEqual(["0", "1", "2"]);
  // Replacing an element keeps the length, so a fixed vector allows it, as it allows reversing.
  vector.__set(2, 7);
  expect([...vector.reverse()]).toEqual([7, 2, 1]);
  // Calls that would change nothing, such as an empty `push`, are refused too, since the check
  // comes first. Index 3 equals the length and passes the range check, so the error is about the
  // fixed length.
  for (const change of [
    () => vector.push(),
    () => vector.pop(),
    () => vector.__set(3, 0),
    () => vector.splice(0, 0),
    () => vector.insertAt(0, 0),
  ]) {
    expect(change).toThrow(expect.objectContaining({ errorID: 1126 }));
  }
  // The copy is a newly built vector and does not inherit the fixed state.
  expect(vector.slice().fixed).toBe(false);
});

test("sorting, filtering and mapping", () => {
  const vector = Vector$Number.create(10, 9, 1);
  expect(vector.sort()).toBe(vector);
  // Without options elements are compared as text, so "10" comes before "9".
  expect([...vector]).toEqual([1, 10, 9]);
  // For 1, 10, 9 the numeric order is found at positions 0, 2, 1. The answer is a plain array.
  const places = vector.sort(SortOption.NUMERIC | SortOption.RETURNINDEXEDARRAY);
  expect(places).toEqual([0, 2, 1]);
  expect(places).not.toBeInstanceOf(Vector$any);
  vector.sort((a, b) => b - a);
  expect([...vector.filter((n) => n > 5)]).toEqual([10, 9]);
  // The callback returns strings, which the number vector converts back as it stores them.
  expect([...vector.map(String)]).toEqual([10, 9, 1]);
});

test("values and vectors of other classes are refused", () => {
  const refusal = (text: string): object =>
    expect.objectContaining({ errorID: 1034, message: text });
  expect(() => Vector$String.create("a").concat(typed.Vector$Object.create(1, 2))).toThrow(
    refusal("Type Coercion failed: cannot convert 1,2 to __AS3__.vec.Vector$String."),
  );
  // `Vector$any` is the base class, so it accepts typed vectors; the reverse is refused.
  expect([...Vector$any.create(1).concat(Vector$String.create("a"))]).toEqual([1, "a"]);
  expect(() => Vector$any.from(null)).toThrow(
    refusal("Type Coercion failed: cannot convert null to __AS3__.vec.Vector$any."),
  );
  const vectors = new typed.Vector$zovir_DOT_geom_DOT_Vector3D();
  expect(vectors.push(new Vector3D(), null)).toBe(2);
  expect(() => vectors.__set(0, new Point())).toThrow(
    refusal("Type Coercion failed: cannot convert (x=0, y=0) to zovir.geom.Vector3D."),
  );
});

test("a plain function is bound to the vector that stores it", () => {
  const vector = new typed.Vector$Function();
  vector.push(function self(this: object) {
    return this;
  });
  // Called without a receiver, the function still answers the vector, which shows that it was
  // bound when stored.
  expect((vector[0] as () => object)()).toBe(vector);
  // Storing the bound function a second time must not wrap it again.
  vector.push(vector[0]);
  expect(vector[1]).toBe(vector[0]);
});
