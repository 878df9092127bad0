export { ClipboardFormats, ClipboardTransferMode } from "../../display/constants";
