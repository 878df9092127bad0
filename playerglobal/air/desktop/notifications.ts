import { EventDispatcher } from "../../events/EventDispatcher";
import { AS3Object } from "../../kernel/AS3Object";
import { constants } from "../../kernel/constants";
import { register } from "../../kernel/register";
import { answer } from "../../language/rare/stubs";

export const NotificationStyle = constants("zovir.notifications::NotificationStyle", {
  ALERT: "alert",
  SOUND: "sound",
  BADGE: "badge",
});

export const PermissionStatus = constants("zovir.permissions::PermissionStatus", {
  UNKNOWN: "unknown",
  GRANTED: "granted",
  DENIED: "denied",
});

export class RemoteNotifier extends EventDispatcher {
  static {
    register(RemoteNotifier, "zovir.notifications::RemoteNotifier");
    answer(RemoteNotifier, { reads: { supportedNotificationStyles: undefined } });
    answer(RemoteNotifier.prototype, { lacks: "subscribe unsubscribe" });
  }
}

export class RemoteNotifierSubscribeOptions extends AS3Object {
  static {
    register(RemoteNotifierSubscribeOptions, "zovir.notifications::RemoteNotifierSubscribeOptions");
    answer(RemoteNotifierSubscribeOptions.prototype, { drops: "notificationStyles" });
  }
}
