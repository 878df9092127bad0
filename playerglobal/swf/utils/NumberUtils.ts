/*
 * Rounds numbers to fixed decimal places by scaling up and back.
 */
import { register } from "../../kernel/register";

export class NumberUtils {
  static {
    register(this, "zovir.__native.format.swf.utils::NumberUtils");
  }

  /** To hundredths of a pixel, halves upward. */
  static roundPixels20(value: number): number {
    return Math.round(value * 100) / 100;
  }

  /**
   * To four decimals, halves upward: 1.23456 gives 1.2346.
   */
  static roundPixels400(value: number): number {
    return Math.round(value * 10000) / 10000;
  }
}
