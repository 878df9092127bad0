import type { ClassObject } from "../../kernel/types";

/** What an encoding tells about a class. */
export interface Traits {
  readonly cls: ClassObject;
  /** Public members that every instance has and that can be read and written. */
  readonly names: readonly string[];
  readonly dynamic: boolean;
}

const PLAIN: Traits = { cls: Object, names: [], dynamic: true };

type Members = Record<string, unknown>;

export function traitsOf(value: object): Traits {
  const cls = registeredClass(value);
  if (cls === Object) return PLAIN;
  const dynamic = "__dynamic" in value;
  const fields = Object.keys(value).filter(
    (name) => isPublic(name) && (!dynamic || name in cls.prototype),
  );
  return { cls, names: [...fields, ...accessorNames(cls)], dynamic };
}

/** Names that were put on the object itself, beside what its class declares. */
export function dynamicNames(value: object): string[] {
  const names = Object.keys(value);
  const cls = registeredClass(value);
  if (cls === Object) return names;
  if (!("__dynamic" in value) && !Array.isArray(value)) return [];
  return names.filter((name) => isPublic(name) && !(name in cls.prototype));
}

/**
 * A stored name may be "__proto__", which a plain assignment would take for the prototype. Arrays have
 * their length from their elements.
 */
export function storeMember(target: object, name: string, value: unknown): void {
  if (name === "length" && Array.isArray(target)) return;
  if (name !== "__proto__") {
    (target as Members)[name] = value;
    return;
  }
  const member = { value, writable: true, enumerable: true, configurable: true };
  Object.defineProperty(target, name, member);
}

function registeredClass(value: object): ClassObject {
  let table: object | null = Object.getPrototypeOf(value);
  if (table === Object.prototype || table === Array.prototype) return Object;
  while (table !== null && table !== Object.prototype) {
    if (Object.hasOwn(table, "constructor") && Object.hasOwn(table.constructor, "__className")) {
      return table.constructor;
    }
    table = Object.getPrototypeOf(table);
  }
  return Object;
}

function accessorNames(cls: ClassObject): string[] {
  const names = new Set<string>();
  for (let table: object | null = cls.prototype; table; table = Object.getPrototypeOf(table)) {
    if (table === Object.prototype) break;
    for (const [name, member] of Object.entries(Object.getOwnPropertyDescriptors(table))) {
      if (member.get && member.set && isPublic(name)) names.add(name);
    }
  }
  return [...names];
}

function isPublic(name: string): boolean {
  return !name.startsWith("_");
}
