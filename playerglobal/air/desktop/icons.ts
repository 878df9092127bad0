/*
 * Models desktop icons as a small hierarchy in which the base stores its bitmaps and the
 * interactive layer refuses everything with error 2071. Each concrete kind then replaces those
 * refusals with harmless answers, either through its own accessors or through a table given to
 * `answer` while the class is being set up. A new kind that replaces nothing therefore throws on
 * its bitmaps, width and height.
 */
import type { NativeMenu } from "../../display/menu/NativeMenu";
import { EventDispatcher } from "../../events/EventDispatcher";
import { constants } from "../../kernel/constants";
import { Error } from "../../kernel/errors/Error";
import { IllegalOperationError } from "../../kernel/errors/IllegalOperationError";
import type { int } from "../../kernel/numbers";
import { register } from "../../kernel/register";
import { strict } from "../../kernel/typeTests";
import { answer, fail } from "../../language/rare/stubs";
import type { BitmapData } from "../../render/bitmap/BitmapData";

/* The icons that a desktop shows for a program. A page has none, so nothing is ever shown. */

export const NotificationType = constants("zovir.desktop::NotificationType", {
  INFORMATIONAL: "informational",
  CRITICAL: "critical",
});

export class Icon extends EventDispatcher {
  _bitmaps!: BitmapData[] | null;

  static {
    // Set once for the class. The setter below assigns to the instance, so one icon's list does
    // not become another's.
    Icon.prototype._bitmaps = null;
    register(Icon, "zovir.desktop::Icon");
  }

  get bitmaps(): BitmapData[] | null {
    return this._bitmaps;
  }
  set bitmaps(value: BitmapData[] | null) {
    this._bitmaps = strict(value, Array);
  }
}

/** Each kind says what it can do; by itself it can do nothing. */
export class InteractiveIcon extends Icon {
  static {
    register(InteractiveIcon, "zovir.desktop::InteractiveIcon");
  }

  override get bitmaps(): BitmapData[] | null {
    return Error.throwError(IllegalOperationError, 2071);
  }
  override set bitmaps(value: BitmapData[] | null) {
    // The type check runs first, so a value of the wrong kind meets that check before the general
    // refusal.
    strict(value, Array);
    Error.throwError(IllegalOperationError, 2071);
  }

  get width(): int | null {
    return Error.throwError(IllegalOperationError, 2071);
  }

  get height(): int | null {
    return Error.throwError(IllegalOperationError, 2071);
  }
}

export class SystemTrayIcon extends InteractiveIcon {
  static readonly MAX_TIP_LENGTH = 63;

  static {
    register(SystemTrayIcon, "zovir.desktop::SystemTrayIcon");
  }

  /**
   * Getter and setter are overridden as a pair. Defining just one would hide the inherited other
   * half, since an accessor property is replaced as a whole.
   */
  override get bitmaps(): BitmapData[] | null {
    return null;
  }
  override set bitmaps(_value: BitmapData[] | null) {}

  get tooltip(): string | null {
    return null;
  }
  set tooltip(_value: string | null) {}

  get menu(): object | null {
    return null;
  }
  set menu(_value: object | null) {}

  override get width(): int | null {
    return null;
  }

  override get height(): int | null {
    return null;
  }
}

export class DockIcon extends InteractiveIcon {
  static {
    register(DockIcon, "zovir.desktop::DockIcon");
    // These names are the very members that the parent refuses: two are to be read as undefined,
    // and `bitmaps` is to drop what is assigned.
    answer(DockIcon.prototype, {
      reads: { width: undefined, height: undefined },
      drops: "bitmaps",
    });
  }

  /**
   * Reads as undefined, where the tray icon's menu reads as null; a strict comparison tells them
   * apart.
   */
  get menu(): NativeMenu | null | undefined {
    return undefined;
  }
  set menu(_value: NativeMenu | null) {}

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
