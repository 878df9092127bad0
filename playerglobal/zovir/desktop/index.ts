export {
  DockIcon,
  NativeDragManager,
  NativeWindowIcon,
  NotificationType,
  SystemIdleMode,
} from "../../air/desktop";
export { NativeDragActions, NativeDragOptions } from "../../air/dragOptions";
export { Icon, InteractiveIcon, SystemTrayIcon } from "../../air/icons";
export { ClipboardFormats, ClipboardTransferMode } from "../../display/constants";
