import type { InteractiveObject } from "../display/InteractiveObject";
import { definition } from "../kernel/definitions";
import { declareInterface } from "../kernel/register";
import type { ClassObject } from "../kernel/types";
import { as, strict, type TypeOf } from "../kernel/typeTests";

/** Makes a value of a member's type of whatever a program hands over. */
export type Conversion<T> = (value: unknown) => T;

/** For texts that have a default; a value of another type becomes null all the same. */
export function text(value: unknown): string {
  return as(value, String) as string;
}

export function textOrNull(value: unknown): string | null {
  return as(value, String);
}

export function arrayOrNull(value: unknown): unknown[] | null {
  return strict(value, Array as unknown as ClassObject<unknown[]>);
}

export function anything(value: unknown): unknown {
  return value ?? null;
}

/** Guards a member whose class lives in a room above; it is found by its name. */
export function instanceOf<T extends object>(name: string): Conversion<T | null> {
  return (value) => {
    if (value === null || value === undefined) return null;
    return strict(value, (definition(name) as TypeOf<T> | null) ?? declareInterface<T>(name));
  };
}

export const interactive = instanceOf<InteractiveObject>("zovir.display::InteractiveObject");

/** Gives a class public members that convert what is written to the underscored field behind them. */
export function convertOnWrite<T extends object, K extends keyof T>(
  cls: ClassObject<T>,
  members: { readonly [M in K]: Conversion<T[M]> },
): void {
  for (const [name, convert] of Object.entries<Conversion<unknown>>(members)) {
    Object.defineProperty(cls.prototype, name, accessor(`_${name}`, convert));
  }
}

/** Without a conversion the member can only be read. */
export function accessor(field: string, convert?: Conversion<unknown>): PropertyDescriptor {
  type Fields = Record<string, unknown>;
  return {
    configurable: true,
    get(this: Fields) {
      return this[field];
    },
    set:
      convert &&
      function (this: Fields, value: unknown) {
        this[field] = convert(value);
      },
  };
}
