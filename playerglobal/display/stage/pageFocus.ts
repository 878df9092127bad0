import { extras } from "../extras";
import type { Page } from "./Page";

const INTERACTIVE = "input, textarea, select, button, a[href], iframe, [contenteditable]";

/** Takes key presses for itself. */
export function isInteractiveElement(target: unknown): boolean {
  return target instanceof Element && target.matches(INTERACTIVE);
}

export function isDocumentFocused(): boolean {
  return document.hasFocus();
}

/** Keys are to reach the stage again, unless the press was on another element that takes them. */
export function takeFocusFromPage(pressed: EventTarget | null): void {
  if (!isDocumentFocused()) window.focus();
  const element = document.activeElement;
  // The keyboard of a phone would close for a moment.
  if (extras.keyboard?.isFocused()) return;
  if (element === null || element === document.body || isInteractiveElement(pressed)) return;
  (element as HTMLElement).blur?.();
}

/** Web pages laid over the stage would swallow the end of a press that began beside them. */
export function updateInteractivity(page: Page | null, isPressing: boolean): void {
  const frames = page?.inner.getElementsByTagName("iframe") ?? [];
  for (const frame of frames) frame.style.pointerEvents = isPressing ? "none" : "";
}
