/*
 * Offers the desktop API for icons and dragging where no desktop stands behind it. Properties read
 * as undefined and forget what is assigned, so programs that merely set them run on, while methods
 * that would have to act end in fail(). Only the two sets of constants hold real values.
 */
import type { Point } from "../../display/geometry/Point";
import type { InteractiveObject } from "../../display/InteractiveObject";
import type { NativeMenu } from "../../display/menu/NativeMenu";
import { AS3Object } from "../../kernel/AS3Object";
import { constants } from "../../kernel/constants";
import { register } from "../../kernel/register";
import { answer, fail } from "../../language/rare/stubs";
import type { BitmapData } from "../../render/bitmap/BitmapData";
import type { Clipboard } from "./Clipboard";
import type { NativeDragOptions } from "./dragOptions";
import { InteractiveIcon } from "./icons";

export const NotificationType = constants("zovir.desktop::NotificationType", {
  INFORMATIONAL: "informational",
  CRITICAL: "critical",
});

export const SystemIdleMode = constants("zovir.desktop::SystemIdleMode", {
  NORMAL: "normal",
  KEEP_AWAKE: "keepAwake",
});

export class DockIcon extends InteractiveIcon {
  static {
    register(DockIcon, "zovir.desktop::DockIcon");
    // Width and height read as undefined, so sizes computed from them become NaN; code must check
    // them first.
    answer(DockIcon.prototype, {
      reads: { width: undefined, height: undefined },
      drops: "bitmaps",
    });
  }

  get menu(): NativeMenu | null | undefined {
    return undefined;
  }
  /**
   * Needed beside the getter: in strict code, assigning to a property that has only a getter
   * throws a TypeError.
   */
  set menu(_value: NativeMenu | null) {}

  /**
   * The priority is accepted for the signature's sake and has no effect.
   */
  bounce(_priority: string = NotificationType.INFORMATIONAL): void {
    fail("bounce");
  }
}

export class NativeWindowIcon extends InteractiveIcon {
  static {
    register(NativeWindowIcon, "zovir.desktop::NativeWindowIcon");
    answer(NativeWindowIcon.prototype, {
      reads: { width: undefined, height: undefined },
      drops: "bitmaps",
    });
  }
}

export class NativeDragManager extends AS3Object {
  /**
   * Undefined counts as false, so a program that asks first will not go on to doDrag().
   */
  static readonly isSupported?: boolean;
  static readonly isDragging?: boolean;
  static readonly dragInitiator?: InteractiveObject | null;

  static {
    register(NativeDragManager, "zovir.desktop::NativeDragManager");
  }

  /**
   * Reads undefined even right after an assignment, as the setter keeps nothing.
   */
  static get dropAction(): string | undefined {
    return undefined;
  }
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
