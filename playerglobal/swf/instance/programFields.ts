import { declaredFields } from "../../kernel/defaults";
import { symbolFactory } from "../symbolFactory";

/** Fields of the runtime's own classes that programs set through the interface. */
const SETTINGS: ReadonlySet<string> = new Set([
  "__tabEnabled",
  "__tabIndex",
  "__focusRect",
  "_doubleClickEnabled",
  "_contextMenu",
  "_tabChildren",
  "_buttonMode",
  "_useHandCursor",
  "_soundTransform",
  "enabled",
  "trackAsMenu",
  "useHandCursor",
  "soundTransform",
]);

/** What an object has from the runtime, though its class may be the program's. */
interface RuntimePart {
  /** The prototype of the runtime's class. */
  readonly table: object;
  readonly fields: ReadonlySet<string>;
  /** With the values that they have in new objects. */
  readonly settings: readonly (readonly [key: string, value: unknown])[];
}

/** By the prototypes of the objects. */
const runtimeParts = new WeakMap<object, RuntimePart>();

function runtimePartOf(object: object): RuntimePart {
  const own: object = Object.getPrototypeOf(object);
  let part = runtimeParts.get(own);
  if (part === undefined) {
    const runtime = symbolFactory.classes?.own;
    let table = own;
    while (runtime && !runtime.has(table.constructor as never)) {
      const base: object | null = Object.getPrototypeOf(table);
      if (base === null) break;
      table = base;
    }
    const fields = declaredFields(table);
    const settings = fields.filter((key) => SETTINGS.has(key));
    part = {
      table,
      fields: new Set(fields),
      settings: settings.map((key) => [key, Reflect.get(own, key)]),
    };
    runtimeParts.set(own, part);
  }
  return part;
}

/** Fields of the program: those that its class declares and those that it just sets. */
export function programFields(object: object): string[] {
  const { fields } = runtimePartOf(object);
  return Object.keys(object).filter((key) => !fields.has(key));
}

/** Gives a field the value that it has in a new object, which for undeclared ones is none. */
function resetField(object: object, key: string): void {
  const value: unknown = Reflect.get(Object.getPrototypeOf(object), key);
  if (value === undefined) Reflect.deleteProperty(object, key);
  else Reflect.set(object, key, value);
}

/** Leaves nothing in the fields of an object of what the program has put there. */
export function resetFields(object: object): void {
  for (const key of programFields(object)) resetField(object, key);
  for (const [key, value] of runtimePartOf(object).settings) {
    if (Reflect.get(object, key) !== value) Reflect.set(object, key, value);
  }
}

/**
 * A clip has its children as fields of their names. Names come from files: one that the runtime uses
 * itself, as "mask" or "__proto__", leads to no field.
 */
export function setNamedChild(clip: object, name: string, child: object): void {
  if (!(name in runtimePartOf(clip).table)) Reflect.set(clip, name, child);
}

export function clearNamedChild(clip: object, name: string | null, child: object): void {
  if (name === null || name in runtimePartOf(clip).table || !Object.hasOwn(clip, name)) return;
  if (Reflect.get(clip, name) === child) resetField(clip, name);
}
