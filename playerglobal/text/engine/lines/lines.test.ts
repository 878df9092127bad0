/*
 * Checks text lines from breaking to drawing, with a real browser as the measure: line breaks are
 * compared with those of a page element, and pictures with what a 2D canvas draws. The rest covers
 * mirrors and clicks, the chain of lines in a block, the editing of groups and the boundaries a
 * caret needs. The formats are shared by all tests and made once the fonts are loaded. They ask
 * for Segoe UI, while the comparisons draw with Open Sans, so the tests also rely on the loaded
 * device fonts standing in for it.
 */
import { afterEach, beforeAll, expect, test } from "vitest";
import { currentStage } from "../../../display/currentStage";
import { Shape } from "../../../display/Shape";
import { Sprite } from "../../../display/Sprite";
import { hitTest, placeEvent } from "../../../display/stage/targets";
import { bareStage, drawFrame } from "../../../display/testing";
import { EventDispatcher } from "../../../events/EventDispatcher";
import { MouseEvent } from "../../../events/input/MouseEvent";
import { Vector$zovir_DOT_text_DOT_engine_DOT_ContentElement as Elements } from "../../../language/vector/typedVectors";
import { openContext, readPicture } from "../../../render/testing";
import { comparePictures } from "../../../testing/comparePictures";
import { FontManager } from "../../font/FontManager";
import { loadDeviceFonts } from "../../testing";
import { ElementFormat } from "../ElementFormat";
import { FontDescription } from "../FontDescription";
import { type ContentElement, GraphicElement, TextElement } from "./ContentElement";
import { GroupElement } from "./GroupElement";
import { TextBlock } from "./TextBlock";
import { SpaceJustifier, TextJustifier } from "./TextJustifier";
import type { TextLine } from "./TextLine";

beforeAll(async () => {
  await loadDeviceFonts();
  plain = new ElementFormat(new FontDescription("Segoe UI"), SIZE);
  bold = new ElementFormat(new FontDescription("Segoe UI", "bold"), 30, 0xff0000);
});
// Glyph images and the current stage outlive a test, so both are cleared before the next one
// starts.
afterEach(() => {
  FontManager.forgetImages();
  currentStage.current = null;
});

const SIZE = 20;
/** Of every digit, at that size. A blank is a little narrower than half of it. */
const DIGIT = 11;
let plain: ElementFormat;
let bold: ElementFormat;

const groupOf = (...elements: ContentElement[]): GroupElement =>
  new GroupElement(Elements.from(elements));

/**
 * Makes lines as a program would, each behind the one before, until the block answers null. That
 * happens at the end of the text, but also when nothing fits the width, as for "12" on half a
 * digit.
 */
function linesOf(block: TextBlock, width: number, fitSomething = false): TextLine[] {
  const lines: TextLine[] = [];
  let line = block.createTextLine(null, width, 0, fitSomething);
  for (; line !== null; line = block.createTextLine(line, width, 0, fitSomething)) lines.push(line);
  return lines;
}

/**
 * Works only for lines that still belong to a block, as a released line has no textBlock to read
 * from.
 */
const textOf = ({ textBlock, textBlockBeginIndex: begin, rawTextLength: length }: TextLine) =>
  textBlock!.content!.rawText!.slice(begin, begin + length);

// Widths are in digits of 11 pixels. At 2.2 digits, or 24.2 pixels, "12" takes 22 and its blank
// may hang over the edge. At 1.5 digits no two digits fit, so words are cut between digits. A
// slash allows a break behind it, "\r\n" counts as one break, and combining accents stay with
// their digit.
test.for<[text: string, digits: number, ...lines: string[]]>([
  ["12 34", 3.5, "12 ", "34"],
  ["12 34", 2.2, "12 ", "34"],
  ["12 34", 1.5, "1", "2 ", "3", "4"],
  ["1 23", 1.2, "1 ", "2", "3"],
  ["12 3", 3, "12 ", "3"],
  ["12", 0.5],
  ["12\n34", 9, "12\n", "34"],
  ["12\r\n34\r5", 9, "12\r\n", "34\r", "5"],
  ["123/45", 5, "123/", "45"],
  ["1\u0301\u030223", 2, "1\u0301\u03022", "3"],
  ["", 9],
])("%j on lines of %s digits", ([text, digits, ...wanted]) => {
  const block = new TextBlock(new TextElement(text, plain));
  expect(linesOf(block, digits * DIGIT).map(textOf)).toEqual(wanted);
  // No lines can mean two things: an empty text is complete, while a text whose first digit
  // doesn't fit reports insufficientWidth.
  expect(block.textLineCreationResult).toBe(
    wanted.length || !text ? "complete" : "insufficientWidth",
  );
});

