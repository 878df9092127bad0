/*
 * Names the string values that settings and results of the text engine can take, one object for
 * each kind. Other code compares with these objects instead of bare strings: a text block marks
 * its lines with validity values and reports how a line came about, and the dump of a glyph looks
 * at lookup, weight and posture. The rotations also carry a function that turns their names into
 * degrees.
 */
import { constants } from "../../kernel/constants";
import type { uint } from "../../kernel/numbers";

export const BreakOpportunity = constants("zovir.text.engine::BreakOpportunity", {
  AUTO: "auto",
  ANY: "any",
  NONE: "none",
  ALL: "all",
});

export const CFFHinting = constants("zovir.text.engine::CFFHinting", {
  NONE: "none",
  HORIZONTAL_STEM: "horizontalStem",
});

export const DigitCase = constants("zovir.text.engine::DigitCase", {
  DEFAULT: "default",
  LINING: "lining",
  OLD_STYLE: "oldStyle",
});

export const DigitWidth = constants("zovir.text.engine::DigitWidth", {
  DEFAULT: "default",
  PROPORTIONAL: "proportional",
  TABULAR: "tabular",
});

export const FontLookup = constants("zovir.text.engine::FontLookup", {
  DEVICE: "device",
  EMBEDDED_CFF: "embeddedCFF",
});

export const FontPosture = constants("zovir.text.engine::FontPosture", {
  NORMAL: "normal",
  ITALIC: "italic",
});

export const FontWeight = constants("zovir.text.engine::FontWeight", {
  NORMAL: "normal",
  BOLD: "bold",
});

export const JustificationStyle = constants("zovir.text.engine::JustificationStyle", {
  PUSH_IN_KINSOKU: "pushInKinsoku",
  PUSH_OUT_ONLY: "pushOutOnly",
  PRIORITIZE_LEAST_ADJUSTMENT: "prioritizeLeastAdjustment",
});

export const Kerning = constants("zovir.text.engine::Kerning", {
  ON: "on",
  OFF: "off",
  AUTO: "auto",
});

export const LigatureLevel = constants("zovir.text.engine::LigatureLevel", {
  NONE: "none",
  MINIMUM: "minimum",
  COMMON: "common",
  UNCOMMON: "uncommon",
  EXOTIC: "exotic",
});

export const LineJustification = constants("zovir.text.engine::LineJustification", {
  UNJUSTIFIED: "unjustified",
  ALL_BUT_LAST: "allButLast",
  ALL_INCLUDING_LAST: "allIncludingLast",
  ALL_BUT_MANDATORY_BREAK: "allButMandatoryBreak",
});

export const RenderingMode = constants("zovir.text.engine::RenderingMode", {
  NORMAL: "normal",
  CFF: "cff",
});

export const TabAlignment = constants("zovir.text.engine::TabAlignment", {
  START: "start",
  CENTER: "center",
  END: "end",
  DECIMAL: "decimal",
});

export const TextBaseline = constants("zovir.text.engine::TextBaseline", {
  ROMAN: "roman",
  ASCENT: "ascent",
  DESCENT: "descent",
  IDEOGRAPHIC_TOP: "ideographicTop",
  IDEOGRAPHIC_CENTER: "ideographicCenter",
  IDEOGRAPHIC_BOTTOM: "ideographicBottom",
  USE_DOMINANT_BASELINE: "useDominantBaseline",
});

/**
 * A text block picks one whenever it tries to fill a line. COMPLETE means that no content was
 * left, INSUFFICIENT_WIDTH that some was left but none fitted, EMERGENCY that the line ends inside
 * a word.
 */
export const TextLineCreationResult = constants("zovir.text.engine::TextLineCreationResult", {
  SUCCESS: "success",
  EMERGENCY: "emergency",
  COMPLETE: "complete",
  INSUFFICIENT_WIDTH: "insufficientWidth",
});

/**
 * A new line can be made only behind one that is VALID. A search for the first invalid line stops
 * at any other value, STATIC included.
 */
export const TextLineValidity = constants("zovir.text.engine::TextLineValidity", {
  VALID: "valid",
  POSSIBLY_INVALID: "possiblyInvalid",
  INVALID: "invalid",
  STATIC: "static",
});

/**
 * AUTO has no entry here, so it falls to the default of the lookup below.
 */
const DEGREES: Readonly<Record<string, uint>> = {
  rotate0: 0,
  rotate90: 90,
  rotate180: 180,
  rotate270: 270,
};

export const TextRotation = Object.assign(
  constants("zovir.text.engine::TextRotation", {
    ROTATE_0: "rotate0",
    ROTATE_90: "rotate90",
    ROTATE_180: "rotate180",
    ROTATE_270: "rotate270",
    AUTO: "auto",
  }),
  {
    // "rotate90" gives 90; "auto" and names that are not in the table give 0 instead of failing.
    __convertToNumber: (rotation: string): uint => DEGREES[rotation] ?? 0,
  },
);

export const TypographicCase = constants("zovir.text.engine::TypographicCase", {
  DEFAULT: "default",
  TITLE: "title",
  CAPS: "caps",
  SMALL_CAPS: "smallCaps",
  UPPERCASE: "uppercase",
  LOWERCASE: "lowercase",
  CAPS_AND_SMALL_CAPS: "capsAndSmallCaps",
});
