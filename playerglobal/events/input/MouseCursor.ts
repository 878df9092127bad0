/*
 * Lists the built-in cursor names and maps each to its CSS keyword.
 */
import { register } from "../../kernel/register";

export class MouseCursor {
  static readonly AUTO = "auto";
  static readonly ARROW = "arrow";
  static readonly BUTTON = "button";
  static readonly HAND = "hand";
  static readonly IBEAM = "ibeam";

  static {
    register(MouseCursor, "zovir.ui::MouseCursor");
  }

  static isValid(name: string): boolean {
    // Own keys only, so inherited names such as "toString" are not taken for cursors.
    return Object.hasOwn(styles, name);
  }

  static toCSS(name: string): string {
    // Expects a name that isValid accepts; others give undefined.
    return styles[name];
  }
}

const styles: Readonly<Record<string, string>> = {
  [MouseCursor.AUTO]: "auto",
  [MouseCursor.ARROW]: "default",
  [MouseCursor.BUTTON]: "pointer",
  [MouseCursor.HAND]: "grab",
  [MouseCursor.IBEAM]: "text",
};
