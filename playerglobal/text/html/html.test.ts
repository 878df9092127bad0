/*
 * Feeds markup to a TextField and checks the text and formats that come out, then lets the field
 * write its own markup and reads that again. Each test starts with a fresh multiline field of size
 * 20, and runs() boils its characters down to short strings that show only what differs from that.
 * Later tests cover fields of one line, bad numbers, typed text that looks like markup, blank
 * lines and style sheets.
 */
import { beforeAll, beforeEach, expect, test } from "vitest";
import { TextField } from "../field/TextField";
import { StyleSheet } from "../StyleSheet";
import { TextFormat } from "../TextFormat";
import { loadDeviceFonts } from "../testing";

let field: TextField;

beforeAll(loadDeviceFonts);
beforeEach(() => {
  field = new TextField();
  field.multiline = true;
  field.defaultTextFormat = new TextFormat(null, 20);
});

/** The text in pieces of one format, each with what sets it apart from the field's own. */
function runs(): string[] {
  // Each character is looked up by itself, and a new run starts whenever its look differs from the
  // one before: "a<b>b</b>" gives ":a" and "b:b".
  const result: string[] = [];
  let last: string | null = null;
  for (let i = 0; i < field.length; i++) {
    const { bold, italic, underline, size, color, url, align } = field.getTextFormat(i, i + 1);
    const marks = [bold && "b", italic && "i", underline && "u", size !== 20 && size, url];
    const look = [...marks, color > 0 && color.toString(16), align !== "left" && align]
      .filter(Boolean)
      .join(" ");
    if (look !== last) result.push(`${look}:`);
    last = look;
    result[result.length - 1] += field.text[i];
  }
  return result;
}

test.for<[markup: string, ...runs: string[]]>([
  ["plain", ":plain"],
  ["a<b>b<i>c</i></b>d", ":a", "b:b", "b i:c", ":d"],
  ["<p>one</p><p align='CENTER'>two</p>", ":one\n", "center:two"],
  ["a<br>b<BR/>c\nd", ":a\nb\nc\nd"],
  ["&lt;b&gt; &amp;lt; &quot;&nbsp;&copy;", ':<b> &lt; "\u00a0&copy;'],
  ['<font size="+2" color="#ff0000">big</font><font color="red">.</font>', "22 ff0000:big", ":."],
  ['<a href="event:x&amp;y"><u>go</u></a>', "u event:x&y:go"],
  ["<ul><li>one</li><li>two</li></ul>", ":      •     one\n      •     two"],
  // As browsers take what is broken.
  ["<b>a<i>b</b>c</i>d", "b:a", "b i:b", "i:c", ":d"],
  ["a</p>b<img src='x'>c</b> 1 < 2 <!-- <b> -->", ":abc 1 < 2 "],
  ['<a href="a>b">x</a', "a>b:x</a"],
  ["<constructor><__proto__>x", ":x"],
])("%s", ([markup, ...wanted]) => {
  field.htmlText = markup;
  expect(runs()).toEqual(wanted);
  // A change makes the field write its own markup.
  field.appendText("");
  // The written markup goes into a new field with the same default format, so it must carry all
  // the formats itself to give the same runs.
  const written = field.htmlText;
  const copy = field;
  field = new TextField();
  field.multiline = true;
  field.defaultTextFormat = copy.defaultTextFormat;
  field.htmlText = written;
  expect(runs()).toEqual(wanted);
});

test("a field of one line has no paragraphs, but keeps breaks of the source", () => {
  field.multiline = false;
  // Here the ends of "p" and "li" add no line breaks and the "br" vanishes, while the plain line
  // break before "c" is kept.
  field.htmlText = "<p>a</p><br><li>b</li>\nc";
  expect(field.text).toBe("ab\nc");
  field.appendText("");
  field.htmlText = String(field.htmlText);
  expect(field.text).toBe("ab\nc");
  field.condenseWhite = true;
  field.htmlText = "a\r\nb";
  expect(field.text).toBe("ab");
});

test("words where numbers are due count as unset", () => {
  const look = (): unknown[] => [field.text, field.textHeight, field.getCharBoundaries(2)!.x];
  field.text = "text";
  // Text, height and the position of the third character would all shift if a bad size, indent or
  // spacing took effect.
  const wanted = look();
  field.htmlText =
    '<textformat letterspacing="wide" indent="a" leading="b" leftmargin="c">' +
    '<font size="big">text</font></textformat>';
  expect(look()).toEqual(wanted);
  field.styleSheet = new StyleSheet();
  field.styleSheet.parseCSS(`b { letter-spacing: normal; leading: normal; margin-left: auto;
    text-indent: none; font-weight: normal }`);
  field.htmlText = "<b>text</b>";
  expect(look()).toEqual(wanted);
});

test("what players type never becomes markup", () => {
  // The text holds a finished entity on purpose: its "&" must be written as "&amp;", or "&lt;"
  // would come back as "<".
  const typed = `</FONT><a href='event:x'>"&lt;`;
  field.text = typed;
  expect(field.htmlText).toBe(
    '<P ALIGN="left"><FONT FACE="Segoe UI" SIZE="20" COLOR="#0" LETTERSPACING="0" KERNING="0">' +
      "&lt;/FONT&gt;&lt;a href=&apos;event:x&apos;&gt;&quot;&amp;lt;</FONT></P>",
  );
  field.htmlText = String(field.htmlText);
  expect(field.text).toBe(typed);
});

test("blank lines survive being written and read again", () => {
  // Two breaks at the start and two in the middle make empty paragraphs, which must not collapse
  // on the way through markup.
  const text = "\n\none\n\ntwo";
  field.text = text;
  field.setTextFormat(new TextFormat(null, null, null, true));
  field.htmlText = String(field.htmlText);
  expect(field.text).toBe(text);
});

test("the markup of a field has the formats that it was given since", () => {
  field.htmlText = "<b>text</b>";
  field.setTextFormat(new TextFormat(null, 30));
  field.htmlText = String(field.htmlText);
  expect(runs()).toEqual(["b 30:text"]);
});

test("style sheets give tags their looks, and the program tags of its own", () => {
  const sheet = new StyleSheet();
  // The braces in the import, the comment and the media block must not yield styles of their own:
  // the red of "P" stays, and names are kept in lower case.
  sheet.parseCSS(`@import "a{b}"; /* p { color: #00f } */
    P { font-weight: bold; font-family: "Segoe UI"; color: #ff0000 }
    @media screen { p { color: #00ff00 } }
    title{font-size:30px;text-decoration:underline;} __proto__ { fontSize: 9 } a:hover { size }`);
  expect(sheet.styleNames).toEqual(["p", "title", "__proto__", "a:hover"]);
  expect(sheet.getStyle("Title")).toEqual({ "font-size": "30px", "text-decoration": "underline" });
  field.styleSheet = sheet;
  field.htmlText = "<title>T</title><p>text</p>";
  // "title" is no known tag but has a style, so its end adds a line break, which shows as a run
  // without marks.
  expect(runs()).toEqual(["u 30:T", ":\n", "b ff0000:text"]);
  // A new style replaces the old one as a whole, so bold is gone along with the red.
  sheet.setStyle("p", { fontSize: 12, color: "#0000ff" });
  field.htmlText = "<p>text</p>";
  expect(runs()).toEqual(["12 ff:text"]);
  // Null removes a style, and the case of the name does not matter.
  sheet.setStyle("P", null);
  expect(sheet.styleNames).not.toContain("p");
  sheet.clear();
  expect(sheet.getStyle("title")).toBeNull();
});
