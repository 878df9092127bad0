/*
 * These tests drive `XML` and `XMLList` from the outside: text is parsed, queried or edited by
 * name and index, printed, and often parsed again to compare. Most of the work sits in tables
 * whose rows hold a small function and the text it must lead to, so one body serves many cases.
 * Each row starts from a newly parsed tree, but the settings are static and shared, which is why a
 * hook resets them between tests.
 */
import { afterEach, expect, test } from "vitest";
import { to } from "../../kernel/conversions";
import { of } from "../../kernel/iteration";
import { is } from "../../kernel/typeTests";
import { ByteArray } from "../ByteArray";
import "../amf/AMF";
import levelsText from "./fixtures/levels.xml?raw";
import { Namespace } from "./names";
import { XML } from "./XML";
import { XMLList } from "./XMLList";

/** As scripts see a node, which take its names for properties of any kind. */
type Dynamic = Record<string, unknown>;
/**
 * Changes only the static type. The same object comes back, so a write through the result edits
 * the tree itself.
 */
const dynamic = (value: object): Dynamic => value as Dynamic;
/** Scripts compare nodes with texts. */
// biome-ignore lint/suspicious/noDoubleEquals: that is what it is about
const same = (a: unknown, b: unknown): boolean => a == b;
/**
 * Switches indentation off for the rest of the running test, not just for this call, so a later
 * `toXMLString()` prints without line breaks too.
 */
const plain = (value: XML | XMLList): string => {
  XML.prettyPrinting = false;
  return value.toXMLString();
};

// Settings belong to the class, not to a node. Without this reset, one call of `plain` would make
// the test of pretty printing depend on the order of tests.
afterEach(() => XML.setSettings(XML.defaultSettings()));

test("a level document is read, edited by name and by index, printed and read again", () => {
  const levels = new XML(levelsText);
  const [, level] = levels.children();
  expect(levels.children().length()).toBe(4);
  expect(same(level["@sound_fon"], "fon_see_stereo")).toBe(true);
  expect(same(level["@comix"], "true")).toBe(false);
  // The attribute's text becomes a number before the addition: 260 + 1 is 261, where joining texts
  // would give 2601.
  expect(Number(level.children()[1]["@x"]) + 1).toBe(261);

  const element = new XML("<gate/>");
  dynamic(element)["@x"] = 12.5;
  dynamic(element)["@text"] = 'a "b" <c> & d';
  dynamic(level)["@name"] = "New";
  // Writing to a position the list has replaces that node in the tree; writing to the position
  // equal to the length, as the next line does, appends.
  level.children()[0] = element;
  level.children()[level.children().length()] = new XML("<exit/>");
  delete level.children()[1];
  // Removing the first level moves the edited one from index 1 to 0, so the checks below find it
  // at `children()[0]`, while `level` still refers to the same node.
  delete levels.children()[0];

  const again = new XML(levels.toXMLString());
  expect(again.__equals(levels)).toBe(true);
  expect(again.toXMLString()).toBe(levels.toXMLString());
  // In an attribute the quote, `<` and `&` are escaped, but `>` is printed as it is.
  expect(again.children()[0].children()[0].toXMLString()).toBe(
    '<gate x="12.5" text="a &quot;b&quot; &lt;c> &amp; d"/>',
  );
  expect(again.children()[0].children().length()).toBe(level.children().length());
});

// Under the default settings comments are dropped, so one beside the root does not count as a
// second node, and one alone leaves an empty text. CDATA joins the text around it.
test.each([
  ["plain text", "text", "plain text"],
  ["", "text", ""],
  [" <![CDATA[a < b]]>", "text", "a < b"],
  ["<![CDATA[a]]>b", "text", "ab"],
  ["<!-- only this -->", "text", ""],
  ["<!-- before --><a>b</a><!-- after -->", "element", "b"],
  ["<a />", "element", ""],
  ["\n<?xml version='1.0'?>\n<a>b</a>", "element", "b"],
  ["<a>b<![CDATA[<c>]]>d</a>", "element", "b<c>d"],
])("%j is read as %s", (text, kind, content) => {
  const node = new XML(text);
  expect([node.nodeKind(), node.toString()]).toEqual([kind, content]);
  expect(node.localName()).toBe(kind === "element" ? "a" : "#text");
});

test("malformed text names the fault and builds nothing", () => {
  // In turn: two elements at the top, an element that is not closed, and a prefix that is bound to
  // no namespace.
  for (const text of ['<a x="1"/><a x="1"/>', "<a>", "<a><p:b/></a>"]) {
    expect(() => new XML(text)).toThrow(
      expect.objectContaining({ errorID: 1090, message: expect.stringMatching(/failure: .*line/) }),
    );
  }
});

