import { Sound } from "../../media/Sound";
import { StageBrowserScroll } from "../constants";
import type { Stage } from "../Stage";
import { hitTest } from "./targets";

const { DISABLED, INTERACTIVE_ONLY } = StageBrowserScroll;

/** What of a page's event is needed to keep the page from acting on it. */
export interface Preventable {
  readonly cancelable?: boolean;
  readonly defaultPrevented: boolean;
  preventDefault?(): void;
}

/** While sound waits for a press of the player, the browser must see the presses. */
function preventDocumentScroll(event: Preventable): void {
  if (event.defaultPrevented || event.cancelable === false || Sound.__isSuspended()) return;
  event.preventDefault?.();
}

export function preventScrollByMouse(stage: Stage, event: Preventable): void {
  const { __browserScroll: rule } = stage;
  const { x, y } = stage._pointer.place;
  if (rule === DISABLED || (rule === INTERACTIVE_ONLY && hitTest(stage, x, y) !== stage)) {
    preventDocumentScroll(event);
  }
}

export function preventScrollByKey(stage: Stage, event: Preventable): void {
  const { __browserScroll: rule } = stage;
  if (rule === DISABLED || (rule === INTERACTIVE_ONLY && stage.focus !== null)) {
    preventDocumentScroll(event);
  }
}
