import type { MouseEvent } from "../../events/MouseEvent";
import type { TouchEvent } from "../../events/TouchEvent";
import { Capabilities } from "../../services/Capabilities";
import type { DisplayObject } from "../DisplayObject";
import { Point } from "../geometry/Point";
import type { InteractiveObject } from "../InteractiveObject";
import type { Stage } from "../Stage";

export interface PagePosition {
  readonly pageX: number;
  readonly pageY: number;
}

const hits: DisplayObject[] = [];
const offset = new Point();
const position = new Point();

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

/** From the page to whole pixels of the canvas. The answer is shared. */
export function getCanvasPosition(stage: Stage, { pageX, pageY }: PagePosition): Point {
  const { x, y } = getElementOffset(stage, stage.__body!);
  const inner = stage.__bodyInternal!;
  position.__setTo(
    (pageX - x) * (stage.__pageWidth / inner.clientWidth),
    (pageY - y) * (stage.__pageHeight / inner.clientHeight),
  );
  stage.__bodyInternalTransform.__transformPointInPlace(position);
  return position.__setTo(Math.trunc(position.x), Math.trunc(position.y));
}

function getElementOffset(stage: Stage, element: HTMLElement): Point {
  offset.__setTo(0, 0);
  for (let at: Element | null = element; at instanceof HTMLElement; at = at.offsetParent) {
    offset.__offset(at.offsetLeft, at.offsetTop);
  }
  if (Capabilities.CONSTS.mobile && stage.__fullscreen) {
    offset.__offset(window.scrollX, window.scrollY);
  }
  return offset;
}
