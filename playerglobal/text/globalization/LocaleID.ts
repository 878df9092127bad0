import { AS3Object } from "../../kernel/AS3Object";
import { register } from "../../kernel/register";
import { Vector$String } from "../../language/vector/typedVectors";
import { LastOperationStatus } from "./constants";
import { GlobalizationLocales } from "./LocaleService";

const resolve = (id: string | null): string =>
  GlobalizationLocales.getActualLocaleIDName(GlobalizationLocales.LOCALES, id);

/** The parts of a locale's name. */
export class LocaleID extends AS3Object {
  static readonly DEFAULT = "i-default";

  private readonly _parts: readonly string[];

  static {
    register(LocaleID, "zovir.globalization::LocaleID");
  }

  constructor(private readonly _name: string) {
    super();
    this._parts = resolve(_name).split("-");
  }

  /** The name as the program asked for it. */
  get name(): string {
    return this._name;
  }

  get lastOperationStatus(): string {
    return LastOperationStatus.NO_ERROR;
  }

  getLanguage(): string {
    return this._parts[0];
  }

  getRegion(): string {
    return this._parts[1];
  }

  getScript(): string {
    return "Latn";
  }

  getVariant(): string {
    return "";
  }

  getKeysAndValues(): object {
    return {};
  }

  isRightToLeft(): boolean {
    return false;
  }

  /** Those of the second list that the first one wants, in the order in which it wants them. */
  static determinePreferredLocales(
    want: Vector$String,
    have: Vector$String,
    _keyword = "userinterface",
  ): Vector$String {
    const offered = Array.from(have, resolve);
    const found = Array.from(want, (id) => offered.indexOf(resolve(id))).filter((at) => at >= 0);
    return Vector$String.from(found.map((at) => have[at]));
  }
}
