/*
 * Writes numbers through the inherited _format and finds them in texts through readNumber, both
 * with the locale that the base class settled on. What parse finds travels in a NumberParseResult,
 * whose NaN value stands for "nothing found".
 */
import { AS3Object } from "../../kernel/AS3Object";
import { int, uint } from "../../kernel/numbers";
import { register } from "../../kernel/register";
import type { Vector$String } from "../../language/vector/typedVectors";
import { LocaleService } from "./LocaleService";
import { NumberSettings } from "./NumberSettings";
import { readNumber } from "./readNumber";

const NOWHERE = 2147483647;

/** A number found in a text. */
export class NumberParseResult extends AS3Object {
  static {
    register(NumberParseResult, "zovir.globalization::NumberParseResult");
  }

  constructor(
    private readonly _value = Number.NaN,
    private readonly _startIndex = NOWHERE,
    private readonly _endIndex = NOWHERE,
  ) {
    super();
  }

  get value(): number {
    return this._value;
  }

  get startIndex(): int {
    // Without a value the index means nothing, so NOWHERE is given whatever was passed in.
    return Number.isNaN(this._value) ? NOWHERE : this._startIndex;
  }

  get endIndex(): int {
    return Number.isNaN(this._value) ? NOWHERE : this._endIndex;
  }
}

/** Writes and reads numbers as a locale does. */
export class NumberFormatter extends NumberSettings {
  negativeNumberFormat: uint = uint(1);

  static {
    register(NumberFormatter, "zovir.globalization::NumberFormatter");
  }

  static getAvailableLocaleIDNames(): Vector$String {
    return LocaleService._namesFor(Intl.NumberFormat);
  }

  formatInt(value: int): string {
    // The conversion comes first: 2.7 becomes 2 and is written "2.00" with the default two
    // fractional digits.
    return this._format(int(value));
  }

  formatUint(value: uint): string {
    return this._format(uint(value));
  }

  formatNumber(value: number): string {
    return this._format(Number(value));
  }

  parse(parseString: string): NumberParseResult {
    return this._guard(
      () => {
        // readNumber answers null when there is no number; taking that apart throws, which _guard
        // turns into the error status and an empty result.
        const { value, start, end } = readNumber(parseString, this._locale)!;
        return new NumberParseResult(value, start, end);
      },
      () => new NumberParseResult(),
    );
  }

  parseNumber(parseString: string): number {
    return this.parse(parseString).value;
  }
}