test("lines break where the browser breaks them", () => {
  const text =
    "The three wumbas climb over a wall and push the big box into the river, where a crocodile waits " +
    "for its breakfast. Nobody knows how long he has been lying there.";
  // Lines have whole pixels for every letter: at this size these are the font's own units.
  const size = 2048;
  const format = new ElementFormat(new FontDescription("Segoe UI"), size);
  const page = document.createElement("div");
  page.style.cssText = `position:absolute;font:${size}px OpenSans-Regular;white-space:pre-wrap`;
  page.textContent = text;
  document.body.append(page);
  const range = document.createRange();
  for (const width of [9, 13, 17.7, 21, 30].map((ems) => ems * size)) {
    page.style.width = `${width}px`;
    const wanted: string[] = [];
    // NaN differs from every number, so the first letter opens the first line without a special
    // case.
    let top = Number.NaN;
    for (let i = 0; i < text.length; i++) {
      range.setStart(page.firstChild!, i);
      range.setEnd(page.firstChild!, i + 1);
      const box = range.getBoundingClientRect();
      // A letter at a new height opens a line. Blanks are added to the current line whatever their
      // height, because both sides keep them at the end of the line they follow. The text must not
      // begin with a blank, as there would be no line to add it to.
      if (box.top !== top && text[i] !== " ") wanted.push("");
      if (text[i] !== " ") top = box.top;
      wanted[wanted.length - 1] += text[i];
    }
    const lines = linesOf(new TextBlock(new TextElement(text, format)), width);
    expect(lines.map(textOf)).toEqual(wanted);
  }
  page.remove();
});

// The two classes take the two paths to a mirror. A Shape takes no input, so the line is hit and
// its region passes the click on; a Sprite is hit itself, and the click bubbles to its holder.
// Either way the mirror must hear it exactly once.
test.each([Shape, Sprite])("a click on a picture reaches its mirror: %s", (Picture) => {
  const picture = new Picture();
  picture.graphics.beginFill(0x0000ff);
  picture.graphics.drawRect(0, 0, 30, 40);
  const mirror = new EventDispatcher();
  const heard: unknown[] = [];
  mirror.addEventListener("click", (event: MouseEvent) => heard.push(event.type));
  const content = groupOf(
    new TextElement("12", plain),
    new GraphicElement(picture, 30, 40, plain, mirror),
  );
  const [line] = linesOf(new TextBlock(content), 200);
  const stage = bareStage();
  // The letters' line is at 50, so the picture, 40 high, covers y 10 to 50, and x 22 to 52 behind
  // the two digits.
  line.y = 50;
  stage.addChild(line);
  drawFrame(stage, openContext(2, 200, 60));
  const click = (x: number, y: number): void => {
    const event = new MouseEvent("click", true);
    const target = hitTest(stage, x, y);
    placeEvent(event, target, x, y);
    target.__dispatchMouse(event);
  };
  // Lands on the digits, which have no mirror: the line's box is hit, but no region covers the
  // point.
  click(DIGIT, 45);
  expect(heard).toEqual([]);
  // x is 2 * 11 + 15 = 37, the middle of the picture.
  click(2 * DIGIT + 15, 30);
  expect(heard).toEqual(["click"]);
});

