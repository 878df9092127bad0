export {
  ControlInitializationError,
  HTMLBitmap,
  HTMLHistoryItem,
  HTMLPDFCapability,
  HTMLSWFCapability,
  HTMLWindowCreateOptions,
} from "../../air/htmlRecords";