/**
 * Two `a` elements are children of the root and a third is nested in `b`, which sets `child` (2)
 * apart from `descendants` ("123"). The 7 descendants are five elements and two texts.
 */
const tree = `<r id="1" a="x"><a n="1">one</a><b><a n="2"><c/></a></b><a n="3"/>tail</r>`;

// The last three rows follow `__plus`: "1" and the number 4 add up to 5, a string argument is
// always joined ("14"), and "x" is no number, so 4 is joined to it as text.
test.each<[name: string, query: (r: XML) => unknown, answer: string]>([
  ["attribute", (r) => r.attribute("id"), "1"],
  ["missing attribute", (r) => r["@none"], ""],
  ["all attributes", (r) => r["@*"], "1x"],
  ["children of a name", (r) => r.child("a").length(), "2"],
  ["attribute through child", (r) => r.child__String("@a"), "x"],
  ["text of children", (r) => r.child__String("a"), "one"],
  ["the node itself", (r) => r[0] === r && r.child(0)[0] === r, "true"],
  ["past the node", (r) => `${r[1]} ${r.child(1).length()}`, "undefined 0"],
  ["elements of all names", (r) => r.elements().length(), "3"],
  ["text", (r) => r.text(), "tail"],
  ["descendants", (r) => r.descendants("a").attribute("n"), "123"],
  ["all descendants, texts too", (r) => r.descendants().length(), "7"],
  ["attributes in descendants", (r) => r.descendants("@n").length(), "0"],
  ["the operator for them", (r) => r.__descendants("@n"), "123"],
  [
    "filter",
    (r) =>
      r
        .elements("a")
        .__filter((a) => same(a["@n"], 3))
        .length(),
    "1",
  ],
  ["an attribute is owned", (r) => Object.hasOwn(r, "id"), "true"],
  ["an element is owned", (r) => "b" in r && !("c" in r), "true"],
  ["a position is owned", (r) => Object.hasOwn(r, "0") && !Object.hasOwn(r, 1), "true"],
  ["a list joins", (r) => r.elements().children().length(), "2"],
  ["parent", (r) => r.elements("b")[0].parent() === r, "true"],
  ["for each", (r) => of(r.elements("a")).length + [...r.children()].length, "6"],
  ["name called", (r) => r.elements("b").name(), "b"],
  ["a list of one node", (r) => Reflect.get(r.elements("b"), "localName")(), "b"],
  ["simple", (r) => r.elements("a")[0].hasSimpleContent() && !r.hasSimpleContent(), "true"],
  ["equal nodes", (r) => r.elements("a").contains(new XML("<a n='3'/>")), "true"],
  ["conversion of a list", (r) => to(r.elements("b"), XML) === r.elements("b")[0], "true"],
  ["number of text", (r) => r.attribute("id").__plus(4), "5"],
  ["text after text", (r) => r.attribute("id").__plus("4"), "14"],
  ["letter and number", (r) => r.attribute("a").__plus(4), "x4"],
])("query: %s", (_, query, answer) => {
  // Turning every answer into a string lets counts, booleans, lists and nodes share one column of
  // expected values.
  expect(String(query(new XML(tree)))).toBe(answer);
});

test("what was read by name follows every edit", () => {
  const xml = new XML("<r><a/></r>");
  // Reads the same three names again on each call. Lists read through `recall` are remembered
  // until the edit count changes, so an edit that failed to raise it would show here as an old
  // count.
  const names = (): unknown[] =>
    [dynamic(xml).a, dynamic(xml)["*"], xml["@x"]].map((found) => (found as XMLList).length());
  expect(names()).toEqual([1, 1, 0]);
  xml.appendChild(new XML("<a/>")).__setAttribute("x", 1);
  expect(names()).toEqual([2, 2, 1]);
  // Renaming adds and removes nothing: the count for `a` falls from 2 to 1 while all children stay
  // at 2.
  xml.children()[0].setLocalName("b");
  expect(names()).toEqual([1, 2, 1]);
});

