import { register } from "../../kernel/register";
import { breakLines } from "./breakLines";
import { measureLines } from "./measureLines";
import type { TextField } from "./TextField";

/** Lays out the text of fields. */
export class TextFormatManager {
  static {
    register(TextFormatManager, "zovir.__native.text::TextFormatManager", { plain: true });
  }

  /** Breaks the text into lines. */
  static format(field: TextField): void {
    field._lines = breakLines(field);
  }

  /** Measures the lines, and what follows from them: size, places, scrolling, bounds. */
  static updateMetrics(field: TextField): void {
    measureLines(field);
  }
}
