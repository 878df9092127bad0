export {
  BreakOpportunity,
  CFFHinting,
  DigitCase,
  DigitWidth,
  FontLookup,
  FontPosture,
  FontWeight,
  JustificationStyle,
  Kerning,
  LigatureLevel,
  LineJustification,
  RenderingMode,
  TabAlignment,
  TextBaseline,
  TextLineCreationResult,
  TextLineValidity,
  TextRotation,
  TypographicCase,
} from "../../../text/engine/constants";
export { ElementFormat } from "../../../text/engine/ElementFormat";
export { FontDescription } from "../../../text/engine/FontDescription";
export { FontMetrics } from "../../../text/engine/FontMetrics";
export { TabStop } from "../../../text/engine/TabStop";