test.each<[name: string, edit: (r: XML) => unknown, result: string]>([
  ["text for a name", (r) => (dynamic(r).a = "<x/> & y"), "<r><a>&lt;x/&gt; &amp; y</a><b/></r>"],
  [
    "nodes for a name",
    (r) => (dynamic(r).a = new XMLList("<x/><y/><z/>")),
    "<r><x/><y/><z/><b/></r>",
  ],
  [
    "one of the nodes for its name",
    (r) => (dynamic(r).a = r.child("a")[1]),
    '<r><a n="2"/><b/></r>',
  ],
  [
    "an attribute for a name",
    (r) => (dynamic(r).b = r.child("a")[1]["@n"]),
    '<r><a n="1"/><b>2</b><a n="2"/></r>',
  ],
  ["new name", (r) => (dynamic(r).c = 5), '<r><a n="1"/><b/><a n="2"/><c>5</c></r>'],
  [
    "a method's name",
    (r) => (dynamic(r).name = "Al"),
    '<r><a n="1"/><b/><a n="2"/><name>Al</name></r>',
  ],
  [
    "the prototype's name",
    (r) => Reflect.set(r, "__proto__", "x"),
    '<r><a n="1"/><b/><a n="2"/><__proto__>x</__proto__></r>',
  ],
  ["a name XML cannot write", (r) => (dynamic(r)["a b"] = 5), '<r><a n="1"/><b/><a n="2"/></r>'],
  ["all children", (r) => (dynamic(r)["*"] = "t"), "<r>t</r>"],
  [
    "an element that is missing on the way",
    (r) => (dynamic(dynamic(dynamic(r).c as object).d as object)["@x"] = 1),
    '<r><a n="1"/><b/><a n="2"/><c><d x="1"/></c></r>',
  ],
  [
    "attributes of a list",
    (r) => (dynamic(r.child("b"))["@n"] = 0),
    '<r><a n="1"/><b n="0"/><a n="2"/></r>',
  ],
  [
    "item 0 of a missing attribute",
    (r) => (dynamic(r.attribute("x"))[0] = 4),
    '<r x="4"><a n="1"/><b/><a n="2"/></r>',
  ],
  [
    "append to a name",
    (r) => (dynamic(r.child("a"))[2] = "t"),
    '<r><a n="1"/><b/><a n="2"/><a>t</a></r>',
  ],
  [
    "append text beside elements",
    (r) => r.appendChild("t"),
    '<r><a n="1"/><b/><a n="2"/><a>t</a></r>',
  ],
  ["prepend", (r) => r.prependChild(new XMLList("x<y/>")), '<r>x<y/><a n="1"/><b/><a n="2"/></r>'],
  [
    "insert after",
    (r) => r.insertChildAfter(r.children()[0], new XML("<x/>")),
    '<r><a n="1"/><x/><b/><a n="2"/></r>',
  ],
  ["move", (r) => r.insertChildBefore(null, r.children()[0]), '<r><b/><a n="2"/><a n="1"/></r>'],
  ["replace", (r) => r.replace("b", "t"), '<r><a n="1"/><b>t</b><a n="2"/></r>'],
  ["delete a name", (r) => delete dynamic(r).a, "<r><b/></r>"],
  ["delete an attribute", (r) => delete dynamic(r.child("a"))["@n"], "<r><a/><b/><a/></r>"],
  [
    "delete what is missing",
    (r) => delete dynamic(r).none && delete dynamic(r)[""] && delete r.children()[9],
    '<r><a n="1"/><b/><a n="2"/></r>',
  ],
])("edit: %s", (_, edit, result) => {
  const xml = new XML('<r><a n="1"/><b/><a n="2"/></r>');
  edit(xml);
  expect(plain(xml)).toBe(result);
  // Reading the printed text again shows that the edit left a tree that markup can express, beyond
  // matching the expected string.
  expect(new XML(plain(xml)).__equals(xml)).toBe(true);
});

test("edits that cannot be", () => {
  const xml = new XML('<r x="1" y="2"><a><b/></a></r>');
  const [a] = xml.children();
  // An `XML` accepts no write to a position, whatever the index. The next line fails for another
  // reason: `@*` finds two attributes, and a name can be written only through a list of at most
  // one node.
  expect(() => (dynamic(xml)[1] = "x")).toThrow(expect.objectContaining({ errorID: 1087 }));
  expect(() => (dynamic(xml["@*"]).x = "x")).toThrow(expect.objectContaining({ errorID: 1089 }));
  expect(() => xml.elements(5)).toThrow("invalid element name");
  // Each of these would put a node inside itself, either directly or through its own child, and so
  // make the tree a cycle.
  for (const insert of [
    () => a.appendChild(xml),
    () => a.__replaceChildAt(0, xml),
    () => a.setChildren(a),
  ]) {
    expect(insert).toThrow("cannot assign parent xml as child");
  }
  // The refused edits must leave no trace, so the tree is compared before the next write changes
  // it.
  expect(plain(xml)).toBe('<r x="1" y="2"><a><b/></a></r>');
  // Writing to all attributes leaves a single one: `x` keeps its name and takes the value, and `y`
  // is gone.
  dynamic(xml)["@*"] = 3;
  expect(plain(xml)).toBe('<r x="3"><a><b/></a></r>');
});

