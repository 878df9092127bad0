/*
 * Plays small libraries made in memory and compares what is drawn with the colours expected at a
 * few pixels. nextColors does one movie frame by hand, from moving the timelines on to reading the
 * picture back, and each call continues where the last one stopped. Other tests call drawFrame
 * directly, to look at its result or at the number of quads it took. Each test opens its own
 * context and stage.
 */
import { afterEach, expect, test } from "vitest";
import { currentStage } from "../../display/currentStage";
import type { Stage } from "../../display/Stage";
import { enterTimelines, exitTimelines, tidyTimelines } from "../../display/stage/registries";
import { bareStage, drawFrame } from "../../display/testing";
import { frameClock } from "../../render/frameClock";
import { openContext, readPicture } from "../../render/testing";
import type { WebGLContext2D } from "../../render/WebGLContext2D";
import { SWFMorphFillStyle } from "../data/SWFMorphFillStyle";
import { SWFRectangle } from "../data/SWFRectangle";
import type { SWF } from "../SWF";
import { TestShape } from "../shapes/testing";
import { createShape } from "../tags/create/createShape";
import { solidFill } from "../tags/create/styles";
import { TagDefineMorphShape } from "../tags/shapes/TagDefineMorphShape";
import { MovieClipSymbol } from "./MovieClipSymbol";
import { library, place, remove, sprite } from "./testing";

const WIDTH = 200;
const HEIGHT = 20;
const RED = 0xffcc0000;
const BLUE = 0xff0000cc;
/**
 * What a pixel reads as where nothing is drawn.
 */
const WHITE = 0xffffffff;

afterEach(() => {
  // This is shared by all tests, so it is cleared lest the next one begin with an old stage.
  currentStage.current = null;
});

const square = (characterId: number, color: number) =>
  createShape(characterId, [
    {
      fill: solidFill(color),
      path: [["move", 0, 0], ["line", 10, 0], ["line", 10, 10], ["line", 0, 10], ["close"]],
    },
  ]);

/** The colours at some places after the next movie frame. */
function nextColors(stage: Stage, ctx: WebGLContext2D, places: readonly number[]): number[] {
  tidyTimelines();
  // The timelines move on before anything is drawn, so the first call on a new clip shows its
  // frame 2, and frame 1 is seen only after the clip has looped.
  enterTimelines();
  frameClock.frame++;
  ctx.frameNumber(frameClock.frame);
  exitTimelines(1);
  drawFrame(stage, ctx);
  const { data } = readPicture(ctx, WIDTH, HEIGHT);
  return places.map((x) => {
    // Row 5 runs through the middle of squares 10 pixels high. For x 7 the offset is 4 * (5 * 200
    // + 7) = 4028.
    const at = 4 * (5 * WIDTH + x);
    return ((data[at + 3] << 24) | (data[at] << 16) | (data[at + 1] << 8) | data[at + 2]) >>> 0;
  });
}

test("clips go on in the middle of much that stands still, and masks come and go", () => {
  const ctx = openContext(2, WIDTH, HEIGHT);
  const stage = bareStage();
  // Twelve squares 12 pixels apart, so x 40 falls into the fourth one, which covers 36 to 46.
  const still = Array.from({ length: 12 }, (_, i) => place(i + 1, { characterId: 1, x: 12 * i }));
  const swf = library([
    square(1, RED),
    square(2, BLUE),
    sprite(3, [place(1, { characterId: 1 })], [remove(1), place(1, { characterId: 2 })]),
    sprite(4, [...still, place(20, { characterId: 3, x: 150 })]),
    sprite(
      5,
      [place(1, { characterId: 4 })],
      [place(5, { characterId: 1, x: 5, clipDepth: 6 }), place(6, { characterId: 2, x: 0 })],
      [remove(5)],
      [remove(6)],
    ),
  ]);
  const clip = new MovieClipSymbol(swf.getDefinitionTag(5));
  stage.addChild(clip);
  const places = [2, 7, 40, 155, 180];
  const seen = Array.from({ length: 5 }, () => nextColors(stage, ctx, places));
  // The rows are frames 2, 3, 4, 1 and 2 of clip 5. In frame 2 the mask covers 5 to 15, so the
  // blue square shows at 7 but not at 2. Frame 3 drops the mask and blue fills both places; frame
  // 4 drops the blue square too. At 155 the inner clip keeps changing between blue and red on its
  // own, also when the outer clip loops.
  expect(seen).toEqual([
    [RED, BLUE, RED, BLUE, WHITE],
    [BLUE, BLUE, RED, RED, WHITE],
    [RED, RED, RED, BLUE, WHITE],
    [RED, RED, RED, RED, WHITE],
    [RED, BLUE, RED, BLUE, WHITE],
  ]);
});

