/*
 * Checks masks by pixels: each test builds a small scene on a bare stage, paints the expected
 * result with a 2D canvas pen, and has both pictures compared. The WebGL context and the pen are
 * shared by all tests, while the stage is made anew and the pen wiped white before each one.
 * Within a test the pen keeps what it has painted, so a second expectation first covers the old
 * one in white. Several tests also draw repeated frames to see that a scene at rest stops being
 * drawn anew.
 */
import { afterEach, beforeAll, beforeEach, expect, test } from "vitest";
import "../../filters/fillSlots";
import { GlowFilter } from "../../filters/GlowFilter";
import { BitmapData } from "../../render/bitmap/BitmapData";
import { openContext, readPicture } from "../../render/testing";
import type { WebGLContext2D } from "../../render/WebGLContext2D";
import { canvasPen } from "../../testing/canvasPen";
import { comparePictures } from "../../testing/comparePictures";
import { currentStage } from "../currentStage";
import type { DisplayObject } from "../DisplayObject";
import { Matrix } from "../geometry/Matrix";
import { Rectangle } from "../geometry/Rectangle";
import { Sprite } from "../Sprite";
import type { Stage } from "../Stage";
import { bareStage, drawFrame } from "../testing";

const SIDE = 160;

let ctx: WebGLContext2D;
let stage: Stage;
let pen: CanvasRenderingContext2D;

beforeAll(() => {
  ctx = openContext(2, SIDE, SIDE);
  pen = canvasPen(SIDE, SIDE);
});
// The reset also drops a transform that an earlier test has set on the pen, so the white covers
// the full square.
beforeEach(() => {
  stage = bareStage();
  pen.reset();
  pen.fillStyle = "white";
  pen.fillRect(0, 0, SIDE, SIDE);
});
afterEach(() => {
  currentStage.current = null;
});

/**
 * The fill starts at the sprite's own origin, and x and y place the sprite. Left out, the height
 * equals the width.
 */
function box(color: number, x: number, y: number, width: number, height = width): Sprite {
  const sprite = new Sprite();
  sprite.graphics.beginFill(color);
  sprite.graphics.drawRect(0, 0, width, height);
  return Object.assign(sprite, { x, y });
}

function penBox(color: string, x: number, y: number, width: number, height = width): void {
  pen.fillStyle = color;
  pen.fillRect(x, y, width, height);
}

/**
 * Draws one frame itself, so a change to the scene needs no drawing before this call.
 */
async function expectPicture(name: string): Promise<void> {
  drawFrame(stage, ctx);
  await comparePictures(name, readPicture(ctx, SIDE, SIDE), pen.getImageData(0, 0, SIDE, SIDE));
}

// The mask is looked up by a function because the parents exist only once the tree is built.
test.each([
  ["its parent", (masked: DisplayObject) => masked.parent!],
  ["an ancestor", (masked: DisplayObject) => masked.parent!.parent!],
])("an object masked by %s goes, and all else stays", async (name, find) => {
  const masked = box(0xff0000, 10, 10, 60);
  const parent = box(0x00ff00, 0, 0, 40);
  parent.addChild(masked);
  const grandparent = new Sprite();
  grandparent.addChild(parent);
  stage.addChild(grandparent);
  stage.addChild(box(0x0000ff, 90, 90, 50));
  masked.mask = find(masked);
  // Only the blue box is expected. The green parent is missing too, as it is the mask or lies
  // inside it.
  penBox("#0000ff", 90, 90, 50);
  await expectPicture(`masked-by-${name}`);
});

test("the stage as a mask hides nothing", async () => {
  const masked = box(0xff0000, 10, 10, 60);
  stage.addChild(masked);
  masked.mask = stage;
  penBox("#ff0000", 10, 10, 60);
  await expectPicture("masked-by-the-stage");
});

