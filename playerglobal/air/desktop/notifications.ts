/*
 * Names the styles and permission states of notifications and gives their notifier a shape without
 * a working subscription. Both subscribing and unsubscribing end in `fail`, and the options object
 * does not remember the styles it is given.
 */
import { EventDispatcher } from "../../events/EventDispatcher";
import { AS3Object } from "../../kernel/AS3Object";
import { constants } from "../../kernel/constants";
import { register } from "../../kernel/register";
import { fail } from "../../language/rare/stubs";
import type { Vector$String } from "../../language/vector/typedVectors";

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
  static readonly supportedNotificationStyles?: Vector$String;

  static {
    register(RemoteNotifier, "zovir.notifications::RemoteNotifier");
  }

  /**
   * The options may be left out or null; they are not examined before the call fails.
   */
  subscribe(_options: RemoteNotifierSubscribeOptions | null = null): void {
    fail("subscribe");
  }

  unsubscribe(): void {
    fail("unsubscribe");
  }
}

export class RemoteNotifierSubscribeOptions extends AS3Object {
  static {
    register(RemoteNotifierSubscribeOptions, "zovir.notifications::RemoteNotifierSubscribeOptions");
  }

  get notificationStyles(): Vector$String | undefined {
    return undefined;
  }
  /**
   * Accepts an assignment and discards it, so a later read still gives undefined.
   */
  set notificationStyles(_value: Vector$String | null) {}
}
