/*
 * Pins down how loosely typed constructor arguments become prefixes, URIs and local names, and
 * which strings count as XML names. The tables build their objects directly and need no tree.
 */
import { expect, test } from "vitest";
import { isXMLName } from "./isXMLName";
import { Namespace, QName } from "./names";

test("names", () => {
  const names = ["a", "_a", "é1", "a·", "a-b.c_d"];
  const others = ["1a", "·a", "a:b", "a b", "", null, undefined];
  // Filtering keeps the order, so one comparison shows that every good name passes and every other
  // value is dropped.
  expect([...names, ...others].filter(isXMLName)).toEqual(names);
});

test.each([
  [new Namespace(), "", ""],
  [new Namespace(""), "", ""],
  [new Namespace("svg"), "svg", "svg"],
  [new Namespace("http://x"), undefined, "http://x"],
  [new Namespace("1p", "http://x"), undefined, "http://x"],
  [new Namespace("p", new QName("http://x", "a")), "p", "http://x"],
  [new Namespace(new Namespace("p", "http://x")), "p", "http://x"],
  [new Namespace(new Namespace("http://x")), null, "http://x"],
])("namespace %#", (namespace, prefix, uri) => {
  // Undefined and null count as different here: the copy of a namespace without prefix must show
  // null, its source undefined.
  expect([namespace.prefix, namespace.uri]).toEqual([prefix, uri]);
});

test.each([
  [new QName(), ""],
  [new QName("a"), "a"],
  [new QName(new QName("http://x", "a")), "a"],
  [new QName("http://x", "a"), "http://x::a"],
  [new QName(new Namespace("p", "http://x"), "a"), "http://x::a"],
  [new QName(null, "a"), "*::a"],
  [new QName(undefined, "a"), "a"],
  [new QName("u", null), "u::null"],
])("qualified name %#", (name, text) => {
  expect(String(name)).toBe(text);
});

test("a name selects others by its local name, its URI or both", () => {
  const name = new QName("http://x", "a");
  expect(name.__matches(new QName("*"), true)).toBe(true);
  expect(name.__matches(new QName("*"))).toBe(false);
  expect(name.__matches(new QName("*", "a"))).toBe(true);
  expect(name.__matches(new QName("a"))).toBe(false);
  expect(name.__matches(new QName("a"), true)).toBe(true);
});