/** A red box of which a window shows the part from (50, 40) to (90, 100). */
function windowed(addMask: boolean): { group: Sprite; masked: Sprite } {
  // The red box covers (30, 30) to (130, 130) on the stage, from 20 + 10 and 10 + 20, so the
  // window lies wholly within it. Without addMask the mask never gets a parent, and its place
  // counts as one on the stage.
  const group = Object.assign(new Sprite(), { x: 20, y: 10 });
  const masked = box(0xff0000, 10, 20, 100);
  group.addChild(masked);
  stage.addChild(group);
  const mask = box(0, 50, 40, 40, 60);
  if (addMask) stage.addChild(mask);
  masked.mask = mask;
  return { group, masked };
}

/**
 * Each wrap is chosen to cut nothing off the window: the glow has alpha 0, the mask reaches from 5
 * to 155, and the scroll rectangle ends at (170, 130) on the stage.
 */
const wraps: Record<string, (group: Sprite) => void> = {
  filter: (group) => {
    group.filters = [new GlowFilter(0, 0)];
  },
  cacheAsBitmap: (group) => {
    group.cacheAsBitmap = true;
  },
  mask: (group) => {
    group.mask = box(0, 5, 5, 150);
  },
  scrollRect: (group) => {
    group.scrollRect = new Rectangle(0, 0, 150, 120);
  },
};

test.each(
  Object.keys(wraps).flatMap((name) => [
    [name, true],
    [name, false],
  ]) as [string, boolean][],
)(
  "a window stays where it is when a group above gets a %s (mask on stage: %s)",
  async (name, addMask) => {
    const { group } = windowed(addMask);
    wraps[name](group);
    penBox("#ff0000", 50, 40, 40, 60);
    await expectPicture(`window-${name}`);
    // The group moves along under the window.
    group.x = -40;
    penBox("white", 0, 0, SIDE);
    // The red box now spans -30 to 70 across, so of the window from 50 to 90 only 20 pixels are
    // still filled.
    penBox("#ff0000", 50, 40, 20, 60);
    await expectPicture(`window-${name}-moved`);
    // The first frames may still draw something anew; only the last of the four has to report that
    // nothing was.
    const redrawn = [1, 2, 3, 4].map(() => drawFrame(stage, ctx));
    expect(redrawn.at(-1), "still drawn anew at rest").toBe(false);
  },
);

test("a mask without a parent is scaled with the stage", async () => {
  windowed(false);
  for (const scale of [1, 0.5]) {
    // The matrix is written directly, past the setters, so the world transform has to be marked
    // invalid by hand.
    stage.__internal.__createTransform()._matrix.__setTo(scale, 0, 0, scale, 0, 0);
    stage.__internal.__setWorldTransformInvalid();
    pen.setTransform(scale, 0, 0, scale, 0, 0);
    // The pen is scaled like the stage, so at 0.5 a side of 320 is needed to whiten all 160
    // pixels.
    penBox("white", 0, 0, SIDE / scale);
    penBox("#ff0000", 50, 40, 40, 60);
    await expectPicture(`window-at-${scale}`);
  }
});

test("in a bitmap a window keeps its place in what it masks", async () => {
  const { group, masked } = windowed(true);
  const bitmap = new BitmapData(SIDE, SIDE);
  const draw = async (name: string, object: DisplayObject, matrix: Matrix) => {
    bitmap.fillRect(bitmap.rect, 0xffffffff);
    bitmap.draw(object, matrix);
    const found = { width: SIDE, height: SIDE, data: bitmap.__getPixels() };
    await comparePictures(name, found, pen.getImageData(0, 0, SIDE, SIDE));
  };
  // The given matrix takes the place of the group's own position. The window begins at (30, 30)
  // within the group, and half of that is (15, 15), with a size of 20 by 30.
  penBox("#ff0000", 15, 15, 20, 30);
  await draw("bitmap-group", group, new Matrix(0.5, 0, 0, 0.5, 0, 0));
  penBox("white", 0, 0, SIDE);
  // Within the masked box the window begins at (20, 10), and the matrix moves it by 5 each way.
  penBox("#ff0000", 25, 15, 40, 60);
  await draw("bitmap-masked", masked, new Matrix(1, 0, 0, 1, 5, 5));
});

