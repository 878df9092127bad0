/*
 * Compares what a text field lays out with widths that the page's canvas measures in the same
 * OpenSans fonts. The fonts are loaded once for the player and the canvas, and each test then
 * starts with a new field whose default format has size 16. The tests set properties and read
 * results through the field's getters, or call its internal methods and look at its lines
 * directly. The numbers 2 and 4 that keep coming back are the field's border on one side and on
 * both.
 */
import { beforeAll, beforeEach, expect, test } from "vitest";
import { Point } from "../display/geometry/Point";
import { Sprite } from "../display/Sprite";
import { MouseEvent } from "../events/input/MouseEvent";
import { TextEvent } from "../events/TextEvent";
import { TextField } from "./field/TextField";
import { TextFormat } from "./TextFormat";
import { loadDeviceFonts } from "./testing";

const SIZE = 16;
const UNITS = 2048;
/**
 * At size 16 the ascent is 16 * 2189 / 2048, about 17.1 pixels, and a whole line is about 21.79.
 */
const ASCENT = (SIZE * 2189) / UNITS;
const LINE = (SIZE * (2189 + 600)) / UNITS;

const pen = document.createElement("canvas").getContext("2d")!;

/** Width by the font's own units, as the canvas tells them at that size; letters kern. */
function widthOf(text: string, face = "Regular", size = SIZE): number {
  // At 2048 pixels, one pixel of the canvas is one font unit, so rounding hardly matters after
  // scaling down. The family must be a name that loadTestFont has added, as a canvas falls back to
  // another font without an error.
  pen.font = `${UNITS}px OpenSans-${face}`;
  return (pen.measureText(text).width * size) / UNITS;
}

let field: TextField;

beforeAll(loadDeviceFonts);
beforeEach(() => {
  field = new TextField();
  field.defaultTextFormat = new TextFormat(null, SIZE);
});

const linesOf = (): string[] => {
  // The lines are read directly from the field, so the layout is brought up to date by hand first.
  field.__layOut();
  return field._lines.map((line) => line.getText(field.text));
};

test.for(["AVATAR Wave To. 1,234", "où œuf Éléphant", "a\u00a0b", "Score:\t12\t7"])(
  "%s is as wide as on the canvas, in every face",
  (text) => {
    for (const [face, bold, italic] of [
      ["Regular", false, false],
      ["Bold", true, false],
      ["BoldItalic", true, true],
    ] as const) {
      // The name "Unknown" must still lead to the OpenSans face of the wanted style. The format is
      // set before the text because a newly set text takes the default format.
      field.defaultTextFormat = new TextFormat("Unknown", SIZE, 0, bold, italic);
      field.text = text;
      expect(field.textWidth).toBeCloseTo(widthOf(text, face), 1);
    }
  },
);

test("lines break where the next word has no room", () => {
  const words = "The three wumbas climb over a wall and push the big box".split(" ");
  field.wordWrap = true;
  field.width = 150;
  field.text = words.join(" ");
  // The expected lines are filled greedily, word by word. trimStart drops the blank that joining
  // to the empty first line puts in front.
  const wanted = [""];
  for (const word of words) {
    const longer = `${wanted[wanted.length - 1]} ${word}`.trimStart();
    // Of the width of 150, the border takes 2 on each side, which leaves 146.
    if (widthOf(longer) <= 146) wanted[wanted.length - 1] = longer;
    else wanted.push(word);
  }
  // The blank at which a line breaks stays at its end and may stick out, so it is left out of the
  // comparison.
  expect(linesOf().map((line) => line.trimEnd())).toEqual(wanted);
  expect(field.textHeight).toBeCloseTo(wanted.length * LINE, 3);
});

test("a word without room for it is cut where it ends, also with spaced letters", () => {
  field.wordWrap = true;
  field.width = 60;
  const format = new TextFormat(null, 15.7);
  format.letterSpacing = 1;
  field.defaultTextFormat = format;
  field.text = "x Incomprehensibilities i";
  const lines = linesOf();
  expect(lines.join("")).toBe(field.text);
  // Spacing counts once for each character, the last one included.
  const spaced = (text: string): number => widthOf(text, "Regular", 15.7) + text.length;
  // The first and last lines are left out, since they are not filled by the long word alone. As i
  // counts from 0 within the slice, lines[i + 2] is the line after this one. Each piece must fit
  // into 60 - 4 = 56, and must no longer fit with one more character.
  for (const [i, line] of lines.slice(1, -1).entries()) {
    expect(spaced(line)).toBeLessThanOrEqual(56);
    expect(spaced(line + lines[i + 2][0])).toBeGreaterThan(56);
  }
});

