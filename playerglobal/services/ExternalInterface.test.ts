/*
 * Checks ExternalInterface against an object placed on the global scope as the page. The table
 * covers how `call` chooses between a page function and a text to run; the later tests cover what
 * values turn into on the way out and how callbacks hang on the element. The tests share that
 * element, so their order matters.
 */
import { expect, test } from "vitest";
import { ArgumentError } from "../kernel/errors/topLevel";
import { Dictionary } from "../language/Dictionary";
import { XML } from "../language/xml/XML";
import "../reflection/readableNames";
import { Point } from "../display/geometry/Point";
import { ExternalInterface } from "./ExternalInterface";
import { InterfaceAddress } from "./network/interfaces";

/**
 * `Object.assign` returns the global object itself, so `page` is only a typed view of what `call`
 * searches.
 */
const page = Object.assign(globalThis, {
  bridgeTest: {
    base: 10,
    // Needs its owner as `this`: the 13 below is 10 + 1 + 2, and comes out only if `call` binds
    // the function.
    returnSum(a = 0, b = 0) {
      return this.base + a + b;
    },
    received: [] as unknown[],
    keep(...values: unknown[]) {
      page.bridgeTest.received = values;
    },
  },
});

// A number such as `bridgeTest.base` gets called and throws, hence null. A text with "=" runs as
// statements, so without a `return` it gives undefined. Parameter names of a function text are
// dropped, so `a` is unknown where `__arg0` works.
test.each<[code: string | XML, values: unknown[], answer: unknown]>([
  ["bridgeTest.returnSum", [1, 2], 13],
  ["bridgeTest.missing", [], null],
  ["Math.max(__arg0, 5)", [7], 7],
  ["bridgeTest.base", [], null],
  ["bridgeTest.base + 0 == 10", [], undefined],
  ["return bridgeTest.base", [], 10],
  ["function (a) { return __arg0 * 2; }", [4], 8],
  ["function (a) { return a * 2; }", [4], null],
  ["not code at all", [], null],
  [new XML("<script><![CDATA[function () { return __arg0 < 3; }]]></script>"), [2], true],
  [new XML("<script><![CDATA[Math.min(2, 1)]]></script>"), [], undefined],
  [new XML("<script>Math.min</script>"), [2, 1], 1],
  ["String", ['"); alert("'], '"); alert("'],
])("the page runs %s", (code, values, answer) => {
  expect(ExternalInterface.call(code, ...values)).toBe(answer);
});

test("values reach the page as plain ones", () => {
  const error = Object.assign(new ArgumentError("wrong", 5), { level: 3 });
  const table = new Dictionary<unknown, unknown>();
  table.__set("a", new Point(1, 2));
  const ring: unknown[] = [1];
  ring.push(ring);
  const listener = (): void => {};
  const values = [error, table, ring, listener, null, new InterfaceAddress("10.0.0.1")];
  ExternalInterface.call("bridgeTest.keep", ...values);
  const [fault, point, circle, kept, nothing, address] = page.bridgeTest.received;
  expect(Object.getPrototypeOf(fault)).toBe(Object.prototype);
  expect(fault).toEqual({ errorID: 5, level: 3, message: "wrong", name: "ArgumentError" });
  expect(point).toEqual({ a: { x: 1, y: 2, length: Math.hypot(1, 2) } });
  // The copy of the ring must contain itself, not the original or an endless chain of copies.
  expect((circle as unknown[])[1]).toBe(circle);
  expect([kept, nothing]).toEqual([listener, null]);
  expect(address).toMatchObject({ address: "10.0.0.1", prefixLength: -1, ipVersion: "IPv4" });
});

test("the page calls back on the element of the program", () => {
  // Comes too late: earlier tests have already made the element, so its id is still empty below.
  // Run alone, this test would see "late".
  ExternalInterface.objectID = "late";
  const outside = { a: 1 };
  const received: unknown[] = [];
  ExternalInterface.addCallback("data", (value) => {
    received.push(value);
    return [new Point(3, 4)];
  });
  const element = document.querySelector("head > object") as unknown as {
    id: string;
    data(value: unknown): unknown;
  };
  expect(element.data(outside)).toEqual([{ x: 3, y: 4, length: 5 }]);
  // The closure gets the page's own object, while its answer above arrives as a plain copy.
  expect(received[0]).toBe(outside);
  expect(element.id).toBe("");
  expect(document.querySelectorAll("head > object")).toHaveLength(1);
});
