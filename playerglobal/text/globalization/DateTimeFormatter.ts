/*
 * Writes a Date as text by merging two sets of Intl fields, one picked by the date style and one
 * by the time style, and lists the names of months and weekdays. The constructor and
 * setDateTimeStyles store the styles, and format and formatUTC read them anew on each call through
 * _formatWith. That method works inside the inherited _guard, so a date that cannot be written
 * changes the status. The lists of names go through namesOf instead, which asks for the language
 * of the device and not for the formatter's locale.
 */
import type { int } from "../../kernel/numbers";
import { register } from "../../kernel/register";
import { Vector$String } from "../../language/vector/typedVectors";
import { Capabilities } from "../../services/Capabilities";
import { DateTimeNameContext, DateTimeNameStyle, DateTimeStyle } from "./constants";
import { LocaleService } from "./LocaleService";

type Fields = Intl.DateTimeFormatOptions;

const longDate: Fields = { weekday: "long", month: "long", year: "numeric", day: "numeric" };
const shortTime: Fields = { hour: "numeric", minute: "numeric" };
const longTime: Fields = { ...shortTime, second: "numeric" };
const { LONG, MEDIUM, SHORT, CUSTOM } = DateTimeStyle;
/**
 * A style without an entry, such as "none", gives undefined here, and spreading undefined adds no
 * fields.
 */
const dateFields: ReadonlyMap<string, Fields> = new Map([
  [LONG, longDate],
  [MEDIUM, longDate],
  [SHORT, { year: "numeric", month: "numeric", day: "numeric" }],
]);
const timeFields: ReadonlyMap<string, Fields> = new Map([
  [LONG, longTime],
  [MEDIUM, longTime],
  [SHORT, shortTime],
]);

/** Writes dates and times as a locale does. */
export class DateTimeFormatter extends LocaleService {
  private _dateStyle: string;
  private _timeStyle: string;
  private _pattern: string | null = null;

  static {
    register(DateTimeFormatter, "zovir.globalization::DateTimeFormatter");
  }

  constructor(
    requestedLocaleIDName: string,
    private readonly _initialDateStyle: string = LONG,
    private readonly _initialTimeStyle: string = LONG,
  ) {
    super(requestedLocaleIDName);
    this._dateStyle = _initialDateStyle;
    this._timeStyle = _initialTimeStyle;
  }

  static getAvailableLocaleIDNames(): Vector$String {
    return LocaleService._namesFor(Intl.DateTimeFormat);
  }

  /** "custom" stands for the style that the formatter was made with. */
  setDateTimeStyles(dateStyle: string, timeStyle: string): void {
    this._dateStyle = dateStyle === CUSTOM ? this._initialDateStyle : dateStyle;
    this._timeStyle = timeStyle === CUSTOM ? this._initialTimeStyle : timeStyle;
  }

  getDateStyle(): string {
    return this._dateStyle;
  }

  getTimeStyle(): string {
    return this._timeStyle;
  }

  /** Kept for the program: the locale knows best. */
  getDateTimePattern(): string | null {
    return this._pattern;
  }

  setDateTimePattern(pattern: string): void {
    this._pattern = pattern;
  }

  format(dateTime: Date): string {
    return this._formatWith(dateTime, {});
  }

  formatUTC(dateTime: Date): string {
    return this._formatWith(dateTime, { timeZone: "UTC" });
  }

  private _formatWith(date: Date, zone: Fields): string {
    // With both styles "none" the fields are empty and Intl falls back to its numeric date: the
    // epoch in UTC is "1/1/1970" for en-US.
    const fields = { ...dateFields.get(this._dateStyle), ...timeFields.get(this._timeStyle) };
    // An invalid date makes Intl throw, so the fallback answers "Invalid Date" and the status
    // tells of the error. A null date throws in the fallback too, and that TypeError reaches the
    // caller.
    return this._guard(
      () => new Intl.DateTimeFormat(this._locale, { ...fields, ...zone }).format(date.getTime()),
      () => date.toLocaleDateString(),
    );
  }

  /** In the language of the device. */
  getMonthNames(
    nameStyle: string = DateTimeNameStyle.FULL,
    _context: string = DateTimeNameContext.STANDALONE,
  ): Vector$String {
    // The first of each month is taken in UTC because namesOf formats in UTC; local time could
    // slip into the month before.
    return namesOf("month", nameStyle, 12, (month) => Date.UTC(2023, month, 1));
  }

  /** From Sunday on. */
  getWeekdayNames(
    nameStyle: string = DateTimeNameStyle.FULL,
    _context: string = DateTimeNameContext.STANDALONE,
  ): Vector$String {
    // 1 January 2023 was a Sunday, so index 0 gives Sunday and index 6, the 7th, gives Saturday.
    return namesOf("weekday", nameStyle, 7, (day) => Date.UTC(2023, 0, 1 + day));
  }

  /** Monday. */
  getFirstWeekday(): int {
    return 1;
  }
}

function namesOf(
  field: "month" | "weekday",
  style: string,
  count: number,
  dateOf: (index: number) => number,
): Vector$String {
  const { LONG_ABBREVIATION, SHORT_ABBREVIATION } = DateTimeNameStyle;
  // Both abbreviations end up as Intl's "short"; any other style gives the full name.
  const isShort = style === LONG_ABBREVIATION || style === SHORT_ABBREVIATION;
  const format = new Intl.DateTimeFormat(Capabilities.language, {
    [field]: isShort ? "short" : "long",
    timeZone: "UTC",
  });
  return Vector$String.from(
    Array.from({ length: count }, (_, index) => format.format(dateOf(index))),
  );
}
