/*
 * Holds seldom used classes of the language to exact answers for small inputs: expressions, the
 * walk through parsed JSON, proxies and the older XML documents. The proxy tests rest on two
 * subclasses. One writes the calls it gets into a log, which shows what is routed where; the other
 * stores real values, which shows that private fields can be reached from the routed methods.
 */
import { describe, expect, test } from "vitest";
import { In, of } from "../../kernel/iteration";
import { register } from "../../kernel/register";
import type { QName } from "../xml/names";
import { Proxy } from "./Proxy";
import { RegExp } from "./RegExp";
import { Walker } from "./Walker";
import { XMLDocument } from "./xml/XMLDocument";

describe("regular expressions", () => {
  // The printed form is that of the browser's expression: flags in its own order, so "m g" gives
  // "gm", and x put behind them. `source` keeps the pattern as it was given, blanks and "(?P<"
  // included.
  test.each<[string, string, string, string]>([
    ["a b  c", "x", "abc", "/abc/x"],
    ["A.b", " s i ", "a\nb", "/A.b/is"],
    ["^b", "m g", "a\nb", "/^b/gm"],
    ["(?P<year>\\d+)", "", "in 1998", "/(?<year>\\d+)/"],
  ])('"%s" with "%s" matches %j', (pattern, flags, text, printed) => {
    const made = new RegExp(pattern, flags);
    expect([made.source, made.toString(), made.test(text)]).toEqual([pattern, printed, true]);
  });

  test("named groups are members of the match, empty when they took no part", () => {
    const match = new RegExp("(?P<year>\\d{4})(?P<month>-\\d\\d)?").exec("since 1998");
    // The match begins behind the six characters of "since ". The browser gives undefined for a
    // group that took no part; here it must be an empty text.
    expect(match).toMatchObject({ index: 6, year: "1998", month: "" });
  });

  test("texts take it as a pattern, and a global one goes on where it stopped", () => {
    const made = new RegExp("o", "g");
    expect("foo bo".replace(made as unknown as globalThis.RegExp, "a")).toBe("faa ba");
    // The replacement above left `lastIndex` at 0, so this finds the "o" at 1 and stops at 2. The
    // next line depends on its order: it reads 2, finds the "o" at 2, then finds nothing.
    made.exec("foo");
    expect([made.lastIndex, made.exec("foo")?.index, made.exec("foo")]).toEqual([2, 2, null]);
  });

  test("a copy has pattern and flags of the first, and takes no others", () => {
    expect(new RegExp(new RegExp("a b", "xi")).toString()).toBe("/ab/ix");
    expect(() => new RegExp(new RegExp("a"), "g")).toThrow(
      expect.objectContaining({ errorID: 1100 }),
    );
    // The browser's own error for a broken pattern comes through as it is.
    expect(() => new RegExp("(")).toThrow(SyntaxError);
  });
});

test("a reviver sees the inner values first, may replace them and leave them out", () => {
  const seen: string[] = [];
  // The walk needs a holder for the outermost value, here under the empty name. `JSON.parse` makes
  // "__proto__" an ordinary member, which the walk must keep as one.
  const parsed = { "": JSON.parse('{"a":[1,2,3],"b":{"c":null},"__proto__":4}') };
  const result = new Walker((key, value) => {
    seen.push(key);
    if (key === "c" || value === 2) return undefined;
    return typeof value === "number" ? value * 10 : value;
  }).walk(parsed, "");
  expect(seen).toEqual(["0", "1", "2", "a", "c", "b", "__proto__", ""]);
  // The removed 2 leaves a hole that prints as null, while the array keeps its length. The line
  // below tells the hole from a stored value.
  expect(JSON.stringify(result)).toBe('{"a":[10,null,30],"b":{},"__proto__":40}');
  expect(1 in (result as { a: number[] }).a).toBe(false);
});

