import { AS3Object } from "../../kernel/AS3Object";
import { register } from "../../kernel/register";
import { Vector$String } from "../../language/vector/typedVectors";
import { LastOperationStatus } from "./constants";

const FALLBACK = "en-US";

/** The locales that programs are offered. Others that the browser knows are taken as well. */
const LOCALES =
  "en-US ar-EG bg-BG ca-ES cs-CZ da-DK de-AT de-CH de-DE el-GR en-AU en-CA en-GB en-IE en-IN en-NZ " +
  "en-ZA es-AR es-ES es-MX et-EE fi-FI fr-BE fr-CA fr-CH fr-FR he-IL hi-IN hr-HR hu-HU id-ID it-CH " +
  "it-IT ja-JP ko-KR lt-LT lv-LV nb-NO nl-BE nl-NL pl-PL pt-BR pt-PT ro-RO ru-RU sk-SK sl-SI sr-RS " +
  "sv-SE th-TH tr-TR uk-UA vi-VN zh-CN zh-HK zh-TW";

/** A part of the browser's locale data. */
interface Service {
  supportedLocalesOf(locales: string[]): string[];
}

export class GlobalizationLocales {
  static readonly LOCALES = LOCALES.split(" ");

  static {
    register(GlobalizationLocales, "zovir.__native.utils::GlobalizationLocales", { plain: true });
  }

  /** Always of the form "language-REGION"; what the browser does not know becomes the first one. */
  static getActualLocaleIDName(supported: readonly string[], requested: string | null): string {
    try {
      const { language, region } = new Intl.Locale(requested!.replaceAll("_", "-")).maximize();
      const id = `${language}-${region}`;
      if (region && Intl.NumberFormat.supportedLocalesOf([id]).length > 0) return id;
    } catch {
      // Not the name of a locale.
    }
    return supported[0] ?? FALLBACK;
  }
}

/** What the classes of this package have in common: a locale, and how the last operation went. */
export class LocaleService extends AS3Object {
  private readonly _requested: string;
  protected readonly _locale: string;
  protected _status: string = LastOperationStatus.NO_ERROR;

  static {
    register(LocaleService, "zovir.__native.utils::LocaleService");
  }

  constructor(requestedLocaleIDName: string) {
    super();
    this._requested = requestedLocaleIDName;
    this._locale = GlobalizationLocales.getActualLocaleIDName(
      GlobalizationLocales.LOCALES,
      requestedLocaleIDName,
    );
  }

  get requestedLocaleIDName(): string {
    return this._requested;
  }

  get actualLocaleIDName(): string {
    return this._locale;
  }

  get lastOperationStatus(): string {
    return this._status;
  }

  /** Programs are told of failures by the status alone. */
  protected _guard<T>(operation: () => T, fallback: () => T): T {
    try {
      const result = operation();
      this._status = LastOperationStatus.NO_ERROR;
      return result;
    } catch {
      this._status = LastOperationStatus.ERROR_CODE_UNKNOWN;
      return fallback();
    }
  }

  protected static _namesFor(service: Service | null): Vector$String {
    const { LOCALES: all } = GlobalizationLocales;
    return Vector$String.from(service === null ? [...all] : service.supportedLocalesOf(all));
  }
}
