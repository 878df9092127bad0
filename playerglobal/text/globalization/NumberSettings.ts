import { type int, uint } from "../../kernel/numbers";
import { register } from "../../kernel/register";
import { NationalDigitsType } from "./constants";
import { LocaleService } from "./LocaleService";

/** How numbers are written. Digits after the sign and grouping are ours, the rest is the locale's. */
export class NumberSettings extends LocaleService {
  fractionalDigits: int = 2;
  useGrouping = true;
  // Kept for the program.
  groupingPattern = "3;*";
  digitsType: uint = uint(NationalDigitsType.EUROPEAN);
  decimalSeparator: string;
  groupingSeparator = "\u00a0";
  negativeSymbol = "-";
  leadingZero = true;
  trailingZeros = true;

  static {
    register(NumberSettings, "zovir.__native.utils::NumberSettings");
  }

  constructor(requestedLocaleIDName: string) {
    super(requestedLocaleIDName);
    this.decimalSeparator = (0.5).toLocaleString(this._locale).replace(/[\d\s]/g, "");
  }

  protected _format(value: number, options?: Intl.NumberFormatOptions): string {
    return value.toLocaleString(this._locale, {
      minimumFractionDigits: this.fractionalDigits,
      maximumFractionDigits: this.fractionalDigits,
      // The locale decides how many digits a number has before they are grouped.
      useGrouping: this.useGrouping && undefined,
      ...options,
    });
  }
}
