export { Clipboard } from "../../air/desktop/Clipboard";
export {
  NativeDragActions,
  NativeDragManager,
  NativeDragOptions,
} from "../../air/desktop/dragging";
export {
  DockIcon,
  Icon,
  InteractiveIcon,
  NativeWindowIcon,
  NotificationType,
  SystemTrayIcon,
} from "../../air/desktop/icons";
export {
  InvokeEventReason,
  NativeApplication,
  SystemIdleMode,
} from "../../air/desktop/NativeApplication";
export { NativeProcess, NativeProcessStartupInfo } from "../../air/desktop/processes";
export { Updater } from "../../air/desktop/updates";
export { FilePromiseWrapper } from "../../air/files/FilePromiseWrapper";
export { FilePromiseManager, IFilePromise, MacFilePromiseWrapper } from "../../air/files/promises";
export { JSClipboard } from "../../air/html/JSClipboard";
export { ClipboardFormats, ClipboardTransferMode } from "../../display/constants";