test("characters have their boxes, and points find them", () => {
  field.width = 200;
  field.text = "AV\nWave";
  const box = field.getCharBoundaries(5)!;
  // Index 5 is the "v", as the line break has index 2. Subtracting from the width of "Wav" keeps
  // the kerning between "a" and "v" in its place.
  expect(box.x).toBeCloseTo(2 + widthOf("Wav") - widthOf("v"), 1);
  expect(box.width).toBeCloseTo(widthOf("v"), 2);
  expect(box.y).toBeCloseTo(2 + LINE, 3);
  expect(box.height).toBeCloseTo(LINE, 3);
  // A line break has no box.
  expect(field.getCharBoundaries(2)).toBeNull();
  expect(field.getCharIndexAtPoint(box.x + box.width / 2, box.y + 3)).toBe(5);
  // Behind the end of "Wave" there is no character, yet the line is still found by its height.
  expect(field.getCharIndexAtPoint(150, box.y + 3)).toBe(-1);
  expect(field.getLineIndexAtPoint(150, box.y + 3)).toBe(1);
});

test.for(["left", "center", "right"])("trailing blanks do not move a line aligned %s", (align) => {
  const width = widthOf("ab");
  // On the right the field leaves twice its border.
  const x = { left: 2, center: (200 - width) / 2, right: 196 - width }[align]!;
  field.width = 200;
  field.defaultTextFormat = new TextFormat(null, SIZE, 0, null, null, null, null, null, align);
  field.text = "ab   ";
  field.__layOut();
  expect(field._lines[0]._posX).toBeCloseTo(x, 2);
  // _posY is the baseline, not the top of the line.
  expect(field._lines[0]._posY).toBeCloseTo(2 + ASCENT, 3);
});

test("a field that sizes itself stays where its alignment says, whenever it is asked", () => {
  field.x = 100;
  field.text = "Level";
  field.autoSize = "center";
  const width = widthOf("Level") + 4;
  expect(field.width).toBeCloseTo(width, 1);
  // A new field is 100 wide, so its middle at 150 stays where it is while the width shrinks to the
  // text.
  expect(field.x).toBeCloseTo(100 + (100 - width) / 2, 1);
  // Setting x places the left edge at the present width. The middle is then at 10 + width / 2, and
  // the longer text has to grow evenly around it.
  field.x = 10;
  field.text = "Level 12";
  expect(field.x + field.width / 2).toBeCloseTo(10 + width / 2, 1);
});

test.for<[string, (field: TextField, parent: Sprite) => number]>([
  ["its own bounds", (text, parent) => text.getBounds(parent).x],
  ["its parent's bounds", (_, parent) => parent.getBounds(parent).x],
  ["the place of a point", (text) => text.localToGlobal(new Point(0, 0)).x],
  ["its matrix", (text) => text.transform.matrix!.tx],
])("a field that was never drawn tells its place by %s", ([, read]) => {
  const parent = new Sprite();
  parent.addChild(field);
  field.x = 100;
  // All that is known of its place is out of date from here on.
  read(field, parent);
  field.autoSize = "right";
  field.text = "Level";
  // The right edge stays at 100 + 100 = 200. The text and its border of 4 lie to the left of it,
  // which gives 196 less the text's width.
  expect(read(field, parent)).toBeCloseTo(196 - widthOf("Level"), 1);
});

// An empty text has one line but no height. "\r\n" counts as two breaks, so an empty line lies
// between "a" and "b". A break at the end opens a line that textHeight leaves out.
test.for([
  ["", 0, 1],
  ["a\r\nb", 3, 3],
  ["a\n", 1, 2],
] as const)("%j has its height in lines", ([text, height, lines]) => {
  field.text = text;
  expect(field.textHeight).toBeCloseTo(height * LINE, 3);
  expect(linesOf()).toHaveLength(lines);
});

