/*
 * Checks that scenes handed to `drawAhead` are rastered, and their programs ready, before they
 * come on the stage. The tests queue scenes, pass frames one by one and count the calls of a spied
 * method. As all scenes show one pattern, the counts depend on the scales asked for and on which
 * rasters are still kept.
 */
import { afterEach, expect, test, vi } from "vitest";
import { WTextureBase } from "../../gpu/textures/WTextureBase";
import { frameClock } from "../../render/frameClock";
import { openContext } from "../../render/testing";
import { CanvasRenderer } from "../../render/vector/CanvasRenderer";
import { currentStage } from "../currentStage";
import { Sprite } from "../Sprite";
import { bareStage, drawFrame } from "../testing";
import { drawAhead, endDrawingAhead } from "./drawingAhead";
import { Graphics } from "./Graphics";

// Without a current stage `continueDrawingAhead` draws nothing, and restored spies keep the calls
// of one test out of the next one's counts.
afterEach(() => {
  currentStage.current = null;
  vi.restoreAllMocks();
});

const pattern = new Sprite();
pattern.graphics.beginFill(0x306090);
pattern.graphics.drawCircle(20, 20, 20);

/** Shows the same drawing as all others, as large as asked for. */
function scene(...scales: number[]): Sprite {
  const result = new Sprite();
  for (const scale of scales) {
    const part = result.addChild(new Sprite());
    Graphics.__clone__lazy(pattern.graphics, part.graphics);
    part.scaleX = part.scaleY = scale;
  }
  return result;
}

/** Where scenes come, and a function that passes frames and answers how many rasters they took. */
function setup() {
  const ctx = openContext(2, 400, 400);
  const stage = bareStage();
  const place = stage.addChild(new Sprite());
  // Rasters must be sized for the place too: at scale 10 the circle, 40 wide, spans 360 here, not
  // 400.
  place.scaleX = place.scaleY = 0.9;
  const rasters = vi.spyOn(CanvasRenderer, "renderGraphics");
  const pass = (seconds: number) => {
    for (let i = 0; i < seconds * frameClock.frameRate; i++) {
      ctx.frameNumber(frameClock.frame + 1);
      drawFrame(stage, ctx);
      stage._picture.clearUnused();
    }
    return rasters.mock.calls.splice(0).length;
  };
  return { place, pass };
}

test("a scene that was drawn ahead needs no rasters when it comes", () => {
  const { place, pass } = setup();
  const show = () => {
    const shown = place.addChild(scene(1, 10));
    const made = pass(1 / frameClock.frameRate);
    place.removeChild(shown);
    return made;
  };
  drawAhead([scene(1, 10)], place);
  expect(pass(20)).toBe(2);
  endDrawingAhead();
  // Half a second lies within the `GRACE` of one second, so both rasters are still held; the ten
  // seconds further down outlast it.
  pass(0.5);
  expect(show()).toBe(0);
  pass(10);
  expect(show()).toBe(2);
});

test("nor does it wait for programs when it fades in", () => {
  const { place, pass } = setup();
  drawAhead([scene(1, 10)], place);
  pass(1);
  endDrawingAhead();
  const asked = vi.spyOn(WebGL2RenderingContext.prototype, "getProgramParameter");
  const fading = place.addChild(scene(1, 10));
  for (const part of [fading.getChildAt(0), fading.getChildAt(1)]) part.alpha = 0.5;
  pass(0.5);
  expect(asked).not.toHaveBeenCalled();
});

test("while textures take much, scenes that can wait do so", () => {
  const { place, pass } = setup();
  // This lifts the count above `AMPLE`, so the scene queued with `waits` is held back while the
  // one before it still gets its raster.
  WTextureBase.__vramUsed += 2 ** 30;
  drawAhead([scene(2)], place);
  drawAhead([scene(5)], place, true);
  expect(pass(2)).toBe(1);
  WTextureBase.__vramUsed -= 2 ** 30;
  expect(pass(2)).toBe(1);
});
