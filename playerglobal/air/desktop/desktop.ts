import { AS3Object } from "../../kernel/AS3Object";
import { constants } from "../../kernel/constants";
import { register } from "../../kernel/register";
import { answer } from "../../language/rare/stubs";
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
    answer(DockIcon.prototype, {
      reads: { width: undefined, height: undefined },
      drops: "bitmaps menu",
      lacks: "bounce",
    });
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
  static {
    register(NativeDragManager, "zovir.desktop::NativeDragManager");
    answer(NativeDragManager, {
      reads: { isDragging: undefined, dragInitiator: undefined, isSupported: undefined },
      drops: "dropAction",
      lacks: "acceptDragDrop doDrag",
    });
  }
}
