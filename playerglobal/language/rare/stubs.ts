import { TypeError } from "../../kernel/errors/topLevel";
import { register } from "../../kernel/register";

/* What a desktop offers its programs, a page does not have. Most classes for it only give answers. */

type Convert = (value: never) => unknown;
type Properties = Readonly<Record<string, Convert>>;
type Values<F> = { [K in keyof F]: F[K] extends (value: never) => infer V ? V : never };
type RecordClass<B, V> = new (...values: unknown[]) => B & V;
type Base<B> = new (...values: never[]) => B;

/** A class whose constructor takes the values of its properties in order, those of its base first. */
export function record<B extends object, F extends Properties>(
  name: string,
  base: Base<B>,
  properties: F,
): RecordClass<B, Readonly<Values<F>>> {
  return recordClass(name, base, properties, (value, convert) => ({ value: convert(value) }));
}

/** A record whose properties take new values, too. */
export function writableRecord<B extends object, F extends Properties>(
  name: string,
  base: Base<B>,
  properties: F,
): RecordClass<B, Values<F>> {
  return recordClass(name, base, properties, (value, convert) => {
    let current = convert(value);
    return {
      get: () => current,
      set(next: never) {
        current = convert(next);
      },
    };
  });
}

/** Gives a conversion something to start from when a record is made without the value. */
export function initially<V>(initial: unknown, convert: (value: never) => V): (value: never) => V {
  return (value) => convert((value === undefined ? initial : value) as never);
}

function recordClass<B extends object, V>(
  name: string,
  base: Base<B>,
  properties: Properties,
  describe: (value: never, convert: Convert) => PropertyDescriptor,
): RecordClass<B, V> {
  const start = (base as { __valueCount?: number }).__valueCount ?? 0;
  const entries = Object.entries(properties);
  const cls = class extends (base as unknown as new (...values: unknown[]) => object) {
    constructor(...values: unknown[]) {
      super(...values);
      for (const [i, [key, convert]] of entries.entries()) {
        Object.defineProperty(this, key, describe(values[start + i] as never, convert));
      }
    }
  };
  Object.defineProperty(cls, "__valueCount", { value: start + entries.length });
  register(cls, name);
  return cls as unknown as RecordClass<B, V>;
}

interface Answers {
  /** Properties that can only be read, and what they answer. */
  readonly reads?: Readonly<Record<string, unknown>>;
  /** Properties that read as undefined and drop what is written. */
  readonly drops?: string;
  /** Properties that answer the same whatever is written. */
  readonly keeps?: Readonly<Record<string, unknown>>;
  /** Methods and what they answer, whatever the arguments are. */
  readonly returns?: Readonly<Record<string, unknown>>;
  /** What needs the desktop: reading it fails. */
  readonly lacks?: string;
}

/** Gives a prototype its members, or a class its static ones, when all they do is answer. */
export function answer(target: object, { reads, drops, keeps, returns, lacks }: Answers): void {
  const define = (name: string, member: PropertyDescriptor): void => {
    Object.defineProperty(target, name, { configurable: true, ...member });
  };
  for (const [name, value] of Object.entries(reads ?? {})) define(name, { get: () => value });
  for (const name of wordsOf(drops)) define(name, { get() {}, set() {} });
  for (const [name, value] of Object.entries(keeps ?? {})) {
    define(name, { get: () => value, set() {} });
  }
  for (const [name, value] of Object.entries(returns ?? {})) {
    define(name, { value: () => value, writable: true });
  }
  for (const name of wordsOf(lacks)) define(name, { get: () => fail(name) });
}

/** A member whose service does not exist. */
export function fail(member: string): never {
  throw new TypeError(`"${member}" needs a service of the desktop, which a page does not have.`);
}

function wordsOf(list: string | undefined): string[] {
  return list?.split(" ") ?? [];
}
