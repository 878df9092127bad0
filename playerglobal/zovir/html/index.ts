export { HTMLHost } from "../../air/html/HTMLHost";
export { HTMLLoader } from "../../air/html/HTMLLoader";
export { HTMLPopupWindow } from "../../air/html/HTMLPopupWindow";
export {
  ControlInitializationError,
  HTMLBitmap,
  HTMLHistoryItem,
  HTMLPDFCapability,
  HTMLSWFCapability,
  HTMLWindowCreateOptions,
} from "../../air/html/htmlRecords";
export { ResourceLoader } from "../../air/html/ResourceLoader";
export {
  __HTMLScriptArray,
  __HTMLScriptFunction,
  __HTMLScriptObject,
} from "../../air/html/scriptBridge";
