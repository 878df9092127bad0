export {
  NotificationStyle,
  RemoteNotifier,
  RemoteNotifierSubscribeOptions,
} from "../../air/notifications";
