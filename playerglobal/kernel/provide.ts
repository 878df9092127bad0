import { declareDefaults } from "./defaults";
import { register } from "./register";
import { packageRecord, publish } from "./sections";
import type { ClassObject } from "./types";

type Members = Record<string, unknown>;

interface Provided {
  readonly provide: readonly string[];
  readonly package: readonly object[];
}

/**
 * For scripts that define classes at run time: a class that is assigned to a provided name of its
 * package is registered by that.
 */
export function provide(names?: string | readonly string[]): Provided | undefined {
  if (names === undefined) return undefined;
  const list = typeof names === "string" ? [names] : names;
  return { provide: list, package: [...new Set(list.map(awaitClass))] };
}

function awaitClass(name: string): object {
  const path = name.replace(/^global\./, "").split(".");
  const member = path.pop()!;
  const packageName = path.join(".");
  const record = packageRecord(packageName);
  Object.defineProperty(record, member, {
    enumerable: true,
    configurable: true,
    get: () => undefined,
    set(cls: unknown) {
      Object.defineProperty(record, member, { value: cls, writable: true });
      if (typeof cls !== "function") return;
      register(cls, packageName === "" ? member : `${packageName}::${member}`);
    },
  });
  return record;
}

/** Ends the section of the provided classes: from now on, reading one runs its static initialisers. */
export function initialize(provided: Provided | undefined): void {
  for (const record of provided?.package ?? []) {
    for (const [member, value] of Object.entries(record)) {
      if (typeof value === "function" && Object.hasOwn(value, "__className")) {
        publish(record, member, value.__className);
      }
    }
  }
}

/** Declares the start values of a class's fields. */
export function declareFields(cls: ClassObject, defaults: Readonly<Members>): void {
  declareDefaults(cls.prototype, Object.entries(defaults));
  for (const [key, value] of Object.entries(defaults)) {
    Object.defineProperty(cls.prototype, key, { value, writable: true, configurable: true });
  }
}

/** Moves the members of one record to another one beside it, which then stands for both. */
export function mapping(holder: unknown, from: string, to: string): void {
  if (typeof holder !== "object" || holder === null) return;
  const records = holder as Record<string, Members | undefined>;
  const source = records[from];
  if (typeof source !== "object") return;
  records[to] ??= {};
  Object.defineProperties(records[to], Object.getOwnPropertyDescriptors(source));
  Object.defineProperty(records, from, { value: records[to], writable: true, configurable: true });
}
