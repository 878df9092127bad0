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
export {
  ContentElement,
  GraphicElement,
  TextElement,
} from "../../../text/engine/lines/ContentElement";
export { GroupElement } from "../../../text/engine/lines/GroupElement";
export { TextBlock } from "../../../text/engine/lines/TextBlock";
export {
  EastAsianJustifier,
  SpaceJustifier,
  TextJustifier,
} from "../../../text/engine/lines/TextJustifier";
export { TextLine } from "../../../text/engine/lines/TextLine";
export { TextLineMirrorRegion } from "../../../text/engine/lines/TextLineMirrorRegion";
export { TabStop } from "../../../text/engine/TabStop";
