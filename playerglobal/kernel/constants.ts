import { AS3Object } from "./AS3Object";
import { Error } from "./errors/Error";
import { register } from "./register";

type Values = Readonly<Record<string, string | number>>;
type Constants<T extends Values> = (new () => object) & Readonly<T>;

/** A class that names the accepted values of a setting. */
export function constants<const T extends Values>(name: string, values: T): Constants<T> {
  return named(class extends AS3Object {}, name, values);
}

/** The same, where programs are told that it has no instances. */
export function abstractConstants<const T extends Values>(name: string, values: T): Constants<T> {
  class Abstract extends AS3Object {
    constructor() {
      super();
      throw new Error("Abstract class error");
    }
  }
  return named(Abstract, name, values);
}

function named<T extends Values>(cls: typeof AS3Object, name: string, values: T): Constants<T> {
  register(cls, name);
  return Object.assign(cls, values) as unknown as Constants<T>;
}
