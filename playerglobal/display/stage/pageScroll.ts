import { Sound } from "../../media/Sound";
import { StageBrowserScroll } from "../constants";
import type { Stage } from "../Stage";
import { hitTest } from "./pointerTarget";

/** What of a page's event is needed to keep the page from acting on it. */
export interface Preventable {
  readonly cancelable?: boolean;
  readonly defaultPrevented: boolean;
  preventDefault?(): void;
}

/** While sound waits for a press of the player, the browser must see the presses. */
export function preventDocumentScroll(event: Preventable): void {
  if (event.defaultPrevented || event.cancelable === false || Sound.__isSuspended()) return;
  event.preventDefault?.();
}

export function preventScrollByMouse(stage: Stage, event: Preventable): void {
  const { x, y } = stage.__canvasMouse;
  if (isScrollOff(stage, () => hitTest(stage, x, y) !== stage)) preventDocumentScroll(event);
}

export function preventScrollByKey(stage: Stage, event: Preventable): void {
  if (isScrollOff(stage, () => stage.__focus !== null)) preventDocumentScroll(event);
}

function isScrollOff(stage: Stage, isProgramAddressed: () => boolean): boolean {
  const rule = stage.__browserScroll;
  if (rule === StageBrowserScroll.INTERACTIVE_ONLY) return isProgramAddressed();
  return rule === StageBrowserScroll.DISABLED;
}
