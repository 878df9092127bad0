import { Point } from "./geometry/Point";
import { Rectangle } from "./geometry/Rectangle";
import { pointer } from "./pointer";
import type { Sprite } from "./Sprite";

/** One sprite at a time follows the pointer. */
let dragged: Sprite | null = null;
/** From the pointer to the sprite's origin, in the space of its parent. */
const offset = new Point();
const place = new Point();
const limits = new Rectangle();
let isLimited = false;

export function startDrag(sprite: Sprite, lockCenter: boolean, bounds: Rectangle | null): void {
  dragged = sprite;
  isLimited = bounds !== null;
  if (bounds !== null) limits.__copyFrom(bounds);
  pointerInParent(sprite);
  if (lockCenter) offset.__setTo(0, 0);
  else offset.__setTo(sprite.x - place.x, sprite.y - place.y);
  updateDrag();
}

export function stopDrag(sprite: Sprite): void {
  if (dragged === sprite) dragged = null;
}

/** To be called with every move of the pointer. */
export function updateDrag(): void {
  if (dragged === null) return;
  pointerInParent(dragged).__offset(offset.x, offset.y);
  if (isLimited) {
    place.x = Math.max(limits.x, Math.min(place.x, limits.x + limits.width));
    place.y = Math.max(limits.y, Math.min(place.y, limits.y + limits.height));
  }
  dragged.x = place.x;
  dragged.y = place.y;
}

function pointerInParent(sprite: Sprite): Point {
  const parent = sprite.__internal.__parent;
  return parent === null ? place.__copyFrom(pointer) : parent.__globalToLocal(pointer, place);
}
