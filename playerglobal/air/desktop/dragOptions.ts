/*
 * Keeps three permission flags for a drag, granted until a caller clears them, beside the strings
 * that name the possible actions. The class registers its runtime name as it is evaluated, and its
 * text form reports the flags' current values.
 */
import { AS3Object } from "../../kernel/AS3Object";
import { constants } from "../../kernel/constants";
import { register } from "../../kernel/register";

export const NativeDragActions = constants("zovir.desktop::NativeDragActions", {
  COPY: "copy",
  MOVE: "move",
  LINK: "link",
  NONE: "none",
});

/** What a drop may do with the things that are dragged. */
export class NativeDragOptions extends AS3Object {
  allowCopy = true;
  allowMove = true;
  allowLink = true;

  static {
    register(NativeDragOptions, "zovir.desktop::NativeDragOptions");
  }

  override toString(): string {
    const { allowCopy, allowMove, allowLink } = this;
    return `[NativeDragOptions allowCopy=${allowCopy},allowMove=${allowMove},allowLink=${allowLink}]`;
  }
}