/** Clip 2 has so many parts that it is drawn from one texture, clip 3 holds it at double size. */
function manyParts(): SWF {
  const parts = Array.from({ length: 12 }, (_, i) => place(i + 1, { characterId: 1, x: 12 * i }));
  const large = place(1, { characterId: 2, x: 0 });
  large.matrix!.a = 2;
  return library([square(1, RED), sprite(2, parts), sprite(3, [large], [remove(1)])]);
}

test("of two equal clips of many parts, a part of either can leave the view", () => {
  const ctx = openContext(2, WIDTH, HEIGHT);
  const stage = bareStage();
  const swf = manyParts();
  const clips = [0, 10].map((y) =>
    stage.addChild(Object.assign(new MovieClipSymbol(swf.getDefinitionTag(2)), { y })),
  );
  nextColors(stage, ctx, []);
  for (const clip of clips) {
    // Far outside the picture, which is 200 wide. The second round does the same to the other
    // clip, after the first has already changed.
    clip.getChildAt(3).x = 5000;
    expect(drawFrame(stage, ctx)).toBe(true);
  }
});

test("a clip of many parts is one texture also when its timeline takes it up again", () => {
  const ctx = openContext(2, WIDTH, HEIGHT);
  const stage = bareStage();
  const clip = stage.addChild(new MovieClipSymbol(manyParts().getDefinitionTag(3)));
  const quads = [1, 2, 1].map((frame) => {
    clip.gotoAndStop(frame);
    drawFrame(stage, ctx);
    ctx.__render2D.startFrame();
    // The frame is drawn a second time and only this drawing is counted, so work done once to
    // prepare the texture stays out of the number.
    drawFrame(stage, ctx);
    return ctx.__render2D.__drawImageCount + ctx.__render2D.__drawSingleCount;
  });
  // One quad for twelve squares, none in frame 2, where the clip is removed, and one again after
  // the jump back.
  expect(quads).toEqual([1, 0, 1]);
});

test("an object is hidden only while it is a mask", () => {
  const ctx = openContext(2, WIDTH, HEIGHT);
  const stage = bareStage();
  const swf = library([
    square(1, RED),
    sprite(
      2,
      [place(1, { characterId: 1 })],
      [remove(1), place(1, { characterId: 1, clipDepth: 2 })],
    ),
  ]);
  const clip = stage.addChild(new MovieClipSymbol(swf.getDefinitionTag(2)));
  clip.cacheAsBitmap = true;
  const seen = Array.from({ length: 4 }, () => nextColors(stage, ctx, [5])[0]);
  // Frame 2 comes first: there the square is a mask and leaves white. In frame 1 it is an ordinary
  // object again and has to show, although the clip is cached as a bitmap.
  expect(seen).toEqual([WHITE, RED, WHITE, RED]);
});

/** A red square of 10 pixels that becomes a blue one of 30. */
function growingSquare(characterId: number): TagDefineMorphShape {
  const morph = new TagDefineMorphShape();
  const fill = Object.assign(new SWFMorphFillStyle(), { startColor: RED, endColor: BLUE });
  morph._morphFillStyles = [fill];
  const outline = (side: number) =>
    new TestShape().move(0, 0, 0, 1).line(side, 0).line(0, side).line(-side, 0).line(0, -side);
  morph.characterId = characterId;
  // Shapes are measured in twentieths of a pixel, so 200 is 10 pixels and 600 is 30.
  morph.startBounds = SWFRectangle.create(0, 0, 200, 200);
  morph.endBounds = SWFRectangle.create(0, 0, 600, 600);
  morph.startEdges = outline(200);
  morph.endEdges = outline(600);
  return morph;
}

test("a morph shape is drawn at the ratio of its placement", () => {
  const ctx = openContext(2, WIDTH, HEIGHT);
  const stage = bareStage();
  const ratios = [0, 32768, 65535].map((ratio) => place(1, { characterId: 1, ratio }));
  const frames = ratios.map((tag, i) => (i === 0 ? [tag] : [remove(1), tag]));
  const clip = new MovieClipSymbol(
    library([growingSquare(1), sprite(2, ...frames)]).getDefinitionTag(2),
  );
  stage.addChild(clip);
  const seen = Array.from({ length: 3 }, () => nextColors(stage, ctx, [5, 15, 25]));
  // The first row is frame 2, with ratio 32768, which is half way: red 0xcc falls to 0x66, blue
  // rises to 0x66, and the side is 20, so 15 is covered and 25 is not. The last row is frame 1,
  // with ratio 0 and a side of 10.
  expect(seen).toEqual([
    [0xff660066, 0xff660066, WHITE],
    // The highest ratio stays just below the end.
    [BLUE - 1, BLUE - 1, BLUE - 1],
    [RED, WHITE, WHITE],
  ]);
});
