import { type DisplayObject, Shape, type Sprite } from "zovir/display";
import { Rectangle } from "zovir/geom";
import { AREA } from "../framework/Cor";
import type { Scene } from "./paintLevel";

/** What is seen of a level. */
export const PICTURE = new Rectangle(0, 0, AREA.width, AREA.height);

/**
 * On pages wider than the picture, winners and their petals fly over its edge.
 * Everything else ends there as before: levels keep things ready outside.
 */
export function openEdges(field: Sprite, scene: Scene, winners: readonly DisplayObject[]): void {
  const { background, water, ground, scenery, elements, shallows } = scene;
  field.scrollRect = null;
  for (const layer of [background, water, ground, scenery, shallows]) layer.scrollRect = PICTURE;
  for (let i = 0; i < elements.numChildren; i++) {
    const element = elements.getChildAt(i)!;
    const isInside = PICTURE.containsRect(element.getBounds(elements));
    if (!isInside && !winners.includes(element)) element.mask = frameIn(field);
  }
}

function frameIn(field: Sprite): Shape {
  const frame = new Shape();
  frame.graphics.beginFill(0);
  frame.graphics.drawRect(0, 0, PICTURE.width, PICTURE.height);
  field.addChild(frame);
  return frame;
}
