/*
 * Takes tab stop settings and drops them, so that programs which set them run on while the getters
 * answer fixed values.
 */
import { AS3Object } from "../../kernel/AS3Object";
import { register } from "../../kernel/register";

/** Accepted, but lines know no tab stops: nothing is kept. */
export class TabStop extends AS3Object {
  static {
    register(TabStop, "zovir.text.engine::TabStop");
  }

  constructor(_alignment = "start", _position = 0, _decimalAlignmentToken = "") {
    super();
  }

  /**
   * Null also after a value was set, as the setter does nothing.
   */
  get alignment(): string | null {
    return null;
  }
  set alignment(_value: string | null) {}

  get position(): number {
    return 0;
  }
  set position(_value: number) {}

  get decimalAlignmentToken(): string | null {
    return null;
  }
  set decimalAlignmentToken(_value: string | null) {}
}
