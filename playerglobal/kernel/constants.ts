import { AS3Object } from "./AS3Object";
import { register } from "./register";

type Values = Readonly<Record<string, string | number>>;
type Constants<T extends Values> = (new () => object) & Readonly<T>;

/** A class that names the accepted values of a setting. */
export function constants<const T extends Values>(name: string, values: T): Constants<T> {
  class Named extends AS3Object {}
  register(Named, name);
  return Object.assign(Named, values) as unknown as Constants<T>;
}