test("formats lie over characters: split, joined and open at the end", () => {
  const sizes = () => {
    const found = [...field.text].map((_, i) => field.getTextFormat(i, i + 1).size);
    return found.join(" ");
  };
  field.text = "abcdef";
  field.setTextFormat(new TextFormat(null, 20));
  expect(field.getTextFormat().size).toBe(20);
  field.setTextFormat(new TextFormat(null, 30, 0xff0000), 2, 4);
  // Appended text takes on the format of the last character, size 20, and not the default of 16.
  field.appendText("gh");
  expect(sizes()).toBe("20 20 30 30 20 20 20 20");
  // A property that differs within the range is reported as null.
  expect(field.getTextFormat().size).toBeNull();
  const bold = new TextFormat();
  bold.bold = true;
  // Only bold is set here, so the sizes under it must survive. The range 3 to 5 crosses the border
  // between sizes 30 and 20, and has to split both runs.
  field.setTextFormat(bold, 3, 5);
  expect(sizes()).toBe("20 20 30 30 20 20 20 20");
  expect(field.getTextFormat(3, 5).bold).toBe(true);
  expect(field.getTextFormat(2, 5).bold).toBeNull();
  expect(field.textWidth).toBeCloseTo(
    widthOf("ab", "Regular", 20) +
      widthOf("c", "Regular", 30) +
      widthOf("d", "Bold", 30) +
      widthOf("e", "Bold", 20) +
      widthOf("fgh", "Regular", 20),
    1,
  );
  // Setting the text drops the formats of the old one.
  field.text = "new";
  expect(sizes()).toBe("16 16 16");
});

test.each(["text", "htmlText"] as const)("null as its %s empties a field", (property) => {
  field.text = "old";
  field[property] = null;
  expect(field.text).toBe("");
});

test("a password is measured as it is shown", () => {
  field.displayAsPassword = true;
  field.text = "Wii";
  expect(field.textWidth).toBeCloseTo(widthOf("***"), 2);
});

test("scrolling ends with the last line at the bottom", () => {
  field.height = 4 + 2 * LINE;
  field.text = "1\n2\n3\n4";
  // Lines count from 1. With room for two of the four lines, the last possible top line is 4 - 2 +
  // 1 = 3, and 9 is cut down to that.
  field.scrollV = 9;
  expect(field.scrollV).toBe(3);
  // The top line is now "3", whose index in the whole text is 4.
  expect(field.getCharIndexAtPoint(4, 5)).toBe(4);
  field.autoSize = "left";
  const spaced = new TextFormat(null, SIZE);
  spaced.leading = 6;
  field.setTextFormat(spaced);
  // A field that sizes itself grows with the leading, too, so nothing is left to scroll.
  expect(field.maxScrollV).toBe(1);
});

test("the caret stands behind its character, and at the start of the next line", () => {
  const caretAt = (index: number) => {
    field.setSelection(index, index);
    field.__updateCaretPos();
    return field._caretRect;
  };
  field.text = "AV\nWave\n";
  expect(caretAt(2).x).toBeCloseTo(2 + widthOf("AV"), 1);
  // Index 3 follows the first break. Index 8 is the end of the text, on the empty line that the
  // last break opens.
  expect([caretAt(0).x, caretAt(3).x, caretAt(8).x]).toEqual([2, 2, 2]);
  expect(caretAt(3).y).toBeCloseTo(2 + LINE, 3);
  expect(caretAt(8).y).toBeCloseTo(2 + 2 * LINE, 3);
  field.height = LINE + 4;
  // Scrolling by one line must move the caret up from 2 + 2 * LINE without another call of
  // __updateCaretPos.
  field.scrollV = 2;
  expect(field._caretRect.y).toBeCloseTo(2 + LINE, 3);
});

test("the pointer selects text, follows links and shows what it can do", () => {
  const send = (type: string, x: number) => {
    field.__dispatchMouse(new MouseEvent(type, true, false, x, 10));
    return field._cursorType;
  };
  const links: string[] = [];
  field.addEventListener(TextEvent.LINK, (event: TextEvent) => links.push(event.text));
  field.text = "Wave link";
  const link = new TextFormat();
  // The part behind "event:" arrives as the text of the LINK event.
  link.url = "event:next";
  field.setTextFormat(link, 5, 9);
  const start = 2 + widthOf("Wave ");
  // The cursor type is 1 over plain text and 2 over a link.
  expect([send("mouseMove", 10), send("mouseMove", start + 3)]).toEqual([1, 2]);
  send("click", 10);
  send("click", start + 3);
  expect(links).toEqual(["next"]);
  // The drag runs backwards from index 5 to the start. The move after mouseUp must not change the
  // selection any more.
  send("mouseDown", start);
  send("mouseMove", 1);
  send("mouseUp", 1);
  send("mouseMove", start + 20);
  expect(field.selectedText).toBe("Wave ");
  field.__focusChanged(false);
  expect(field.selectedText).toBe("");
});