test.each([false, true])(
  "what a mask hides whole appears when it moves into it (of a timeline: %s)",
  async (isLayer) => {
    const masked = box(0xff0000, 20, 120, 30);
    const mask = box(0, 0, 0, 80);
    stage.addChild(mask);
    stage.addChild(masked);
    // A timeline sets up its masks by other means than the mask property, so both ways are tried.
    if (isLayer) {
      mask.__internal.__maskingLayer = 1;
      mask.__internal.__setDisableDraw();
      masked.__internal.__setTimelineMask(mask);
    } else masked.mask = mask;
    // The box lies from 120 to 150 down and the mask ends at 80, so the picture is all white.
    // Moved to 40, the box fits inside whole.
    await expectPicture("hidden");
    masked.y = 40;
    penBox("#ff0000", 20, 40, 30);
    await expectPicture("risen");
  },
);

test("scrolled content stays in sight when the group around it is cached", async () => {
  const window = new Sprite();
  // The content begins at 150, just where the scroll rectangle does, so it shows at the window's
  // origin, 40 wide and 30 high.
  window.addChild(box(0xff0000, 150, 0, 50));
  window.scrollRect = new Rectangle(150, 0, 40, 30);
  const group = Object.assign(new Sprite(), { x: 30, y: 40, cacheAsBitmap: true });
  group.addChild(window);
  stage.addChild(group);
  penBox("red", 30, 40, 40, 30);
  await expectPicture("scrolled-in-a-cache");
});

/** Draws until nothing should change any more; answers whether something still does. */
function isRestless(): boolean {
  for (let i = 0; i < 4; i++) drawFrame(stage, ctx);
  return drawFrame(stage, ctx);
}

/**
 * Each scene builds its objects and paints its own expectation; its name becomes the name of the
 * test and of the picture.
 */
const scenes: Record<string, () => void> = {
  "an object that masks itself is seen whole": () => {
    const one = stage.addChild(box(0xff0000, 10, 10, 30));
    one.mask = one;
    penBox("red", 10, 10, 30);
  },
  "what becomes a mask goes from a filtered group": () => {
    const panel = box(0xdddddd, 0, 0, 100);
    const window = panel.addChild(box(0xff0000, 10, 10, 30));
    panel.filters = [new GlowFilter(0, 0)];
    const content = box(0x0000ff, 20, 0, 60);
    stage.addChild(panel);
    stage.addChild(content);
    // Drawn to rest first, so that the panel has been filtered with the red box in it before that
    // box becomes a mask.
    isRestless();
    content.mask = window;
    penBox("#dddddd", 0, 0, 100);
    // The blue box spans 20 to 80 across and the window 10 to 40, which leaves 20 by 30 from (20,
    // 10).
    penBox("blue", 20, 10, 20, 30);
  },
  "a mask with a scroll rectangle masks where it would be seen": () => {
    const content = stage.addChild(box(0x0000ff, 0, 0, 100));
    const mask = stage.addChild(box(0, 10, 0, 100));
    mask.scrollRect = new Rectangle(20, 20, 40, 50);
    content.mask = mask;
    // The mask's scrolled part appears at its position (10, 0) with the size of the rectangle;
    // where the rectangle begins doesn't shift it.
    penBox("blue", 10, 0, 40, 50);
  },
  "a mask in something that is hidden whole changes nothing": () => {
    const group = stage.addChild(new Sprite());
    const inner = group.addChild(box(0xff0000, 0, 0, 30));
    inner.mask = group.addChild(box(0, 5, 5, 10));
    // The outer mask lies at 100 and the group ends at 30, so nothing is painted and the picture
    // stays white.
    group.mask = stage.addChild(box(0, 100, 100, 20));
  },
};

test.each(Object.keys(scenes))("%s", async (name) => {
  scenes[name]();
  expect(isRestless(), "still drawn anew at rest").toBe(false);
  await expectPicture(name.replaceAll(" ", "-"));
});
