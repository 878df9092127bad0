/*
 * Draws text fields through WebGL and compares the pixels, in most tests, with the same text
 * written on a 2D canvas. A test adds a field, places it, draws a frame, repeats the text with the
 * pen and compares the two pictures. The context, stage and pen are shared variables that are made
 * anew before each test. Since write reads the field's matrix and text, it has to come after the
 * field was placed.
 */
import { afterEach, beforeAll, beforeEach, expect, test, vi } from "vitest";
import { currentStage } from "../display/currentStage";
import { Rectangle } from "../display/geometry/Rectangle";
import { Sprite } from "../display/Sprite";
import type { Stage } from "../display/Stage";
import { bareStage, drawFrame } from "../display/testing";
import { openContext, readPicture } from "../render/testing";
import type { WebGLContext2D } from "../render/WebGLContext2D";
import { canvasPen } from "../testing/canvasPen";
import { comparePictures } from "../testing/comparePictures";
import { TextField } from "./field/TextField";
import { FontManager } from "./font/FontManager";
import { atlases, renderQueue } from "./font/glyphImages";
import { TextFormat } from "./TextFormat";
import { loadDeviceFonts, loadTestFont } from "./testing";

const WIDTH = 420;
const HEIGHT = 200;
/** Baseline of the first line, for a size of 1. */
const ASCENT = 2189 / 2048;

let ctx: WebGLContext2D;
let stage: Stage;
let pen: CanvasRenderingContext2D;

beforeAll(loadDeviceFonts);
beforeEach(() => {
  ctx = openContext(2, WIDTH, HEIGHT);
  stage = bareStage();
  pen = canvasPen(WIDTH, HEIGHT, "white");
  // Without it the canvas fits letters to the rows of pixels, as desktops do and phones do not.
  pen.textRendering = "geometricPrecision";
});
afterEach(() => {
  // Images of letters are kept outside the stage, so without this a test would start with those of
  // the one before, and the count of atlases below would depend on the order of the tests.
  FontManager.forgetImages();
  currentStage.current = null;
});

function addField(text: string, size: number, color: number): TextField {
  const field = new TextField();
  field.autoSize = "left";
  // Set before the text, which then takes this format on. The font is left null, so the default
  // device font is used.
  field.defaultTextFormat = new TextFormat(null, size, color);
  field.text = text;
  stage.addChild(field);
  return field;
}

function place(field: TextField, x: number, y: number, scale: number, turn: number): void {
  field.x = x;
  field.y = y;
  field.scaleX = scale;
  field.scaleY = scale;
  field.rotation = turn;
}

function write(field: TextField, size: number, style: string, face = "Regular"): void {
  // This is the field's own matrix without those of its parents, so the pen matches only fields
  // that sit directly on the stage.
  const { a, b, c, d, tx, ty } = field.transform.matrix!;
  pen.setTransform(a, b, c, d, tx, ty);
  pen.font = `${size}px OpenSans-${face}`;
  pen.fillStyle = style;
  // Text starts 2 pixels inside the field's edges. At size 16 the baseline lies at 2 + 16 * 2189 /
  // 2048, about 19.1.
  pen.fillText(field.text, 2, 2 + size * ASCENT);
  // The tests may go on drawing with the pen in plain picture coordinates.
  pen.resetTransform();
}

async function expectPicture(name: string): Promise<void> {
  const wanted = pen.getImageData(0, 0, WIDTH, HEIGHT);
  await comparePictures(name, readPicture(ctx, WIDTH, HEIGHT), wanted);
}

