/** What programs rely on by the published rules of the language, theme by theme. */
import { afterEach, describe, expect, test } from "vitest";
import { GraphicsPath } from "zovir/display";
import { Vector$any, Vector$int, Vector$Number } from "zovir/model";
import { In, of } from "../kernel/iteration";
import { Dictionary } from "./Dictionary";
import { RegExp } from "./rare/RegExp";
import { XMLDocument } from "./rare/xml/XMLDocument";
import { Namespace, QName } from "./xml/names";
import { XML } from "./xml/XML";
import { XMLList } from "./xml/XMLList";

/** As programs see a node or a list: with members of any name. */
type Dynamic = XML & XMLList & { [name: string]: Dynamic };

describe("XML", () => {
  // The settings belong to the class, not to one object, so a test that changes them would change
  // how later ones parse.
  afterEach(() => XML.setSettings(XML.defaultSettings()));

  const order = `<order id="7">
    <item sku="a1" price="2.50" count="2">Lamp &amp; bulb</item>
    <item sku="b2" price="10" count="1"><note>fragile</note><note>heavy</note></item>
    <item sku="c3" price="0.5" count="3"/>
    <to><name>Ada</name><town>Bergen</town></to>
    <!-- done -->
  </order>`;
  const cost = (item: Dynamic): number => Number(item["@price"]) * Number(item["@count"]);

  // A row has the expression as a program writes it, the calls that stand for it, and the answer.
  // A list of attributes becomes text without separators: "2.50", "10" and "0.5" give "2.50100.5".
  // The loop adds 2.5 * 2 + 10 * 1 + 0.5 * 3 = 16.5.
  test.each<[string, (order: Dynamic) => unknown, unknown]>([
    ["order.item.@sku", (o) => o.item["@sku"], "a1b2c3"],
    ["order.item[1].note[1]", (o) => (o.item[1] as Dynamic).note[1], "heavy"],
    ["order.item[0]", (o) => o.item[0], "Lamp & bulb"],
    ["order.item[7]", (o) => o.item[7], undefined],
    ["order.to.name", (o) => o.to.name, "Ada"],
    ["order.none.deeper.@x", (o) => o.none.deeper["@x"], ""],
    ["order..@price", (o) => o.__descendants("@price"), "2.50100.5"],
    [
      "order.item.(@count > 1).@sku",
      (o) => (o.item.__filter((item) => Number(item["@count"]) > 1) as Dynamic)["@sku"],
      "a1c3",
    ],
    [
      "for each (item in order.item)",
      (o) => (of(o.item) as Dynamic[]).reduce((sum, item) => sum + cost(item), 0),
      16.5,
    ],
    ["for (i in order.item)", (o) => In(o.item).map(String), ["0", "1", "2"]],
    ["order.item.note.parent().@sku", (o) => (o.item.note.parent() as Dynamic)["@sku"], "b2"],
    ["order.item[1].childIndex()", (o) => o.item[1].childIndex(), 1],
    ["order.item + order.to", (o) => (o.item.__plus(o.to) as XMLList).length(), 4],
    ["order.*", (o) => o["*"].length(), 4],
  ])("%s", (_, read, expected) => {
    const answer = read(new XML(order) as Dynamic);
    // Nodes and lists are compared by their text, other answers as they are, so an index past the
    // end must give undefined itself.
    const isXML = answer instanceof XML || answer instanceof XMLList;
    expect(isXML ? String(answer) : answer).toEqual(expected);
  });

  test("processing instructions and comments are kept on request", () => {
    // Has to come before the parsing, which drops both kinds by default. Pretty printing is not
    // named here and stays on, as the indented text below shows.
    XML.setSettings({ ignoreComments: false, ignoreProcessingInstructions: false });
    const xml = new XML("<a><!--one--><?go fast?><b/></a>");
    expect([xml.comments().length(), xml.processingInstructions("go").length()]).toEqual([1, 1]);
    expect(xml.toXMLString()).toBe("<a>\n  <!--one-->\n  <?go fast?>\n  <b/>\n</a>");
  });

  test("names belong to their namespaces", () => {
    const xml = new XML(
      '<s:Envelope xmlns:s="urn:s" xmlns="urn:d"><s:Body><Price s:unit="kg"/></s:Body></s:Envelope>',
    );
    // A plain name finds the element although it is in the default namespace "urn:d"; the `QName`
    // further down asks for one namespace.
    const price = xml.descendants("Price")[0];
    expect([xml, price].map((each) => String(each.name()))).toEqual([
      "urn:s::Envelope",
      "urn:d::Price",
    ]);
    // Price declares no namespace itself: the two in scope come from the envelope.
    expect([price.namespace("s")?.uri, price.inScopeNamespaces().length]).toEqual(["urn:s", 2]);
    expect(xml.child(new QName(new Namespace("urn:s"), "Body")).length()).toBe(1);
  });
});

