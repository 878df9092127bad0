/*
 * Checks the formatters, the collator and the case tools against the browser's own Intl results,
 * for a dozen locales, and then against fixed examples. The first group writes values and reads
 * them back, so that writing and parsing must agree with each other. The later tests cover how
 * locale names are resolved, how styles choose fields, which settings change the output, and how
 * failures show in lastOperationStatus.
 */
import { describe, expect, test } from "vitest";
import { Vector$String } from "../../language/vector/typedVectors";
import { Collator } from "./Collator";
import { CurrencyFormatter } from "./CurrencyFormatter";
import { DateTimeFormatter } from "./DateTimeFormatter";
import { LocaleID } from "./LocaleID";
import { NumberFormatter } from "./NumberFormatter";
import { StringTools } from "./StringTools";

const LOCALES = "en-US en-IN de-DE de-CH fr-FR es-ES ru-RU pl-PL ar-EG ja-JP sv-SE pt-BR".split(
  " ",
);

describe.for(LOCALES)("%s", (locale) => {
  test("numbers are written as by the browser, and read again", () => {
    const formatter = new NumberFormatter(locale);
    const options = { minimumFractionDigits: 2, maximumFractionDigits: 2 };
    for (const value of [0, 1.5, -3, 999.99, 1234, -1234567.89, 12345678901]) {
      const text = formatter.formatNumber(value);
      expect(text).toBe(new Intl.NumberFormat(locale, options).format(value));
      // The "x " in front moves the number to index 2, so its end, which is exclusive, lies at the
      // length of the text plus 2.
      const { startIndex, endIndex, ...rest } = formatter.parse(`x ${text} y`);
      expect([formatter.parseNumber(text), endIndex, rest]).toEqual([value, text.length + 2, rest]);
      expect(startIndex).toBe(2);
    }
  });

  test("so are amounts, with their currency", () => {
    const formatter = new CurrencyFormatter(locale);
    const { currencyISOCode: currency } = formatter;
    const options = { style: "currency", currency, minimumFractionDigits: 2 } as const;
    expect(formatter.format(1234.5, true)).toBe(
      new Intl.NumberFormat(locale, options).format(1234.5),
    );
    for (const value of [1234567.5, -20]) {
      const { value: found, currencyString } = formatter.parse(formatter.format(value));
      expect([found, currencyString]).toEqual([value, currency]);
    }
  });

  test("words are sorted and dates written as by the browser", () => {
    // Locales disagree on these words: Swedish puts "ä" and "ö" after "z", while German sorts them
    // with "a" and "o".
    const words = ["zebra", "Ärger", "ähnlich", "Zoo", "öl", "ab10", "ab9", "éa", "eb", "łza"];
    const collator = new Collator(locale);
    expect([...words].sort(collator.compare)).toEqual(
      [...words].sort(new Intl.Collator(locale).compare),
    );
    const formatter = new DateTimeFormatter(locale, "short", "none");
    // Late in the evening of 29 February in UTC it is already 1 March in zones further east, so a
    // date written in local time would differ there.
    const date = new Date(Date.UTC(2024, 1, 29, 23, 5));
    expect(formatter.formatUTC(date)).toBe(date.toLocaleDateString(locale, { timeZone: "UTC" }));
  });
});

// Each row holds the locale, the text, the value, and the start and exclusive end. "1,5" in en-US
// gives 1.5 because a single digit cannot be a group, and "12.50" in de-DE gives 12.5 because the
// last group needs three digits. "- 3" shows that one space may follow the sign.
test.for<[string, string, number, number, number]>([
  ["en-US", "x 1,234,567.5 y", 1234567.5, 2, 13],
  ["en-US", "1,5", 1.5, 0, 3],
  ["de-DE", "1.234,56", 1234.56, 0, 8],
  ["de-DE", "12.50", 12.5, 0, 5],
  ["fr-FR", "a 1 234,56", 1234.56, 2, 10],
  ["en-US", "3 apples, 4 pears", 3, 0, 1],
  ["en-US", "- 3", -3, 0, 3],
])("%s reads %s", ([locale, text, value, start, end]) => {
  const { value: found, startIndex, endIndex } = new NumberFormatter(locale).parse(text);
  expect([found, startIndex, endIndex]).toEqual([value, start, end]);
});

