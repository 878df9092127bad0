import { MouseEvent } from "../../events/input/MouseEvent";
import type { TouchEvent } from "../../events/input/TouchEvent";
import type { DisplayObject } from "../DisplayObject";
import { Point } from "../geometry/Point";
import type { InteractiveObject } from "../InteractiveObject";
import type { Stage } from "../Stage";

/** In pixels of the page, from the corner of its window. */
export interface PagePosition {
  readonly clientX: number;
  readonly clientY: number;
}

const hits: DisplayObject[] = [];
const position = new Point();

/** From the page to whole pixels of the canvas, however that is stretched or turned. The answer is shared. */
export function getCanvasPosition(stage: Stage, { clientX, clientY }: PagePosition): Point {
  const { _page: page, _viewport: viewport, _orientation: orientation } = stage;
  const box = page!.canvas.getBoundingClientRect();
  if (orientation.angle === 0) {
    position.__setTo(
      (clientX - box.left) * (viewport.width / box.width),
      (clientY - box.top) * (viewport.height / box.height),
    );
  } else {
    const across = viewport.width / box.height;
    const down = viewport.height / box.width;
    if (orientation.angle === 90) {
      position.__setTo((clientY - box.top) * across, (box.right - clientX) * down);
    } else {
      position.__setTo((box.bottom - clientY) * across, (clientX - box.left) * down);
    }
  }
  return position.__setTo(Math.trunc(position.x), Math.trunc(position.y));
}

/** The object that takes pointer input at a pixel of the canvas; the stage when there is no other. */
export function hitTest(stage: Stage, x: number, y: number): InteractiveObject {
  hits.length = 0;
  const root = stage.__internal;
  root.__hitTest(x, y, true, hits, true, root);
  return (hits.at(-1) ?? stage) as InteractiveObject;
}

/** Gives the event the place of the pointer in the space of the object that gets it. */
export function placeEvent(
  event: MouseEvent | TouchEvent,
  target: DisplayObject,
  x: number,
  y: number,
): void {
  const transform = target.__internal.__getRenderTransform();
  event._localX = transform.__transformInverseX(x, y);
  event._localY = transform.__transformInverseY(x, y);
}

/** Sends an event that follows from another one, with the keys of that. */
export function sendMouse(
  stage: Stage,
  target: InteractiveObject,
  from: MouseEvent,
  type: string,
  related: InteractiveObject | null = null,
  bubbles = true,
  clickCount = 0,
): void {
  const { x, y } = stage._pointer.place;
  const event = MouseEvent.__pool.get().__init(type, bubbles);
  event._relatedObject = related;
  event._ctrlKey = from._ctrlKey;
  event._altKey = from._altKey;
  event._shiftKey = from._shiftKey;
  event._buttonDown = from._buttonDown;
  event._clickCount = clickCount;
  placeEvent(event, target, x, y);
  target.__dispatchMouse(event);
  MouseEvent.__pool.release(event);
}
