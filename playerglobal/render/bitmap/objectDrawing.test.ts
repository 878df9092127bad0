/*
 * Tests `BitmapData.draw` with display objects on a real context. Expected pictures are painted
 * with the browser's 2D canvas and compared with the bitmap's pixels. The other cases check what a
 * drawing leaves behind: the object's place in the display list, the context's state stack and an
 * outdated cache.
 */
import { beforeEach, expect, test, vi } from "vitest";
import { currentStage } from "../../display/currentStage";
import { Matrix } from "../../display/geometry/Matrix";
import { Rectangle } from "../../display/geometry/Rectangle";
import { Shape } from "../../display/Shape";
import { Sprite } from "../../display/Sprite";
import { bareStage, drawFrame } from "../../display/testing";
import { comparePictures, type Picture } from "../../testing/comparePictures";
import { openContext } from "../testing";
import type { WebGLContext2D } from "../WebGLContext2D";
import { BitmapData } from "./BitmapData";

const SIDE = 128;
let ctx: WebGLContext2D;
beforeEach(() => {
  ctx = openContext(2, SIDE, SIDE);
});

/**
 * The square begins at its own origin, so a rotation turns it about its upper left corner.
 */
function square(color: number, x: number, y: number): Shape {
  const shape = new Shape();
  shape.graphics.beginFill(color);
  shape.graphics.drawRect(0, 0, 20, 20);
  shape.graphics.endFill();
  shape.x = x;
  shape.y = y;
  return shape;
}

/** Two squares, the second one turned, in a sprite that is moved and scaled itself. */
function scene(): { parent: Sprite; sprite: Sprite } {
  const parent = new Sprite();
  const sprite = new Sprite();
  // Beyond the 128 pixels of the bitmap: if the parent's position counted, nothing would be seen.
  parent.x = 300;
  sprite.x = 17;
  sprite.scaleX = 3;
  sprite.addChild(square(0xff0000, 2, 2));
  const turned = square(0x0000ff, 30, 10);
  turned.rotation = 45;
  sprite.addChild(turned);
  parent.addChild(sprite);
  return { parent, sprite };
}

function pictureOf(bitmap: BitmapData): Picture {
  return { width: SIDE, height: SIDE, data: bitmap.__getPixels() };
}

/**
 * Repeats the numbers of `scene` by hand, and both must change together. The sprite's own `x` and
 * `scaleX` are left out, because the matrix given takes their place.
 */
function painted(matrix: Matrix, clip: Rectangle | null): Picture {
  const canvas = document.createElement("canvas");
  canvas.width = SIDE;
  canvas.height = SIDE;
  const pen = canvas.getContext("2d")!;
  pen.fillStyle = "#fff";
  pen.fillRect(0, 0, SIDE, SIDE);
  if (clip) {
    // Set before the transform, so the clip is in pixels of the bitmap and the matrix does not
    // scale it.
    pen.rect(clip.x, clip.y, clip.width, clip.height);
    pen.clip();
  }
  pen.setTransform(matrix.a, matrix.b, matrix.c, matrix.d, matrix.tx, matrix.ty);
  pen.fillStyle = "#f00";
  pen.fillRect(2, 2, 20, 20);
  // Moved first, then turned: the other order would swing the square around the bitmap's corner.
  pen.translate(30, 10);
  pen.rotate(Math.PI / 4);
  pen.fillStyle = "#00f";
  pen.fillRect(0, 0, 20, 20);
  return pen.getImageData(0, 0, SIDE, SIDE);
}

test("an object is drawn under the matrix given, and stays where it is", async () => {
  const { parent, sprite } = scene();
  const bitmap = new BitmapData(SIDE, SIDE);
  // Takes the red square from 2–22 to 8–48 across and 10–50 down.
  const matrix = new Matrix(2, 0, 0, 2, 4, 6);
  bitmap.draw(sprite, matrix);
  await comparePictures("object", pictureOf(bitmap), painted(matrix, null));
  // Drawing adds to what is there, so the first picture has to be painted over.
  bitmap.fillRect(bitmap.rect, 0xffffffff);
  // Spans 10–30 across and 8–38 down: both squares are cut, the turned one through its middle.
  const clip = new Rectangle(10, 8, 20, 30);
  bitmap.draw(sprite, null, null, null, clip);
  await comparePictures("clipped", pictureOf(bitmap), painted(new Matrix(), clip));
  expect([sprite.parent, sprite.x, sprite.scaleX]).toEqual([parent, 17, 3]);
  expect(sprite.transform._matrixOrig).toBeNull();
});

test("a drawing that fails is reported, and leaves object and context as they were", () => {
  const { parent, sprite } = scene();
  const log = vi.spyOn(console, "error").mockImplementation(() => {});
  // Fails in the midst of the drawing, when the object has already been taken out of its parent.
  sprite.__internal.__draw = () => {
    throw new globalThis.Error("broken");
  };
  const bitmap = new BitmapData(SIDE, SIDE);
  bitmap.draw(sprite);
  expect(log).toHaveBeenCalledWith(expect.stringContaining("broken"));
  log.mockRestore();
  expect([sprite.parent, sprite.x, ctx.__statesPos]).toEqual([parent, 17, -1]);
  expect(() => bitmap.draw(null!)).toThrow("source must be non-null");
});

test("a cached object that has just been emptied leaves nothing of what it showed", () => {
  const stage = bareStage();
  const sprite = new Sprite();
  sprite.addChild(square(0xff0000, 0, 0));
  sprite.cacheAsBitmap = true;
  stage.addChild(sprite);
  // Fills the cache with the red square; the child is removed only afterwards, with no frame in
  // between.
  drawFrame(stage, ctx);
  sprite.removeChildren();
  // Starts out transparent, so anything left at (5, 5), inside the former square, would not be 0.
  const bitmap = new BitmapData(SIDE, SIDE, true, 0);
  bitmap.draw(sprite);
  expect(bitmap.getPixel32(5, 5)).toBe(0);
  currentStage.current = null;
});
