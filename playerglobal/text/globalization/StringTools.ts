/*
 * Changes case with the locale-aware string methods, each inside the inherited _guard, so that a
 * failure hands back the text as it came and shows in the status.
 */
import { register } from "../../kernel/register";
import type { Vector$String } from "../../language/vector/typedVectors";
import { LocaleService } from "./LocaleService";

/** Changes the case of texts by the rules of a language. */
export class StringTools extends LocaleService {
  static {
    register(StringTools, "zovir.globalization::StringTools");
  }

  static getAvailableLocaleIDNames(): Vector$String {
    // Null asks for the whole list of offered locales, unfiltered.
    return LocaleService._namesFor(null);
  }

  toLowerCase(s: string): string {
    return this._guard(
      () => s.toLocaleLowerCase(this._locale),
      () => s,
    );
  }

  toUpperCase(s: string): string {
    return this._guard(
      () => s.toLocaleUpperCase(this._locale),
      () => s,
    );
  }
}