test.for([
  [1, 0, 0x203060],
  [1.7, 0, 0x203060],
  [3, 0, 0x000000],
  [1, 30, 0xc02040],
  [1.7, -20, 0x203060],
  [3, 90, 0x203060],
  [14, 0, 0x203060],
] as const)(
  "text looks like the canvas's at scale %f, turned by %f degrees",
  async ([scale, turn, color]) => {
    const field = addField("Wave AVATAR fjord, où 1,234", 16, color);
    // A negative turn makes the text climb to the right, so it starts low in the picture, at 150.
    // The fraction in x puts the letters between whole pixels.
    place(field, 40.3, turn < 0 ? 150 : -scale, scale, turn);
    drawFrame(stage, ctx);
    // Without the padding black would become "#0", which is no CSS colour.
    write(field, 16, `#${color.toString(16).padStart(6, "0")}`);
    await expectPicture(`text-${scale}-${turn}`);
  },
);

test("letters that lean out of their room are drawn whole", async () => {
  const field = addField("jolf", 60, 0x203060);
  // The nulls leave the size and colour of the text as they are.
  field.setTextFormat(new TextFormat(null, null, null, true, true));
  place(field, 100, 10, 1.5, 0);
  drawFrame(stage, ctx);
  write(field, 60, "#203060", "BoldItalic");
  await expectPicture("text-leaning");
});

test("what text that moves by fractions lacks is ordered before it is drawn", () => {
  const field = addField("Level 1", 20, 0x203060);
  const order = vi.spyOn(renderQueue, "pushTask");
  // Called between the preparation and the drawing.
  const enter = ctx.enter.bind(ctx);
  ctx.enter = (blends) => {
    // Drops what the preparation has ordered, so the check after the frame sees only orders made
    // while drawing.
    order.mockClear();
    enter(blends);
  };
  // The position moves on by 0.3 and the last digit changes in each frame, so a picture from the
  // frame before does not simply fit again.
  for (let i = 0; i < 8; i++) {
    field.x += 0.3;
    field.text = `Level ${i}`;
    drawFrame(stage, ctx);
    expect(order, `frame ${i}`).not.toHaveBeenCalled();
  }
});

test("text in motion is drawn from few pictures, and sharp again at rest", async () => {
  const field = addField("Level 12", 20, 0x203060);
  for (let i = 0; i < 60; i++) {
    // Position, scale and angle all change each time. The last round leaves the field at scale
    // 2.475, turned by 118 degrees, and that is what the pen then writes.
    place(field, 180 + i / 3, 20, 1 + i / 40, 2 * i);
    drawFrame(stage, ctx);
  }
  write(field, 20, "#203060");
  await expectPicture("text-in-motion");
  // Sixty scales and angles have to share one atlas.
  expect(atlases.length).toBe(1);

  for (let i = 0; i < 4; i++) drawFrame(stage, ctx);
  // The colour is the one the text already has, and the pen's picture is left alone, so both
  // comparisons want the same result.
  field.textColor = 0x203060;
  drawFrame(stage, ctx);
  await expectPicture("text-after-motion");
});

test("text looks the same in a scrolled and in a cached container", async () => {
  const field = addField("Wumbas climb walls", 18, 0x203060);
  const box = new Sprite();
  box.addChild(field);
  stage.addChild(box);
  place(field, 12, 8, 1.5, 10);
  drawFrame(stage, ctx);
  // The reference here is the field's own first picture and not the canvas.
  const plain = readPicture(ctx, WIDTH, HEIGHT);
  box.cacheAsBitmap = true;
  drawFrame(stage, ctx);
  await comparePictures("text-in-cache", readPicture(ctx, WIDTH, HEIGHT), plain);
  box.cacheAsBitmap = false;
  // The scroll rectangle moves the content by -5 and -4, and the position of the box moves it
  // back, so the text must land on the same pixels.
  box.scrollRect = new Rectangle(5, 4, 400, 190);
  box.x = 5;
  box.y = 4;
  drawFrame(stage, ctx);
  await comparePictures("text-scrolled", readPicture(ctx, WIDTH, HEIGHT), plain);
});