test("vectors of other elements are refused, by the compiler too", () => {
  const moves = Vector$int.create(1, 2);
  const places = Vector$Number.create(0, 0, 5, 5);
  // `toBe` wants the very same vector back, not an equal copy.
  expect(new GraphicsPath(moves, places).data).toBe(places);
  // The calls below must fail twice: with this number when they run, and when types are checked,
  // because an expected error that does not occur is reported as one.
  const refused = expect.objectContaining({ errorID: 1034 });
  // @ts-expect-error: untyped
  expect(() => new GraphicsPath(new Vector$any<number>(), places)).toThrow(refused);
  // @ts-expect-error: the wrong way round
  expect(() => new GraphicsPath(places, moves)).toThrow(refused);
});

describe("older XML documents", () => {
  // Printing settles the form: double quotes, and a blank before the slash of an empty element.
  // White space between elements stays, because `ignoreWhite` is off unless it is set.
  test.each([
    ["<a><b c='1'/></a>", '<a><b c="1" /></a>'],
    ["plain", "plain"],
    ['<a t="&quot;q&quot;">1 &lt; 2</a>', '<a t="&quot;q&quot;">1 &lt; 2</a>'],
    ["<a> <b/> </a>", "<a> <b /> </a>"],
  ])("%s", (source, printed) => {
    expect(String(new XMLDocument(source))).toBe(printed);
  });

  test("white space goes on request, and ids stay known", () => {
    const document = new XMLDocument();
    // Has to be set before parsing, so the text cannot go to the constructor, which would parse it
    // at once.
    document.ignoreWhite = true;
    document.parseXML("<a id='1'> <b id='2'> t </b> </a>");
    expect(String(document)).toBe('<a id="1"><b id="2">t</b></a>');
    document.parseXML("<c id='3'/>");
    // The second parse replaced the content but not the map, so 1 and 2 stay beside 3.
    expect(Object.keys(document.idMap)).toEqual(["1", "2", "3"]);
  });
});

describe("regular expressions", () => {
  // With the flag x a blank goes even inside brackets: "[ab c]+" works as "[abc]+" and stops
  // before the blank of "cab ".
  test.each<[string, string, string, (string | undefined)[] | null]>([
    ["(\\d+)-(\\d+)", "", "tel 12-34", ["12-34", "12", "34"]],
    ["^b$", "m", "a\nb\nc", ["b"]],
    ["a.c", "", "a\nc", null],
    ["a.c", "s", "a\nc", ["a\nc"]],
    ["(?:x)(y)?", "", "xz", ["x", undefined]],
    ["(a)\\1", "i", "xAa", ["Aa", "A"]],
    ["\\bfoo(?=bar)", "", "a foobar", ["foo"]],
    ["[ab c]+", "x", "cab ", ["cab"]],
  ])("/%s/%s in %j", (pattern, flags, text, found) => {
    const match = new RegExp(pattern, flags).exec(text);
    // Spreading leaves the matched text and its groups, without members such as `index`.
    expect(match && [...match]).toEqual(found);
  });

  test("a group may have any name", () => {
    const match = new RegExp("(?P<length>\\d)(?P<b>\\d)").exec("12");
    // The match is an array with a length of its own: 3 counts the whole match and two groups. The
    // group of that name answers "1" from `groups`.
    expect([match?.length, match?.b, match?.groups?.length]).toEqual([3, "2", "1"]);
  });

  test("texts are replaced, searched and split by them", () => {
    // The cast is for the types alone; at run time texts call the object's `Symbol` methods.
    const pair = new RegExp("(\\w)(\\d)", "g") as unknown as globalThis.RegExp;
    expect("a1 b2".replace(pair, "$2$1")).toBe("1a 2b");
    // The match "a1" has two characters, so it becomes "a2"; "b2" comes out unchanged.
    expect("a1 b2".replace(pair, (all, letter) => letter + all.length)).toBe("a2 b2");
    expect(["xa1y".search(pair), "a1 b2".match(pair)]).toEqual([1, ["a1", "b2"]]);
    expect("xa1yb2z".split(pair)).toEqual(["x", "a", "1", "y", "b", "2", "z"]);
  });
});

test("dictionaries keep the order of their first entries", () => {
  const map = new Dictionary();
  for (const key of ["b", 2, "a", null, undefined, Number.NaN]) map.__set(key, String(key));
  // Writing to a known key changes the value and keeps its place; deleting a key and writing it
  // again moves it to the end.
  map.__set("b", "again");
  map.__delete("a");
  map.__set("a", "last");
  expect(of(map)).toEqual(["again", "2", "null", "undefined", "NaN", "last"]);
  // The numbers NaN and 2 are found by their texts, too, but undefined is not the key "undefined".
  expect([map.__get("NaN"), map.__get("2"), map.__has("undefined")]).toEqual(["NaN", "2", false]);
});
