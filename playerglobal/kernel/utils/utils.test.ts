/*
 * Holds the helpers of this folder to exact results, mostly for inputs at the edge of what they
 * accept. Each test builds its own objects, so the tests do not depend on each other. Within a
 * test the order of lines counts, since bounds, maps and expressions carry state from one call to
 * the next. The address test also needs the location of a page.
 */
import { expect, test } from "vitest";
import { ByteArray } from "../../language/ByteArray";
import { Bounds } from "./Bounds";
import { CSSColor } from "./CSSColor";
import { parseCSS } from "./css";
import { EReg } from "./EReg";
import { escape } from "./escape";
import { HexUtils } from "./HexUtils";
import { Int64 } from "./Int64";
import { MapSimple } from "./MapSimple";
import { simpleEscape } from "./simpleEscape";
import { getAbsoluteURL, getDomain, getHostName, getRelativeURL } from "./url";

test("bounds grow from nothing, and boxes that enclose or cross each other meet", () => {
  const box = new Bounds();
  box.extendByPoint(1, 2);
  // One point has no area and still counts as empty, yet it must be remembered: the minimum 1, 2
  // below comes from it.
  expect(box.isEmpty()).toBe(true);
  box.extendByPoint(5, 6);
  expect(box).toMatchObject({ xMin: 1, yMin: 2, xMax: 5, yMax: 6, width: 4 });
  expect(box.intersects(new Bounds(0, 0, 9, 9))).toBe(true);
  // This strip crosses the box with no corner of either inside the other, so a test of corners
  // alone would miss it.
  expect(box.intersects(new Bounds(0, 3, 9, 4))).toBe(true);
  // The two share only the edge at x = 5, which does not count as meeting.
  expect(box.intersects(new Bounds(5, 2, 9, 6))).toBe(false);
});

test("colours", () => {
  const dark = { redMultiplier: 1, greenMultiplier: 1, blueMultiplier: 1, alphaMultiplier: 1 };
  const offsets = { redOffset: -300, greenOffset: 10.5, blueOffset: 300, alphaOffset: 0 };
  expect(CSSColor.hexToString(0xff8000)).toBe("rgb(255,128,0)");
  expect(CSSColor.hexToString(0xff8000, 0.5)).toBe("rgba(255,128,0,0.5)");
  // Sums are cut to 0 to 255 and lose their fraction: red 255 − 300 gives 0, green 128 + 10.5
  // gives 138, blue 0 + 300 gives 255.
  expect(CSSColor.hexToString(0xff8000, 1, { ...dark, ...offsets })).toBe("rgb(0,138,255)");
  expect(CSSColor.hexToStringSimple(0xff010203)).toBe("rgba(1,2,3,1)");
  expect(CSSColor.keywordToHex("tomato")).toBe(0xff6347);
  expect(CSSColor.numberStringToHex("#ff8000")).toBe(0xff8000);
});

test("a dump keeps its columns on a short last line", () => {
  const bytes = new ByteArray();
  bytes.writeUTFBytes("0123456789abcdef~");
  // The text column must start at the same place in both lines: 52 characters of bytes, of which
  // the short line fills 3 and pads 49.
  expect(HexUtils.dumpByteArray(bytes).split("\n")).toEqual([
    "00000000  30 31 32 33  34 35 36 37  38 39 61 62  63 64 65 66  0123456789abcdef",
    `00000010  7e ${" ".repeat(49)}~`,
    "",
  ]);
  expect(() => HexUtils.dumpByteArray(bytes, 18)).toThrow("Start Index Is Out of Bounds");
});

test("64-bit numbers", () => {
  // Called without a `this` from here on, so these functions must not rely on one.
  const { add, make, mul, div, ofInt, shl, ushr, toInt } = Int64;
  // `make` takes the high half first and reads the low one as unsigned: `make(0, -1)` is
  // 4294967295, and `make(1, 5)` is 4294967301. Division drops the fraction towards zero, so −7 /
  // 2 gives −3.
  const texts = [
    ofInt(-1),
    shl(ofInt(1), 33),
    add(make(0, -1), ofInt(1)),
    mul(make(1, 5), ofInt(-3)),
    div(ofInt(-7), ofInt(2)),
    ushr(ofInt(-1), 60),
  ].map(String);
  expect(texts).toEqual(["-1", "8589934592", "4294967296", "-12884901903", "-3", "15"]);
  expect(toInt(ofInt(-5))).toBe(-5);
  // The first is 2 ** 31, one more than an int holds; the second has a low half of 0, so only its
  // high half shows the overflow.
  for (const wide of [make(0, 1 << 31), make(1 << 31, 0)]) {
    expect(() => toInt(wide)).toThrow("Overflow");
  }
});

