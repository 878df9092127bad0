/*
 * Defines groups of named strings, each under its qualified name; code elsewhere compares and
 * stores the strings, not the keys.
 */
import { constants } from "../kernel/constants";

/**
 * Bold and italic together have a value of their own, not a combination of two.
 */
export const FontStyle = constants("zovir.text::FontStyle", {
  REGULAR: "regular",
  BOLD: "bold",
  ITALIC: "italic",
  BOLD_ITALIC: "boldItalic",
});

export const FontType = constants("zovir.text::FontType", {
  EMBEDDED: "embedded",
  EMBEDDED_CFF: "embeddedCFF",
  DEVICE: "device",
});

export const TextFieldAutoSize = constants("zovir.text::TextFieldAutoSize", {
  NONE: "none",
  LEFT: "left",
  CENTER: "center",
  RIGHT: "right",
});

export const TextFieldType = constants("zovir.text::TextFieldType", {
  DYNAMIC: "dynamic",
  INPUT: "input",
});

export const TextFormatAlign = constants("zovir.text::TextFormatAlign", {
  LEFT: "left",
  RIGHT: "right",
  CENTER: "center",
  JUSTIFY: "justify",
});
