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
export { FilePromiseManager, IFilePromise, MacFilePromiseWrapper } from "../../air/promises";
export { ClipboardFormats, ClipboardTransferMode } from "../../display/constants";
