export { HTMLHost } from "../../air/HTMLHost";
export { HTMLLoader } from "../../air/HTMLLoader";
export {
  ControlInitializationError,
  HTMLBitmap,
  HTMLHistoryItem,
  HTMLPDFCapability,
  HTMLSWFCapability,
  HTMLWindowCreateOptions,
} from "../../air/htmlRecords";