test("a page of mixed fonts, pictures and links, in justified lines", async () => {
  const heard: string[] = [];
  const mirror = new EventDispatcher();
  mirror.addEventListener("click", () => heard.push("click"));
  mirror.addEventListener("addedToStage", () => heard.push("added"));
  const picture = new Shape();
  picture.graphics.beginFill(0x0000ff);
  picture.graphics.drawRect(0, 0, 30, 40);
  const link = new TextElement("climb over ", bold, mirror);
  const content = groupOf(
    new TextElement("Three wumbas ", plain),
    link,
    new GraphicElement(picture, 30, 40, plain),
    new TextElement(" a wall and push the big box", plain),
  );
  const justifier = new SpaceJustifier("en", "allButLast");
  const block = new TextBlock(content, null, justifier);
  const lines = linesOf(block, 240);
  expect(lines.map(textOf).join("")).toBe(content.rawText);
  // The last line is left out because "allButLast" doesn't stretch it; the next check makes sure
  // that it stays short.
  for (const line of lines.slice(0, -1)) expect(line.textWidth).toBeCloseTo(240, 3);
  expect(lines.at(-1)!.textWidth).toBeLessThan(200);

  const ctx = openContext(2, 400, 300);
  const stage = bareStage();
  const pen = document.createElement("canvas").getContext("2d", { willReadFrequently: true })!;
  Object.assign(pen.canvas, { width: 400, height: 300 });
  Object.assign(pen, { fillStyle: "white", textRendering: "geometricPrecision" });
  pen.fillRect(0, 0, 400, 300);
  let y = 0;
  for (const line of lines) {
    // The line's y is where its letters stand, so the height is added before the line is placed
    // and not after.
    y += line.totalHeight;
    line.x = 20;
    line.y = y;
    stage.addChild(line);
    for (let atom = 0; atom < line.atomCount; atom++) {
      const index = line.getAtomTextBlockBeginIndex(atom);
      // The canvas takes its x positions from the line itself. The comparison therefore tests
      // fonts, colors and drawing, while the widths are checked above.
      const { x } = line.getAtomBounds(atom);
      const element = content.getElementAtCharIndex(index);
      const isBold = element === link;
      pen.fillStyle = isBold ? "#ff0000" : "black";
      pen.font = isBold ? "30px OpenSans-Bold" : `${SIZE}px OpenSans-Regular`;
      if (element instanceof TextElement) pen.fillText(content.rawText[index], 20 + x, y);
      else {
        pen.fillStyle = "#0000ff";
        pen.fillRect(20 + x, y - 40, 30, 40);
      }
    }
  }
  drawFrame(stage, ctx);
  await comparePictures("text-page", readPicture(ctx, 400, 300), pen.getImageData(0, 0, 400, 300));

  const [region] = lines.flatMap(
    (line) => [...line.mirrorRegions] as { textLine: TextLine; bounds: { x: number } }[],
  );
  const event = new MouseEvent("click");
  // Five pixels into the link and just above the letters' line, the mirror hears the click. Twenty
  // pixels to the left of the region it must not, hence a single click in the end.
  event.localX = region.bounds.x + 5;
  event.localY = -5;
  region.textLine.__dispatchMouse(event);
  event.localX = region.bounds.x - 20;
  region.textLine.__dispatchMouse(event);
  expect(heard.filter((each) => each === "click")).toHaveLength(1);
  // Sent by the region when its line was added to the stage.
  expect(heard).toContain("added");
});

test("a turned line", async () => {
  const block = new TextBlock(new TextElement("Wumba", bold), null, null, "rotate90");
  const line = block.createTextLine()!;
  const ctx = openContext(2, 100, 200);
  const stage = bareStage();
  line.x = 40;
  line.y = 20;
  stage.addChild(line);
  const pen = document.createElement("canvas").getContext("2d", { willReadFrequently: true })!;
  Object.assign(pen.canvas, { width: 100, height: 200 });
  Object.assign(pen, { fillStyle: "white", textRendering: "geometricPrecision" });
  pen.fillRect(0, 0, 100, 200);
  Object.assign(pen, { fillStyle: "#ff0000", font: "30px OpenSans-Bold" });
  // Sends (x, y) to (40 - y, 20 + x): the text runs downwards from (40, 20), and the tops of the
  // letters point to the right.
  pen.setTransform(0, 1, -1, 0, 40, 20);
  for (let i = 0; i < 5; i++) pen.fillText("Wumba"[i], line._clusters[i]._x, 0);
  drawFrame(stage, ctx);
  await comparePictures(
    "text-turned-line",
    readPicture(ctx, 100, 200),
    pen.getImageData(0, 0, 100, 200),
  );
  expect(line.height).toBeGreaterThan(line.width);
  // Turned back, the point (45, 25) lies 5 along the line and 5 above its baseline, which is
  // inside the "W".
  expect(line.getAtomIndexAtPoint(45, 25)).toBe(0);
});

