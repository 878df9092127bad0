/*
 * Offers the vocabulary of dragging and a manager that carries out no drag. Starting a drag or
 * accepting a drop goes straight to `fail` with the method's name, whatever the arguments are. The
 * current action reads as undefined and swallows what is assigned. The options object merely
 * carries flags, which the manager does not look at.
 */
import type { Point } from "../../display/geometry/Point";
import type { InteractiveObject } from "../../display/InteractiveObject";
import { AS3Object } from "../../kernel/AS3Object";
import { constants } from "../../kernel/constants";
import { register } from "../../kernel/register";
import { fail } from "../../language/rare/stubs";
import type { BitmapData } from "../../render/bitmap/BitmapData";
import type { Clipboard } from "./Clipboard";

export const NativeDragActions = constants("zovir.desktop::NativeDragActions", {
  COPY: "copy",
  MOVE: "move",
  LINK: "link",
  NONE: "none",
});

/** What a drop may do with the things that are dragged. */
export class NativeDragOptions extends AS3Object {
  /**
   * A new object permits these three; a caller narrows the drop by setting flags to false.
   */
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

export class NativeDragManager extends AS3Object {
  static readonly isSupported?: boolean;
  static readonly isDragging?: boolean;
  static readonly dragInitiator?: InteractiveObject | null;

  static {
    register(NativeDragManager, "zovir.desktop::NativeDragManager");
  }

  static get dropAction(): string | undefined {
    return undefined;
  }
  /**
   * The empty setter has to stay beside the getter: module code is strict, and assigning to a
   * property that has only a getter would throw.
   */
  static set dropAction(_value: string) {}

  static acceptDragDrop(_target: InteractiveObject | null): void {
    fail("acceptDragDrop");
  }

  static doDrag(
    _dragInitiator: InteractiveObject | null,
    _clipboard: Clipboard | null,
    _dragImage: BitmapData | null = null,
    _offset: Point | null = null,
    _allowedActions: NativeDragOptions | null = null,
  ): void {
    fail("doDrag");
  }
}
