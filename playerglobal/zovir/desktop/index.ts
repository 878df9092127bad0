export { Icon, InteractiveIcon, SystemTrayIcon } from "../../air/icons";
export { ClipboardFormats, ClipboardTransferMode } from "../../display/constants";