test("lines are known to be out of date, released and used again", () => {
  const element = new TextElement("one two three", plain);
  const block = new TextBlock(element);
  const [first, second, third] = linesOf(block, 50);
  // Taking out the middle line joins its neighbours, but the third is out of date from then on, as
  // the text before it no longer has a line.
  block.releaseLines(second, second);
  expect([first.nextLine, third.previousLine, third.validity, block.firstInvalidLine]).toEqual([
    third,
    first,
    "invalid",
    third,
  ]);
  // A released line is no longer the block's to release, and an invalid line can't be the one to
  // continue from.
  expect(() => block.releaseLines(second, second)).toThrow("invalid");
  expect(() => block.createTextLine(third, 50)).toThrow("invalid");
  element.replaceText(0, 3, "four");
  expect(first.validity).toBe("invalid");
  // With null as the previous line the text starts over, so the released object comes back with
  // the first word of the changed text.
  expect(block.recreateTextLine(second, null, 60)).toBe(second);
  expect(textOf(second)).toBe("four ");
  expect(() => new TextBlock(new TextElement("x")).createTextLine()).toThrow("null ElementFormat");
});

test("a line that is used again behind others leaves its former place", () => {
  const block = new TextBlock(new TextElement("one two three", plain));
  const first = block.createTextLine(null, 50)!;
  const second = block.createTextLine(first, 50);
  // The first line is made again behind the second. It has to leave the head of the chain, or the
  // two would point at each other in a circle.
  expect(block.recreateTextLine(first, second, 60)).toBe(first);
  const { firstLine, lastLine } = block;
  expect([firstLine, second?.nextLine, lastLine, first.nextLine]).toEqual([
    second,
    first,
    first,
    null,
  ]);
});

test("groups keep every element in one place", () => {
  const [a, b, c, d] = [..."abcd"].map((text) => new TextElement(text, plain));
  const group = groupOf(a, b, c, d);
  const block = new TextBlock(group);
  // The end index is exclusive: b and c move into the new group, which leaves a, the group and d.
  const inner = group.groupElements(1, 3);
  expect([group.elementCount, inner.text, inner.groupElement, b.groupElement]).toEqual([
    3,
    "bc",
    group,
    inner,
  ]);
  // All three are refused: an element that already has a group can't join another, a group can't
  // be merged as text, and a text element can't be ungrouped.
  expect(() => groupOf(a)).toThrow("invalid");
  expect(() => group.mergeTextElements(0, 2)).toThrow("invalid");
  expect(() => group.ungroupElements(0)).toThrow("invalid");
  group.ungroupElements(1);
  // Merging keeps the first element, which is why a holds "abc" here and just "a" after the split,
  // whose answer is the new element with the rest.
  expect([group.mergeTextElements(0, 3).text, group.elementCount]).toEqual(["abc", 2]);
  expect([group.splitTextElement(0, 1).text, a.text, group.text]).toEqual(["bc", "a", "abcd"]);
  expect([...group.replaceElements(0, 1, null)!]).toEqual([a]);
  // With a taken out, "bc" and "d" remain: d begins at 2, and index 3 is already past the end.
  expect([a.textBlock, d.textBlock, d.textBlockBeginIndex]).toEqual([null, block, 2]);
  expect(() => group.getElementAtCharIndex(3)).toThrow("out of bounds");
});

test("words and atoms are found for a caret", () => {
  const block = new TextBlock(new TextElement("ab  e\u0301f", plain));
  // The finders are handed over without their block, so they must work when called on their own.
  // The indices are the start, the inside of a word, a blank, the accented letter and the end.
  const at = (find: (index: number) => number): number[] => [0, 1, 2, 4, 7].map((i) => find(i));
  // From 4 the next atom begins at 6, as the accent at 5 belongs to its letter. At the end of the
  // text the index stays where it is.
  expect(at(block.findNextAtomBoundary)).toEqual([1, 2, 3, 6, 7]);
  expect(at(block.findPreviousAtomBoundary)).toEqual([0, 0, 1, 3, 6]);
  // A run of blanks counts as one step, like a word: from 2 the next boundary is 4, behind both
  // blanks.
  expect(at(block.findNextWordBoundary)).toEqual([2, 2, 4, 7, 7]);
  expect(at(block.findPreviousWordBoundary)).toEqual([0, 0, 0, 2, 4]);
  expect(`${TextJustifier.getJustifierForLocale("ja-JP")}`).toBe("[object TextJustifier]");
});
