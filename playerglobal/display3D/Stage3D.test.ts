/*
 * Runs a layer through its life in a real page: asking for a context, waiting for its event,
 * placing, drawing and asking again. A second test checks that wrong texts and a wrong stage are
 * refused.
 */
import { afterEach, expect, test } from "vitest";
import type { Stage } from "../display/Stage";
import { bareStage } from "../display/testing";
import { scheduler } from "../kernel/async";
import { BitmapData } from "../render/bitmap/BitmapData";
import { Context3DCompareMode } from "./enumerations";
import { Stage3D } from "./Stage3D";

/**
 * Shared with the cleanup below; it is still undefined if a test has made no page.
 */
let body: HTMLElement;
afterEach(() => body?.remove());

function stageInPage(): Stage {
  const stage = bareStage();
  body = document.createElement("div");
  document.body.append(body);
  // A bare stage has no page, so it is given this element, where requestContext3D puts its canvas.
  stage.__getBodyInternal = () => body;
  return stage;
}

test("a layer has a canvas under the stage, which follows place and size", async () => {
  const stage = stageInPage();
  const layer = stage.stage3Ds[0] as Stage3D;
  expect([stage.stage3Ds[0] === layer, stage.__stage3Ds.length]).toEqual([true, 0]);
  const created = new Promise((resolve) => layer.addEventListener("context3DCreate", resolve));
  layer.requestContext3D();
  const context = layer.context3D!;
  // No clock drives this stage.
  const turning = setInterval(() => scheduler.resolve(), 5);
  await created;
  clearInterval(turning);
  expect(stage.__stage3Ds).toEqual([layer]);
  context.configureBackBuffer(40, 30);
  const canvas = body.querySelector("canvas")!;
  layer.x = 10.7;
  stage.__internal.__matrix.__setTo(1, 0, 0, 1, 5, 6);
  layer.__updateTransform();
  // x was cut from 10.7 to 10, and the stage's offset of 5 makes 15.
  expect([layer.x, canvas.width, canvas.style.transform]).toEqual([
    10,
    40,
    "matrix(1, 0, 0, 1, 15, 6)",
  ]);
  context.clear(1, 0.5, 0);
  const picture = new BitmapData(40, 30, false, 0);
  context.drawToBitmapData(picture);
  expect(picture.getPixel(3, 3)).toBe(0xff8000);

  layer.requestContext3D();
  // The second request must take the old canvas out of the page and give up its context.
  expect([canvas.isConnected, canvas.getContext("webgl2")?.isContextLost()]).toEqual([false, true]);
  layer.context3D!.dispose();
});

test("wrong texts change nothing on the device", () => {
  expect(Context3DCompareMode.toNative("less")).toBeGreaterThan(0);
  expect(() => Context3DCompareMode.toNative("LESS")).toThrow();
  expect(() => new Stage3D({} as Stage)).toThrow(expect.objectContaining({ errorID: 1034 }));
});
