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
export { TextFormat } from "../../text/TextFormat";
export { TextSnapshot } from "../../text/TextSnapshot";
