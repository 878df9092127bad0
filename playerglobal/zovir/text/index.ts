export {
  FontStyle,
  FontType,
  TextFieldAutoSize,
  TextFieldType,
  TextFormatAlign,
} from "../../text/constants";
export { TextField } from "../../text/field/TextField";
export { Font } from "../../text/font/Font";
export { StaticText } from "../../text/StaticText";
export { StyleSheet } from "../../text/StyleSheet";
export {
  StageText,
  StageTextClearButtonMode,
  StageTextInitOptions,
} from "../../text/stageText/StageText";
export { StageTextImpl } from "../../text/stageText/StageTextImpl";
export { TextFormat } from "../../text/TextFormat";
export { TextSnapshot } from "../../text/TextSnapshot";
