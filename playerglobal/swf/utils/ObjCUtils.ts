/*
 * Writes numbers as float literals, rounded to hundredths on request.
 */
import { register } from "../../kernel/register";
import { NumberUtils } from "./NumberUtils";

export class ObjCUtils {
  static {
    register(this, "zovir.__native.format.swf.utils::ObjCUtils");
  }

  /** A float literal: 1 gives "1.0f". */
  static num2str(value: number, round = false): string {
    const text = String(round ? NumberUtils.roundPixels20(value) : value);
    // C has no literal "1f": the suffix needs a point before it.
    return text.includes(".") ? `${text}f` : `${text}.0f`;
  }
}
