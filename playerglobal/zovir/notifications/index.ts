export {
  NotificationStyle,
  RemoteNotifier,
  RemoteNotifierSubscribeOptions,
} from "../../air/desktop/notifications";
