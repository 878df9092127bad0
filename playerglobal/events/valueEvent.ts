import { register } from "../kernel/register";
import { accessor, type Conversion } from "./conversions";
import { Event } from "./Event";

/** A member and constructor argument: its name, type, default, and whether programs may write it. */
type Column = readonly [
  name: string,
  type: Conversion<unknown>,
  initial?: unknown,
  access?: "readonly",
];
type Columns = readonly Column[];

type Values<C extends Columns> = { -readonly [I in keyof C]?: ReturnType<C[I][1]> };
type Fixed<C extends Columns> = Extract<C[number], readonly [string, unknown, unknown, "readonly"]>;
type Members<C extends Columns> = {
  [M in Exclude<C[number], Fixed<C>> as M[0]]: ReturnType<M[1]>;
} & { readonly [M in Fixed<C> as M[0]]: ReturnType<M[1]> };

interface ValueEventClass<C extends Columns> {
  new (
    type: string,
    bubbles?: boolean,
    cancelable?: boolean,
    ...values: Values<C>
  ): Event & Members<C>;
  readonly prototype: Event & Members<C>;
  readonly name: string;
}

interface Options {
  /** Whether the text form tells the event phase; most do. */
  readonly showsPhase?: boolean;
}

/**
 * Makes an event class that does nothing but carry values: from its constants and the table of its
 * members come the constructor, the accessors, `clone` and the text form.
 */
export function valueEvent<const K extends object, const C extends Columns>(
  qualifiedName: string,
  constants: K,
  columns: C,
  { showsPhase = true }: Options = {},
): ValueEventClass<C> & K {
  const className = qualifiedName.slice(qualifiedName.lastIndexOf(":") + 1);
  const members = columns.map(([name]) => name);
  const shown = [
    "type",
    "bubbles",
    "cancelable",
    ...(showsPhase ? ["eventPhase"] : []),
    ...members,
  ];

  class ValueEvent extends Event {
    constructor(type: string, bubbles = false, cancelable = false, ...values: unknown[]) {
      super(type, bubbles, cancelable);
      for (const [i, [name, convert, initial]] of columns.entries()) {
        Reflect.set(this, `_${name}`, convert(values[i] === undefined ? initial : values[i]));
      }
    }

    override clone(): Event {
      const values = members.map((name) => Reflect.get(this, name));
      return new ValueEvent(this.type, this.bubbles, this.cancelable, ...values);
    }

    override toString(): string {
      return this.formatToString(className, ...shown);
    }
  }
  for (const [name, convert, , access] of columns) {
    const member = accessor(`_${name}`, access === "readonly" ? undefined : convert);
    Object.defineProperty(ValueEvent.prototype, name, member);
  }
  Object.defineProperty(ValueEvent, "name", { value: className });
  register(ValueEvent, qualifiedName);
  return Object.assign(ValueEvent, constants) as unknown as ValueEventClass<C> & K;
}
