/*
 * Adds pointer input to a display object: it counts as interactive, and with `_mouseEnabled` off a
 * hit test in mouse mode fails at once, while one outside mouse mode goes on as for others.
 */
import { extras } from "../extras";
import { DisplayObjectInternal } from "./DisplayObjectInternal";
import type { Hits } from "./hitTest";

export class InteractiveObjectInternal extends DisplayObjectInternal {
  _mouseEnabled = true;

  override __isInteractive(): boolean {
    return true;
  }

  /** The page's hidden text input has the focus. */
  __isKeyboardFocused(): boolean {
    return extras.keyboard?.isFocused() ?? false;
  }

  override __hitTest(
    x: number,
    y: number,
    shape: boolean,
    list: Hits,
    mouse: boolean,
    owner: DisplayObjectInternal,
  ): boolean {
    if (mouse && !this._mouseEnabled) return false;
    return super.__hitTest(x, y, shape, list, mouse, owner);
  }
}