test("`name` and `text` are methods and elements in one", () => {
  const xml = new XML("<r><name>Al</name><text><b/></text>t</r>");
  expect(String(xml.name())).toBe("r");
  expect(String(xml.text())).toBe("t");
  // Without the call, the same property stands for the child element and converts to its text,
  // "Al", not to the node's name "r".
  expect(`${xml.name}`).toBe("Al");
  expect(dynamic(dynamic(xml).text as object).b).toBeInstanceOf(XMLList);
  expect(is(xml.name, XMLList)).toBe(true);
  expect(of(xml.name).map(String)).toEqual(["Al"]);
});

test("what no document can hold is left out, so that the rest can be read again", () => {
  const xml = new XML("<r/>");
  // The control character and U+FFFF are left out when printed, while the tab survives. In the
  // next line the character beyond U+FFFF must stay whole, although a string stores it as two
  // units.
  dynamic(xml)["@a"] = "a\x01\t\uffffb";
  dynamic(xml).b = "c\0\x1f\ufffed\u{1f34d}";
  const again = new XML(xml.toXMLString());
  expect([String(again["@a"]), String(dynamic(again).b)]).toEqual(["a\tb", "cd\u{1f34d}"]);
});

test("pretty printing gives every child a line, and a lone text none", () => {
  const xml = new XML("<r><a><b x='1'> t </b><c/></a>text<d><!--n--></d></r>");
  // `t` is trimmed and stays between its tags because it is an only child; `text` has siblings and
  // gets its own line. The comment was dropped on reading, which leaves `<d/>`.
  expect(xml.toXMLString()).toBe(
    ["<r>", "  <a>", '    <b x="1">t</b>', "    <c/>", "  </a>", "  text", "  <d/>", "</r>"].join(
      "\n",
    ),
  );
  // The indent of 1.9 is cut to 1. Whitespace is now kept on reading, yet pretty printing still
  // trims ` t `.
  XML.setSettings({ ignoreComments: false, ignoreWhitespace: false, prettyIndent: 1.9 });
  expect(new XML("<d><b> t </b><!--n--></d>").toXMLString()).toBe(
    "<d>\n <b>t</b>\n <!--n-->\n</d>",
  );
  // Comments and whitespace are still kept from the settings above, so with pretty printing off
  // the text comes back exactly, CDATA marks included.
  XML.prettyPrinting = false;
  const text = "<d> <b> t </b>\n<!--n--><![CDATA[<]]></d>";
  expect(new XML(text).toXMLString()).toBe(text);
});

// The empty `xmlns` has to survive, since without it `c` would fall into the namespace of its
// parent. The prefix `xml` needs no declaration.
test.each([
  '<p:a xmlns:p="u:1" p:x="1"><b/></p:a>',
  '<a xmlns="u:1"><b/><c xmlns=""/></a>',
  '<a xml:lang="en"/>',
])("namespaces survive printing: %s", (text) => {
  expect(plain(new XML(text))).toBe(text);
  expect(plain(new XML(text).copy())).toBe(text);
});

test("a part of a document declares the namespaces that its names need", () => {
  const xml = new XML('<r xmlns:p="u:1"><p:a p:x="1"/></r>');
  const [part] = xml.children();
  // The prefix is declared on the parent only, so printing the part alone has to add the
  // declaration.
  expect(plain(part)).toBe('<p:a xmlns:p="u:1" p:x="1"/>');
  expect(part.namespace()?.uri).toBe("u:1");
  // Binding `p` anew on the root must not change the child's name, so the child now prints its own
  // declaration of `u:1`.
  xml.addNamespace(new Namespace("p", "u:2"));
  expect(plain(xml)).toBe('<r xmlns:p="u:2"><p:a xmlns:p="u:1" p:x="1"/></r>');
  // A plain name finds elements and attributes by local name, whatever their namespace.
  expect(xml.elements("a").attribute("x").toString()).toBe("1");
  part.setNamespace(new Namespace("q", "u:3"));
  expect(String(part.name())).toBe("u:3::a");
});

test("a stored value keeps its XML", () => {
  const bytes = new ByteArray();
  const xml = new XML("<a><b>1 &lt; 2</b></a>");
  bytes.writeObject({ xml, same: xml });
  // Reading starts at the current position, which writing has moved to the end.
  bytes.position = 0;
  const read = bytes.readObject() as { xml: XML; same: XML };
  expect(xml.__equals(read.xml)).toBe(true);
  // One node stored under two keys comes back as one object, not as two equal copies.
  expect(read.same).toBe(read.xml);
});