test("what cannot be done is told by the status", () => {
  const numbers = new NumberFormatter("en-US");
  expect(numbers.parse("none").startIndex).toBe(2147483647);
  expect(numbers.lastOperationStatus).toBe("errorCodeUnknown");
  expect(new CurrencyFormatter("en-US").parse("$12").value).toBeNaN();
  const collator = new Collator("en-US");
  expect(collator.compare(null!, null!)).toBe(0);
  expect(collator.lastOperationStatus).toBe("errorCodeUnknown");
  const tools = new StringTools("tr-TR");
  // Turkish has a dotted capital for "i", and null comes back as it was given.
  expect([tools.toUpperCase("i"), tools.toLowerCase(null!)]).toEqual(["İ", null]);
});

test("locales are found by what is known of them", () => {
  const actual = (name: string): string => new StringTools(name).actualLocaleIDName;
  // An underscore counts as a hyphen, a missing region is filled in, and a script is dropped. The
  // last three names lead to the first offered locale, en-US.
  expect(["fr_CA", "de", "zh-Hant-TW", "i-default", "?", null!].map(actual)).toEqual(
    "fr-CA de-DE zh-TW en-US en-US en-US".split(" "),
  );
  // Both lists are compared in resolved form: "de-DE" meets "de", "en" meets "en-US", and "it" has
  // no partner and drops out. The answer keeps the spelling of the second list and the order of
  // the first.
  const want = Vector$String.from(["de-DE", "it", "en"]);
  const have = Vector$String.from(["en-US", "de"]);
  expect([...LocaleID.determinePreferredLocales(want, have)]).toEqual(["de", "en-US"]);
});

test("styles choose the fields of a date; names are the device's", () => {
  const formatter = new DateTimeFormatter("en-US");
  const start = new Date(0);
  expect(formatter.formatUTC(start)).toMatch(/Thursday, January 1, 1970.* 12:00:00\sAM/);
  formatter.setDateTimeStyles("none", "short");
  expect(formatter.formatUTC(start)).toMatch(/^12:00\sAM$/);
  // "custom" brings back the long date style that the constructor set by default, although "none"
  // was set in between.
  formatter.setDateTimeStyles("custom", "none");
  expect(formatter.formatUTC(start)).toBe("Thursday, January 1, 1970");
  expect([...formatter.getWeekdayNames("shortAbbreviation")].join()).toBe(
    "Sun,Mon,Tue,Wed,Thu,Fri,Sat",
  );
  expect(formatter.getMonthNames()[11]).toBe("December");
});

test("settings reach the formatter, or are only kept", () => {
  const numbers = new NumberFormatter("en-US");
  // Only useGrouping shows in the result: the separator and the negative sign are stored, but the
  // locale's own are written.
  Object.assign(numbers, { useGrouping: false, groupingSeparator: "'", negativeSymbol: "~" });
  expect([numbers.formatNumber(-1234.567), numbers.formatInt(2.7)]).toEqual(["-1234.57", "2.00"]);
  Object.assign(numbers, { useGrouping: true, fractionalDigits: 0 });
  // As an unsigned 32-bit number, -1 wraps to 4294967295.
  expect(numbers.formatUint(-1)).toBe("4,294,967,295");

  const amounts = new CurrencyFormatter("fr-FR");
  amounts.setCurrency("USD", "dollars");
  expect(amounts.currencySymbol).toBe("dollars");
  expect(amounts.format(1, true)).toContain("$US");
  const isSafe = (code: string) => amounts.formattingWithCurrencySymbolIsSafe(code);
  expect(["USD", ""].map(isSafe)).toEqual([false, true]);

  const collator = new Collator("en-US");
  // Only the sign of a comparison matters, so it is reduced to -1, 0 or 1. At first "a10" sorts
  // before "a9" by characters; numericComparison turns that round, and ignoreCase makes "e" and
  // "É" equal.
  const signs = () =>
    [
      ["e", "É"],
      ["a10", "a9"],
    ].map(([a, b]) => Math.sign(collator.compare(a, b)));
  expect(signs()).toEqual([-1, -1]);
  Object.assign(collator, { ignoreCase: true, numericComparison: true });
  expect(signs()).toEqual([0, 1]);
});

test("a date without any field is a plain date, and one that is none is told by the status", () => {
  const formatter = new DateTimeFormatter("en-US", "none", "none");
  // The pattern has no effect on the text that is written.
  formatter.setDateTimePattern("yyyy");
  expect(formatter.formatUTC(new Date(0))).toBe("1/1/1970");
  expect([formatter.format(new Date(Number.NaN)), formatter.lastOperationStatus]).toEqual([
    "Invalid Date",
    "errorCodeUnknown",
  ]);
  expect(() => formatter.format(null!)).toThrow(expect.objectContaining({ name: "TypeError" }));
});