describe("proxies", () => {
  class Shelf extends Proxy {
    readonly log!: string[];
    static {
      // On the prototype the log counts as declared, so reading it does not go to `getProperty`.
      // Written in a constructor, it would go to `setProperty`, which itself needs the log. All
      // shelves share this one array.
      (Shelf.prototype as { log: string[] }).log = [];
      register(Shelf, "test::Shelf");
    }
    /**
     * Reading and writing hand over a `QName` without the at sign, whereas `hasProperty` and
     * `deleteProperty` get the plain text with it.
     */
    override getProperty(name: QName & { __isAttribute?: boolean }): unknown {
      return `${name.__isAttribute ? "attribute" : "member"} ${name.localName}`;
    }
    override setProperty(name: QName, value: unknown): void {
      this.log.push(`${name.localName}=${value}`);
    }
    override hasProperty(name: string): boolean {
      return name === "@id";
    }
    override deleteProperty(name: string): boolean {
      // `push` answers the new length, so this is true. An answer of false would make `delete`
      // throw in a module.
      return this.log.push(`-${name}`) > 0;
    }
    /**
     * Goes from 0 to 1, from 1 to 2 and back to 0, which ends the loop after two members.
     */
    override nextNameIndex(index: number): number {
      return index < 2 ? index + 1 : 0;
    }
    override nextName(index: number): string {
      return `n${index}`;
    }
    override nextValue(index: number): number {
      return index * index;
    }
  }

  test("what the class does not declare goes to its methods", () => {
    const shelf = new Shelf() as Shelf & Record<string, unknown>;
    // The index 5 arrives as the text "5". Turning the shelf into text works because symbols and
    // the inherited `toString` are not routed.
    expect([shelf["@id"], shelf[5], `${shelf}`]).toEqual([
      "attribute id",
      "member 5",
      "[object Shelf]",
    ]);
    shelf.width = 7;
    shelf._id = 8;
    delete shelf.width;
    // Nothing was stored under "_id", so reading it still gives the answer made up by
    // `getProperty`.
    expect([shelf._id, shelf.log]).toEqual(["member _id", ["width=7", "_id=8", "-width"]]);
    expect(["@id" in shelf, "id" in shelf, "log" in shelf]).toEqual([true, false, true]);
    // `Reflect.deleteProperty` answers false where `delete` would throw. The log still has three
    // entries, so the method was not asked about a declared member.
    expect([Reflect.deleteProperty(shelf, "log"), shelf.log.length]).toEqual([false, 3]);
    expect([In(shelf), of(shelf)]).toEqual([
      ["n1", "n2"],
      [1, 4],
    ]);
  });

  test("subclasses keep what they answer in private fields", () => {
    class Store extends Proxy {
      /**
       * The field is created once the base constructor has returned the proxy, so it is on the
       * proxy and not on the target. Methods called on the target could not read it.
       */
      readonly #values = new Map<string, unknown>();
      static {
        register(Store, "test::Store");
      }
      override getProperty(name: QName): unknown {
        return this.#values.get(name.localName);
      }
      override setProperty(name: QName, value: unknown): void {
        this.#values.set(name.localName, value);
      }
      override hasProperty(name: string): boolean {
        return this.#values.has(name);
      }
      override deleteProperty(name: string): boolean {
        return this.#values.delete(name);
      }
    }
    const store = new Store() as Store & Record<string, unknown>;
    store.width = 7;
    // The entries are evaluated from left to right: the name is there before the deletion and gone
    // after it.
    expect([store.width, "width" in store, delete store.width, "width" in store]).toEqual([
      7,
      true,
      true,
      false,
    ]);
  });

  test("without such methods it refuses", () => {
    const bare = new Proxy() as Proxy & Record<string, unknown>;
    expect(() => bare.a).toThrow(expect.objectContaining({ errorID: 2088 }));
    expect(() => bare.__filter(null)).toThrow(
      "Filter operator not supported on type zovir.utils::Proxy.",
    );
  });
});

describe("the older XML documents", () => {
  test("a text becomes linked nodes, and a text again", () => {
    const source = '<a id="x" xmlns:n="urn:n"><n:b k="1&lt;2" />t &amp; u</a>';
    const document = new XMLDocument(source);
    const [a] = document.childNodes;
    const [b, text] = a.childNodes;
    expect([document.idMap.x === a, a.lastChild === text, text.previousSibling === b]).toEqual([
      true,
      true,
      true,
    ]);
    // The prefix is declared on the parent, so the namespace has to be looked up through the
    // ancestors.
    expect([b.localName, b.prefix, b.namespaceURI, b.attributes.k]).toEqual([
      "b",
      "n",
      "urn:n",
      "1<2",
    ]);
    expect([text.nodeType, text.nodeValue]).toEqual([3, "t & u"]);
    expect(new XMLDocument(String(document)).toString()).toBe(document.toString());
  });

  test("nodes move, and none gets into itself", () => {
    const document = new XMLDocument("<a><b/><c/></a>");
    const a = document.firstChild!;
    const [b, c] = a.childNodes;
    a.insertBefore(c, b);
    expect(a.toString()).toBe("<a><c /><b /></a>");
    // Here `a` already contains `c`. The call must change nothing and throw nothing.
    c.appendChild(a);
    c.appendChild(b.cloneNode(true));
    // Only the original goes; its copy stays inside `c`.
    b.removeNode();
    expect(document.toString()).toBe("<a><c><b /></c></a>");
  });

  test("a broken text leaves the document empty", () => {
    const document = new XMLDocument("<a/>");
    expect(() => document.parseXML("<a><b></a>")).toThrow(
      expect.objectContaining({ errorID: 1092 }),
    );
    // Neither the former content nor the elements read before the break may remain.
    expect(document.toString()).toBe("<>");
  });
});
