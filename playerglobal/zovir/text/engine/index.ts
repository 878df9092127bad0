export { ContentElement, GraphicElement, TextElement } from "../../../text/engine/ContentElement";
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
export { GroupElement } from "../../../text/engine/GroupElement";
export { TabStop } from "../../../text/engine/TabStop";
export { TextBlock } from "../../../text/engine/TextBlock";
export {
  EastAsianJustifier,
  SpaceJustifier,
  TextJustifier,
} from "../../../text/engine/TextJustifier";
export { TextLine } from "../../../text/engine/TextLine";
export { TextLineMirrorRegion } from "../../../text/engine/TextLineMirrorRegion";
