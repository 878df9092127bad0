export { HTMLHost } from "../../air/HTMLHost";
export { HTMLLoader } from "../../air/HTMLLoader";
export { HTMLPopupWindow } from "../../air/HTMLPopupWindow";
export {
  ControlInitializationError,
  HTMLBitmap,
  HTMLHistoryItem,
  HTMLPDFCapability,
  HTMLSWFCapability,
  HTMLWindowCreateOptions,
} from "../../air/htmlRecords";
export { ResourceLoader } from "../../air/ResourceLoader";
export {
  __HTMLScriptArray,
  __HTMLScriptFunction,
  __HTMLScriptObject,
} from "../../air/scriptBridge";
