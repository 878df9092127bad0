export { Collator } from "../../text/globalization/Collator";
export { CurrencyFormatter, CurrencyParseResult } from "../../text/globalization/CurrencyFormatter";
export {
  CollatorMode,
  DateTimeNameContext,
  DateTimeNameStyle,
  DateTimeStyle,
  LastOperationStatus,
  NationalDigitsType,
} from "../../text/globalization/constants";
export { DateTimeFormatter } from "../../text/globalization/DateTimeFormatter";
export { LocaleID } from "../../text/globalization/LocaleID";
export { NumberFormatter, NumberParseResult } from "../../text/globalization/NumberFormatter";
export { StringTools } from "../../text/globalization/StringTools";
