/*
 * Draws one field of layers into a bitmap before and after openEdges and reads pixels on both
 * sides of the picture's right edge: beyond it, only the listed winner may turn up.
 */
import { expect, test } from "vitest";
import { BitmapData, MovieClip, Shape, Sprite } from "zovir/display";
import { Matrix } from "zovir/geom";
import { openContext } from "../../playerglobal/render/testing";
import { openEdges, PICTURE } from "./openEdges";

test("winners are seen beyond the picture's edge, and nothing else is", () => {
  openContext(2, PICTURE.width + 40, 30);
  const layers = {
    background: new MovieClip(),
    water: new Sprite(),
    ground: new Sprite(),
    scenery: new Sprite(),
    elements: new Sprite(),
    shallows: new Sprite(),
  };
  const field = new Sprite();
  field.scrollRect = PICTURE;
  for (const layer of Object.values(layers)) field.addChild(layer);
  // Half of each bar lies outside: it starts 20 before the edge and is 40 wide, so probes 10
  // beyond and 10 before the edge hit the middle of either half.
  const across = (y: number): Shape => {
    const shape = new Shape();
    shape.graphics.beginFill(0xff0000);
    shape.graphics.drawRect(PICTURE.width - 20, y, 40, 10);
    return shape;
  };
  const [winner, machine, rock] = [across(0), across(10), across(20)];
  layers.elements.addChild(winner);
  layers.elements.addChild(machine);
  layers.ground.addChild(rock);

  const seenAt = (x: number): boolean[] => {
    const page = new BitmapData(PICTURE.width + 40, 30, true, 0);
    page.draw(field, new Matrix());
    // Rows 5, 15 and 25 cross the bars at 0, 10 and 20. The bitmap starts out transparent, so a
    // pixel that is not zero was painted.
    return [5, 15, 25].map((y) => page.getPixel32(x, y) !== 0);
  };
  expect(seenAt(PICTURE.width + 10)).toEqual([false, false, false]);
  openEdges(field, { ...layers, waters: new Map(), moon: null }, [winner]);
  expect(seenAt(PICTURE.width + 10)).toEqual([true, false, false]);
  expect(seenAt(PICTURE.width - 10)).toEqual([true, true, true]);
});
