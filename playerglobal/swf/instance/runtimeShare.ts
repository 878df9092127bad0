import { declaredFields } from "../../kernel/defaults";
import { symbolFactory } from "../symbolFactory";

/** What the runtime's own class contributes to an object whose class may be the program's. */
interface RuntimeShare {
  readonly table: object;
  readonly fields: ReadonlySet<string>;
}

const shares = new WeakMap<object, RuntimeShare>();

function shareOf(object: object): RuntimeShare {
  const own: object = Object.getPrototypeOf(object);
  let share = shares.get(own);
  if (share === undefined) {
    const internal = symbolFactory.classes?.internal;
    let table = own;
    while (internal && !internal.has(table.constructor as never)) {
      const base: object | null = Object.getPrototypeOf(table);
      if (base === null) break;
      table = base;
    }
    share = { table, fields: new Set(declaredFields(table)) };
    shares.set(own, share);
  }
  return share;
}

/** Fields of the program: those that its class declares and those that it just sets. */
export function programFields(object: object): string[] {
  const { fields } = shareOf(object);
  return Object.keys(object).filter((key) => !fields.has(key));
}

/** Gives a field the value that it has in a new object, which for undeclared ones is none. */
export function resetField(object: object, key: string): void {
  const table: object = Object.getPrototypeOf(object);
  const value: unknown = Reflect.get(table, key);
  if (value === undefined) Reflect.deleteProperty(object, key);
  else Reflect.defineProperty(object, key, plain(value));
}

export function plain(value: unknown): PropertyDescriptor {
  return { value, writable: true, enumerable: true, configurable: true };
}

/**
 * A clip has its children as fields of their names. Names come from files: one that the runtime uses
 * itself, as "mask" or "__proto__", leads to no field.
 */
export function setNamedChild(clip: object, name: string, child: object): void {
  if (!(name in shareOf(clip).table)) Reflect.set(clip, name, child);
}

export function clearNamedChild(clip: object, name: string | null, child: object): void {
  if (name === null || name in shareOf(clip).table || !Object.hasOwn(clip, name)) return;
  if (Reflect.get(clip, name) === child) resetField(clip, name);
}
