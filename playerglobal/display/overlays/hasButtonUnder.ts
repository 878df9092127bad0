import { currentStage } from "../currentStage";
import type { DisplayObject } from "../DisplayObject";
import { SimpleButton } from "../SimpleButton";
import { Sprite } from "../Sprite";
import { getCanvasPosition, hitTest } from "../stage/targets";

/** Shares of the element's sides at which is looked. */
const PLACES = [0.1, 0.5, 0.9];

/** Whether the program has something to be pressed where an element of the page lies. */
export function hasButtonUnder(element: HTMLElement): boolean {
  const stage = currentStage.current;
  if (!stage?._page) return false;
  const { left, top, width, height } = element.getBoundingClientRect();
  return PLACES.some((across) =>
    PLACES.some((down) => {
      const place = { clientX: left + across * width, clientY: top + down * height };
      const { x, y } = getCanvasPosition(stage, place);
      return isInButton(hitTest(stage, x, y));
    }),
  );
}

function isInButton(object: DisplayObject): boolean {
  for (let at: DisplayObject | null = object; at !== null; at = at.__internal.__parent) {
    if (at instanceof SimpleButton || (at instanceof Sprite && at.buttonMode)) return true;
  }
  return false;
}
