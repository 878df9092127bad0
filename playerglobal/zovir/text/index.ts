export {
  FontStyle,
  FontType,
  TextFieldAutoSize,
  TextFieldType,
  TextFormatAlign,
} from "../../text/constants";
export { TextField } from "../../text/field/TextField";
export { Font } from "../../text/font/Font";
export { StageText, StageTextClearButtonMode, StageTextInitOptions } from "../../text/StageText";
export { StageTextImpl } from "../../text/StageTextImpl";
export { StaticText } from "../../text/StaticText";
export { StyleSheet } from "../../text/StyleSheet";
export { TextFormat } from "../../text/TextFormat";
export { TextSnapshot } from "../../text/TextSnapshot";
