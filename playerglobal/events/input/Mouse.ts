/*
 * Keeps the program's cursor, the stage's cursor and whether the pointer is shown, and turns them
 * into one CSS value on the page's body. Changes end in __applyCursorStyle, which asks __style for
 * the value that wins. Registering or removing a cursor only alters the table of names; the page
 * follows at the next application.
 */
import { definition } from "../../kernel/definitions";
import { messageOf } from "../../kernel/errors/messages";
import { ArgumentError } from "../../kernel/errors/topLevel";
import { register } from "../../kernel/register";
import { Base64 } from "../../language/Base64";
import { textOrNull } from "../conversions";
import { stageHook } from "../stageHook";
import { MouseCursor } from "./MouseCursor";
import type { MouseCursorData } from "./MouseCursorData";

/** The pointer over the page. What the stage asks for goes before what the program has chosen. */
export class Mouse {
  private static _isShown = true;
  private static _cursor: string = MouseCursor.AUTO;
  private static _systemCursor: string | null = null;
  /** Style values of the program's own cursors. */
  private static readonly _registered = new Map<string, string>();

  static {
    register(Mouse, "zovir.ui::Mouse");
  }

  static hide(): void {
    Mouse._isShown = false;
    Mouse.__applyCursorStyle();
  }

  static show(): void {
    Mouse._isShown = true;
    Mouse.__applyCursorStyle();
  }

  /** The page shows the first frame of the data from when the name is next chosen. */
  static registerCursor(name: string, cursor: MouseCursorData): void {
    // A missing cursor, missing data and an empty vector all end in the same error.
    const frame = cursor?.data?.[0];
    if (!frame) throw new ArgumentError(messageOf(2004), 2004);
    // The class is looked up by name at the time of the call, not imported.
    const PNGEncoderOptions = definition("zovir.display::PNGEncoderOptions") as new () => object;
    const file = frame.encode(frame.rect, new PNGEncoderOptions());
    if (!file) throw new ArgumentError(messageOf(2004), 2004);
    cursor.base64 = Base64.encode(file);
    // CSS demands a keyword after a url() cursor; auto is used if the image cannot be.
    Mouse._registered.set(name, `url(data:image/png;base64,${cursor.base64}),auto`);
  }

  static unregisterCursor(name: string): void {
    // If the name is in use it stays chosen, and __style then falls back to AUTO unless it is also
    // a built-in name.
    Mouse._registered.delete(name);
  }

  static get supportsCursor(): boolean {
    return true;
  }

  static get supportsNativeCursor(): boolean {
    return Mouse.supportsCursor;
  }

  static get cursor(): string {
    return Mouse._cursor;
  }
  static set cursor(value: string) {
    const name = textOrNull(value);
    // The check comes before the assignment, so a refused name leaves the old cursor in place.
    if (name === null || !(MouseCursor.isValid(name) || Mouse._registered.has(name)))
      throw new ArgumentError(messageOf(2008, "cursor"), 2008);
    Mouse._cursor = name;
    // While the pointer is hidden the choice is only stored; show() brings it to the page.
    if (Mouse._isShown) Mouse.__applyCursorStyle();
  }

  /** The cursor of the button or text under the pointer, or null. */
  static get systemCursor(): string | null {
    return Mouse._systemCursor;
  }
  static set systemCursor(value: string | null | undefined) {
    Mouse._systemCursor = value ?? null;
    if (Mouse._isShown) Mouse.__applyCursorStyle();
  }

  static __applyCursorStyle(): void {
    const style = Mouse.__style();
    const page = document.body.style;
    // Writes only on a change, so repeated calls leave the page's style alone.
    if (page.cursor !== style) page.cursor = style;
  }

  private static __style(): string {
    const stage = stageHook.current;
    // Hiding comes first, even before an open menu, but does not count while the stage has its
    // mouse disabled. With no stage it does count.
    if (!Mouse._isShown && !stage?.isMouseDisabled) return "none";
    if (stage?.isContextMenuOpen) return MouseCursor.toCSS(MouseCursor.AUTO);
    // An empty system cursor, like null, lets the program's choice through.
    const name = Mouse._systemCursor || Mouse._cursor;
    const registered = Mouse._registered.get(name);
    // Registered cursors are tried first, so one registered as "hand" replaces the built-in hand.
    if (registered !== undefined) return registered;
    return MouseCursor.toCSS(MouseCursor.isValid(name) ? name : MouseCursor.AUTO);
  }
}
