export { Clipboard } from "../../air/Clipboard";
export {
  DockIcon,
  NativeDragManager,
  NativeWindowIcon,
  NotificationType,
  SystemIdleMode,
} from "../../air/desktop";
export { NativeDragActions, NativeDragOptions } from "../../air/dragOptions";
export { FilePromiseWrapper } from "../../air/FilePromiseWrapper";
export { Icon, InteractiveIcon, SystemTrayIcon } from "../../air/icons";
export { JSClipboard } from "../../air/JSClipboard";
export { InvokeEventReason, NativeApplication } from "../../air/NativeApplication";
export { NativeProcess, NativeProcessStartupInfo } from "../../air/processes";
export { FilePromiseManager, IFilePromise, MacFilePromiseWrapper } from "../../air/promises";
export { Updater } from "../../air/updates";
export { ClipboardFormats, ClipboardTransferMode } from "../../display/constants";
