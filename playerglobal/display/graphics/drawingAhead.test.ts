import { afterEach, expect, test, vi } from "vitest";
import { frameClock } from "../../render/frameClock";
import { openContext } from "../../render/testing";
import { CanvasRenderer } from "../../render/vector/CanvasRenderer";
import { currentStage } from "../currentStage";
import { Sprite } from "../Sprite";
import { bareStage, drawFrame } from "../testing";
import { drawAhead, endDrawingAhead } from "./drawingAhead";
import { Graphics } from "./Graphics";

afterEach(() => {
  currentStage.current = null;
  vi.restoreAllMocks();
});

const pattern = new Sprite();
pattern.graphics.beginFill(0x306090);
pattern.graphics.drawCircle(20, 20, 20);

/** Shows the same drawing as all others, be it large or small. */
function scene(): Sprite {
  const result = new Sprite();
  for (const scale of [1, 10]) {
    const part = result.addChild(new Sprite());
    Graphics.__clone__lazy(pattern.graphics, part.graphics);
    part.scaleX = part.scaleY = scale;
  }
  return result;
}

test("a scene that was drawn ahead needs no rasters when it comes, nor some seconds later", () => {
  const ctx = openContext(2, 400, 400);
  const stage = bareStage();
  const place = stage.addChild(new Sprite());
  place.scaleX = place.scaleY = 0.9;
  const rasters = vi.spyOn(CanvasRenderer, "renderGraphics");
  const pass = (frames: number) => {
    for (let i = 0; i < frames; i++) {
      ctx.frameNumber(frameClock.frame + 1);
      drawFrame(stage, ctx);
      stage._picture.clearUnused();
    }
    return rasters.mock.calls.splice(0).length;
  };
  const show = () => {
    const shown = place.addChild(scene());
    const made = pass(1);
    place.removeChild(shown);
    return made;
  };
  drawAhead([scene()], place);
  expect(pass(20 * frameClock.frameRate)).toBe(2);
  endDrawingAhead();
  pass(4 * frameClock.frameRate);
  expect(show()).toBe(0);
  pass(10 * frameClock.frameRate);
  expect(show()).toBe(2);
});
