export { Clipboard } from "../../air/desktop/Clipboard";
export {
  DockIcon,
  NativeDragManager,
  NativeWindowIcon,
  NotificationType,
  SystemIdleMode,
} from "../../air/desktop/desktop";
export { NativeDragActions, NativeDragOptions } from "../../air/desktop/dragOptions";
export { Icon, InteractiveIcon, SystemTrayIcon } from "../../air/desktop/icons";
export { InvokeEventReason, NativeApplication } from "../../air/desktop/NativeApplication";
export { NativeProcess, NativeProcessStartupInfo } from "../../air/desktop/processes";
export { Updater } from "../../air/desktop/updates";
export { FilePromiseWrapper } from "../../air/files/FilePromiseWrapper";
export { FilePromiseManager, IFilePromise, MacFilePromiseWrapper } from "../../air/files/promises";
export { JSClipboard } from "../../air/html/JSClipboard";
export { ClipboardFormats, ClipboardTransferMode } from "../../display/constants";