test("a small map takes a number and its text for one key", () => {
  const map = new MapSimple<unknown, string>();
  map.set(1, "a");
  expect([map.get("1"), map.delete("2"), map.delete("1"), map.has(1)]).toEqual([
    "a",
    false,
    true,
    false,
  ]);
});

test("an expression splits, maps and remembers", () => {
  const digits = new EReg("(\\d)(\\d*)", "g");
  // The text contains what looks like a delimiter, which must come back as ordinary text and not
  // cause another cut.
  expect(digits.split("a12#__delim__#b3c")).toEqual(["a", "#__delim__#b", "c"]);
  expect(digits.map("a12b3", (found) => `<${found.matched(1)}>`)).toBe("a<1>b<3>");
  // An empty match must still move on by one character, or the search would stay at the start.
  expect(new EReg("x*", "g").map("ab", () => "-")).toBe("-a-b-");
  expect(new EReg("b", "").map("abcb", () => "-")).toBe("a-cb");
  // The search starts at 1, but the position and the left part below count from the start of the
  // whole text.
  expect(digits.matchSub("1a23b", 1)).toBe(true);
  expect([digits.matchedLeft(), digits.matchedPos(), digits.matchedRight()]).toEqual([
    "1a",
    { pos: 2, len: 2 },
    "b",
  ]);
  expect(() => digits.matched(3)).toThrow("EReg::matched");
  expect(new EReg(EReg.escape("a.b(c)"), "").match("a.b(c)")).toBe(true);
});

test.each([
  ["https://www2.play.example.com:8080/a?b", "play.example.com", "example.com"],
  ["http://a.b.example.co.uk/", "a.b.example.co.uk", "example.co.uk"],
  ["file:///index.html", "localhost", "localhost"],
  ["nothing", null, null],
  [5, null, null],
])("host and domain of %s", (url, host, domain) => {
  expect([getHostName(url), getDomain(url)]).toEqual([host, domain]);
});

test("an address relative to the page and back", () => {
  expect(getRelativeURL(getAbsoluteURL("icons/48.png"))).toBe("icons/48.png");
});

test("escapes of listings and addresses", () => {
  expect(simpleEscape('a"\n\u0001')).toBe('a\\"\\n\\x01');
  // The slash is kept; é has the code E9 and takes the short form, € has 20AC and takes the long
  // one.
  expect(escape("a b/é€")).toBe("a%20b/%E9%u20AC");
});

// The rows show what the parser keeps and drops. Braces and semicolons within quotes end nothing.
// A comment before a selector is kept, one inside it is removed. A key without a value is left
// out, while a word without a colon stays as a defective rule. Blocks or quotes left open at the
// end give no entry.
test.each([
  ["a{color: red}", [{ selector: "a", rules: [{ key: "color", value: "red" }] }]],
  [
    `/* one */ p /* two */ , b:hover\r\n  { a: "x;{y}" ; url: b:c\n d; none:; lone /*;*/ }`,
    [
      {
        selector: "p  , b:hover",
        comments: "/* one */",
        rules: [
          { key: "a", value: '"x;{y}"' },
          { key: "url", value: "b:c d" },
          { key: "", value: "lone", defective: true },
        ],
      },
    ],
  ],
  [
    `@import "a{;}.css"; @media screen { p { x: y } } @font-face { src: z }`,
    [
      { selector: "@imports", type: "imports", styles: '@import "a{;}.css";' },
      {
        selector: "@media screen",
        type: "media",
        children: [{ selector: "p", rules: [{ key: "x", value: "y" }] }],
      },
      { selector: "@font-face", type: "font-face", rules: [{ key: "src", value: "z" }] },
    ],
  ],
  ["a } b { c: d } e { f: g", [{ selector: "b", rules: [{ key: "c", value: "d" }] }]],
  ['p { x: "open }', []],
])("the style sheet %s is read", (css, rules) => {
  expect(parseCSS(css)).toEqual(rules);
});
