export {
  PaperSize,
  PrintJob,
  PrintJobOptions,
  PrintJobOrientation,
  PrintMethod,
  PrintUIOptions,
} from "../../air/printing";
