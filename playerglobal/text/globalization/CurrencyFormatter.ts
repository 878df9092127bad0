/*
 * Writes amounts of money in a locale's manner and reads them back. Two strings are unpacked at
 * load time into a table from region to currency code, which gives a new formatter its currency
 * and tells parsing which codes exist. Writing is left to the platform's number formatting;
 * reading finds the number first and then takes the text beside it as the code.
 */
import { AS3Object } from "../../kernel/AS3Object";
import { RangeError } from "../../kernel/errors/topLevel";
import { uint } from "../../kernel/numbers";
import { register } from "../../kernel/register";
import type { Vector$String } from "../../language/vector/typedVectors";
import { LocaleService } from "./LocaleService";
import { NumberSettings } from "./NumberSettings";
import { readNumber } from "./readNumber";

/** Currencies with the regions that share them. */
const SHARED =
  "EUR:ADATAXBEBLCYDEEEESFIFRGFGPGRIEITLUMCMEMFMQMTNLPMPTRESISKSMTFVAYT " +
  "USD:ASBQECFMGUIOMHMPPRPWTCTLUMUSVGVI XCD:AGAIDMGDKNLCMSVC AUD:AUCCCXHMKINFNRTV " +
  "XOF:BFBJCIGWMLNESNTG XAF:CFCGCMGAGQTD NZD:CKNUNZPNTK GBP:GBGGGSIMJE ANG:ANCWSX NOK:BVNOSJ " +
  "DKK:DKFOGL XPF:NCPFWF CHF:CHLI MAD:EHMA ILS:ILPS";
/** Those of one region, whose name they begin with. */
const OWN =
  "AED AFN ALL AMD AOA ARS AWG AZN BAM BBD BDT BGN BHD BIF BMD BND BOB BRL BSD BTN BWP BYR BZD CAD " +
  "CDF CLP CNY COP CRC CUP CVE CZK DJF DOP DZD EGP ERN ETB FJD FKP GEL GHS GIP GMD GNF GTQ GYD HKD " +
  "HNL HRK HTG HUF IDR INR IQD IRR ISK JMD JOD JPY KES KGS KHR KMF KPW KRW KWD KYD KZT LAK LBP LKR " +
  "LRD LSL LTL LVL LYD MDL MGA MKD MMK MNT MOP MRO MUR MVR MWK MXN MYR MZN NAD NGN NIO NPR OMR PAB " +
  "PEN PGK PHP PKR PLN PYG QAR RON RSD RUB RWF SAR SBD SCR SDG SEK SGD SHP SLL SOS SRD STD SVC SYP " +
  "SZL THB TJS TMT TND TOP TRY TTD TWD TZS UAH UGX UYU UZS VEF VND VUV WST YER ZAR ZMK ZWL";

/**
 * The first two letters of a code are its region: "CAD" is entered under CA.
 */
const currencies = new Map(OWN.split(" ").map((code) => [code.slice(0, 2), code]));
for (const row of SHARED.split(" ")) {
  const [code, regions] = row.split(":");
  // Regions are written without gaps and cut into pairs: "CHF:CHLI" enters CHF under both CH and
  // LI.
  for (const region of regions.match(/../g)!) currencies.set(region, code);
}
const codes = new Set(currencies.values());

/** An amount found in a text. */
export class CurrencyParseResult extends AS3Object {
  static {
    register(CurrencyParseResult, "zovir.globalization::CurrencyParseResult");
  }

  /**
   * The defaults, NaN and no symbol, stand for a text that could not be read.
   */
  constructor(
    private readonly _value = Number.NaN,
    private readonly _symbol = "",
  ) {
    super();
  }

  get value(): number {
    return this._value;
  }

  get currencyString(): string {
    return this._symbol;
  }
}

/** Writes and reads amounts of money as a locale does. */
export class CurrencyFormatter extends NumberSettings {
  negativeCurrencyFormat: uint = uint(0);
  positiveCurrencyFormat: uint = uint(0);
  private _code: string;
  private _symbol: string;

  static {
    register(CurrencyFormatter, "zovir.globalization::CurrencyFormatter");
  }

  constructor(requestedLocaleIDName: string) {
    super(requestedLocaleIDName);
    // "de-AT" gives AT and so EUR. Without a hyphen indexOf answers -1 and the whole name is
    // looked up; "de" is no key, so the currency is USD.
    const region = this._locale.slice(this._locale.indexOf("-") + 1);
    this._code = currencies.get(region) ?? "USD";
    const zero = { style: "currency", currency: this._code, maximumFractionDigits: 0 } as const;
    // Formats a zero and strips digits, separators and spaces, so that "0 €" leaves "€".
    this._symbol = (0).toLocaleString(this._locale, zero).replace(/[.,\s\d]/g, "");
  }

  static getAvailableLocaleIDNames(): Vector$String {
    return LocaleService._namesFor(Intl.NumberFormat);
  }

  get currencyISOCode(): string {
    return this._code;
  }

  get currencySymbol(): string {
    return this._symbol;
  }

  setCurrency(currencyISOCode: string, currencySymbol: string): void {
    // Neither value is checked against the table, so a code set here need not be one that parse
    // accepts.
    this._code = currencyISOCode;
    this._symbol = currencySymbol;
  }

  /** The symbol is the locale's for the code. */
  format(value: number, withCurrencySymbol = false): string {
    return this._format(Number(value), {
      style: "currency",
      currency: this._code,
      currencyDisplay: withCurrencySymbol ? "symbol" : "code",
    });
  }

  formattingWithCurrencySymbolIsSafe(requestedISOCode: string): boolean {
    return this.parse(requestedISOCode).currencyString === requestedISOCode;
  }

  /** Currencies are known by their codes alone. */
  parse(inputString: string): CurrencyParseResult {
    return this._guard(
      () => this._read(inputString),
      () => new CurrencyParseResult(),
    );
  }

  private _read(text: string): CurrencyParseResult {
    // If there is no number to unpack, this throws, and the guard in parse answers with the empty
    // result.
    const { value, start, end } = readNumber(text, this._locale)!;
    // Direction marks are invisible but would spoil both the test for the sign and the lookup of
    // the code, so they go with the spaces.
    const before = text.slice(0, start).replace(/[\s\u200e\u200f\u061c]/g, "");
    const isNegative = /^[-\u2212]/.test(before);
    // The code may stand on either side, and the front wins. In "-12 USD" only the sign stands
    // before the number, so the code is read behind it, and the result is -12 with USD.
    const code =
      before.slice(Number(isNegative)) || text.slice(end).replace(/[\s\u200e\u200f]/g, "");
    // No code at all is accepted and gives an empty currencyString; a sign such as "$" is not in
    // the table and makes the whole text unreadable.
    if (code !== "" && !codes.has(code)) throw new RangeError(code);
    return new CurrencyParseResult(isNegative ? -value : value, code);
  }
}
