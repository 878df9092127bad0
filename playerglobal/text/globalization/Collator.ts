/*
 * Compares two texts through the platform's localeCompare, with the locale that the base class
 * holds. The options are built from the public fields at each call, so a changed field counts from
 * the next comparison on.
 */
import type { int } from "../../kernel/numbers";
import { register } from "../../kernel/register";
import type { Vector$String } from "../../language/vector/typedVectors";
import { CollatorMode } from "./constants";
import { LocaleService } from "./LocaleService";

/** Compares texts as readers of a language sort them. */
export class Collator extends LocaleService {
  ignoreCase = false;
  ignoreSymbols = false;
  numericComparison = false;
  // The browser knows no such settings.
  ignoreDiacritics = false;
  ignoreKanaType = false;
  ignoreCharacterWidth = false;

  static {
    register(Collator, "zovir.globalization::Collator");
  }

  constructor(
    requestedLocaleIDName: string,
    private readonly _initialMode: string = CollatorMode.SORTING,
  ) {
    super(requestedLocaleIDName);
  }

  static getAvailableLocaleIDNames(): Vector$String {
    return LocaleService._namesFor(Intl.Collator);
  }

  compare(string1: string, string2: string): int {
    // Any mode but SORTING counts as a search. With numericComparison, "item2" comes before
    // "item10".
    const options: Intl.CollatorOptions = {
      usage: this._initialMode === CollatorMode.SORTING ? "sort" : "search",
      sensitivity: this.ignoreCase ? "base" : "variant",
      numeric: this.numericComparison,
      ignorePunctuation: this.ignoreSymbols,
    };
    // The second function is the fallback. It only tells equal from different: two different texts
    // give 1 in either order, which is no sorting.
    return this._guard(
      () => string1.localeCompare(string2, this._locale, options),
      () => Number(string1 !== string2),
    );
  }

  equals(string1: string, string2: string): boolean {
    // Texts that differ only in what the settings ignore are equal, too, such as "A" and "a" with
    // ignoreCase.
    return this.compare(string1, string2) === 0;
  }
}
