import { AS3Object } from "../../kernel/AS3Object";
import { define } from "../../kernel/definitions";
import { In } from "../../kernel/iteration";
import { register } from "../../kernel/register";

type Reviver = (this: unknown, key: string, value: unknown) => unknown;
type Holder = Record<string, unknown>;

/** Hands every value of parsed JSON text to a function, which may replace it, innermost first. */
export class Walker extends AS3Object {
  static {
    register(Walker, "Walker");
  }

  constructor(readonly reviver: Reviver) {
    super();
  }

  /** Answers what becomes of the holder's member. */
  walk(holder: object, key: unknown): unknown {
    const name = String(key);
    const value = (holder as Holder)[name];
    if (Array.isArray(value)) {
      const { length } = value;
      for (let i = 0; i < length; i++) this._replace(value, String(i));
    } else if (typeof value === "object" && value !== null) {
      for (const member of In(value)) this._replace(value, String(member));
    }
    return this.reviver.call(holder, name, value);
  }

  private _replace(holder: object, key: string): void {
    const value = this.walk(holder, key);
    if (value === undefined) delete (holder as Holder)[key];
    // An assignment would change the prototype by a member of that name.
    else Object.defineProperty(holder, key, { value, ...ordinary });
  }
}

const ordinary = { configurable: true, enumerable: true, writable: true } as const;

/** Whether a fault of the old player with this number is imitated: none is. */
export function bugzilla(_number?: number): boolean {
  return false;
}

export function watson(_number?: number): boolean {
  return false;
}

define("bugzilla", bugzilla);
define("watson", watson);