test("a text masks with its letters", async () => {
  await loadTestFont("OpenSans-Regular.ttf", "embedded|regular::__none|1|Letters");
  const field = addField("Wumbas", 60, 0x203060);
  field.setTextFormat(new TextFormat("Letters"));
  const ground = new Sprite();
  ground.graphics.beginFill(0xc02040);
  ground.graphics.drawRect(0, 0, WIDTH, HEIGHT);
  stage.addChild(ground);
  place(field, 20, 10, 1.5, 5);
  field.embedFonts = true;
  ground.mask = field;
  drawFrame(stage, ctx);
  // The ground shows only through the letters, so the expected text has the colour of the ground,
  // not that of the field.
  write(field, 60, "#c02040");
  await expectPicture("text-as-mask");

  field.embedFonts = false;
  ground.mask = null;
  ground.mask = field;
  drawFrame(stage, ctx);
  // With a device font the mask lets nothing through: each byte is 255, which is plain white.
  expect(readPicture(ctx, WIDTH, HEIGHT).data.every((value) => value === 255)).toBe(true);
});

test("a field shows its ground, frame, selection, underlines and what fits of its lines", async () => {
  const field = addField("abc def\nghi\njkl", 20, 0x203060);
  field.autoSize = "none";
  field.width = 60;
  field.height = 62;
  place(field, 20, 10, 2, 0);
  field.background = true;
  field.backgroundColor = 0xffe0a0;
  field.border = true;
  field.borderColor = 0xc02040;
  field.setSelection(0, 3);
  // The first line with its line break takes the indices 0 to 7, so 8 to 11 is "ghi".
  field.setTextFormat(new TextFormat(null, null, null, null, null, true), 8, 11);
  drawFrame(stage, ctx);

  pen.fillStyle = "#c02040";
  // The field of 60 by 62 is doubled to 120 by 124, but its frame stays one pixel wide, so the
  // ground starts at 21, 11.
  pen.fillRect(20, 10, 120, 124);
  pen.fillStyle = "#ffe0a0";
  pen.fillRect(21, 11, 118, 122);
  pen.font = "40px OpenSans-Regular";
  const baseline = 14 + 40 * ASCENT;
  // About 54.5 pixels a line. Two lines end near 123, and a third would pass the field's end at
  // 134, so "jkl" is not expected.
  const line = (40 * (2189 + 600)) / 2048;
  const selected = pen.measureText("abc").width;
  pen.fillStyle = "black";
  pen.fillRect(24, 14, selected, line);
  pen.fillStyle = "white";
  pen.fillText("abc", 24, baseline);
  pen.fillStyle = "#203060";
  pen.save();
  pen.beginPath();
  // The text is cut 2 units before the right edge: 20 + 2 * (60 - 2) = 136.
  pen.rect(0, 0, 136, HEIGHT);
  pen.clip();
  pen.fillText(" def", 24 + selected, baseline);
  pen.restore();
  pen.fillText("ghi", 24, baseline + line);
  // The font's underline begins 154 units below the baseline and is 102 thick; its middle is shown.
  pen.fillRect(24, baseline + line + (40 * 205) / 2048, pen.measureText("ghi").width, 1);
  await expectPicture("text-field");
});

test("what is selected and underlined of a long text ends at the edges of its field", () => {
  const field = addField("a text that has no room in its field", 20, 0);
  field.autoSize = "none";
  field.width = 100;
  place(field, 50, 10, 1, 0);
  field.scrollH = 30;
  field.setSelection(0, 30);
  field.setTextFormat(new TextFormat(null, null, null, null, null, true));
  drawFrame(stage, ctx);
  const { data } = readPicture(ctx, WIDTH, HEIGHT);
  // Looks at the red values of row 30, which runs through the selected line, and collects the
  // columns that are not white.
  const columns = Array.from({ length: WIDTH }, (_, x) => x).filter(
    (x) => data[4 * (WIDTH * 30 + x)] < 255,
  );
  // Scrolled text reaches the left edge at 50. On the right it ends 2 pixels before 150, so column
  // 147 is the last one.
  expect([columns[0], columns.at(-1)]).toEqual([50, 147]);
});
