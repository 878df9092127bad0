import { register } from "../kernel/register";
import { accessor, type Conversion } from "./conversions";
import { Event } from "./Event";

/**
 * A member: its name, type and default. Programs may be let to read it only, or see nothing of it. A
 * variable takes what is written as it is; one that is unset, or constant, has no argument to set it.
 */
type Column = readonly [
  name: string,
  type: Conversion<unknown>,
  initial?: unknown,
  access?: "readonly" | "hidden" | "variable" | "unset" | "constant",
];
type Columns = readonly Column[];
type With<A extends Column[3]> = readonly [string, unknown, unknown, A];

/** The constructor's arguments behind `cancelable`, in the order of the table. */
export type Values<C extends Columns> = {
  -readonly [I in keyof C]?: C[I] extends With<"unset" | "constant">
    ? undefined
    : ReturnType<C[I][1]>;
};
type Fixed<C extends Columns> = Extract<C[number], With<"readonly" | "constant">>;
type Hidden<C extends Columns> = Extract<C[number], With<"hidden">>;
type Members<C extends Columns> = {
  [M in Exclude<C[number], Fixed<C> | Hidden<C>> as M[0]]: ReturnType<M[1]>;
} & { readonly [M in Fixed<C> as M[0]]: ReturnType<M[1]> };
/** Where the members are kept, for the runtime, which hands over what fits. */
type Fields<C extends Columns> = { [M in C[number] as `_${M[0]}`]: ReturnType<M[1]> };

/** `Event` as the base of a class that `addMembers` completes. */
type Carrier<C extends Columns> = Omit<typeof Event, "prototype"> & {
  new (type: string, bubbles?: boolean, cancelable?: boolean): Event & Members<C> & Fields<C>;
  readonly prototype: Event & Members<C> & Fields<C>;
};

/** Tells the compiler of the members in a table. */
export function carrierOf<const C extends Columns>(_columns: C): Carrier<C> {
  return Event as unknown as Carrier<C>;
}

type EventClass = new (
  type: string,
  bubbles: boolean,
  cancelable: boolean,
  ...values: never[]
) => Event;

const isVariable = (access: Column[3]): boolean =>
  access === "variable" || access === "unset" || access === "constant";

/** Gives an event class the accessors of its members. */
export function addMembers(cls: { readonly prototype: object }, columns: Columns): void {
  for (const [name, convert, , access] of columns) {
    if (access === "hidden" || isVariable(access)) continue;
    const member = accessor(`_${name}`, access === "readonly" ? undefined : convert);
    Object.defineProperty(cls.prototype, name, member);
  }
}

/**
 * Gives an event class `clone` and the text form, from the members that its constructor takes behind
 * `cancelable`. The text shows them with the phase, unless other names are given.
 */
export function describeEvent(
  cls: EventClass,
  className: string,
  names: readonly string[],
  shown: readonly string[] = ["eventPhase", ...names],
): void {
  const methods = {
    clone(this: Event): Event {
      const values = names.map((name) => Reflect.get(this, name) ?? Reflect.get(this, `_${name}`));
      return new cls(this.type, this.bubbles, this.cancelable, ...(values as never[]));
    },
    toString(this: Event): string {
      return this.formatToString(className, "type", "bubbles", "cancelable", ...shown);
    },
  };
  for (const [name, value] of Object.entries(methods)) {
    Object.defineProperty(cls.prototype, name, { value, configurable: true, writable: true });
  }
}

/** Adds the place on the stage, which is computed, behind the one in the target. */
export const withStagePlace = (names: readonly string[]): string[] =>
  names.flatMap((name) => (name === "localY" ? [name, "stageX", "stageY"] : name));

export const namesOf = (columns: Columns): string[] => columns.map(([name]) => name);

/** Pooled events are filled with every move of the pointer: their tables are read once. */
const fieldsOfTables = new WeakMap<Columns, readonly string[]>();

function fieldsOf(columns: Columns): readonly string[] {
  let fields = fieldsOfTables.get(columns);
  if (fields === undefined) {
    fields = columns.map(([name, , , access]) => (isVariable(access) ? name : `_${name}`));
    fieldsOfTables.set(columns, fields);
  }
  return fields;
}

/** Fills the members with the values, as far as there are some, and with their defaults. */
export function setValues(event: Event, columns: Columns, values: readonly unknown[]): void {
  const fields = fieldsOf(columns);
  for (let i = 0; i < columns.length; i++) {
    const [, convert, initial] = columns[i];
    const value = values[i] === undefined ? initial : values[i];
    (event as unknown as Record<string, unknown>)[fields[i]] = convert(value);
  }
}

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
  /** The type of events that are made without one. */
  readonly type?: string;
  /** Methods that are those of plain events: their copies and their texts lack the values. */
  readonly inherits?: readonly ("clone" | "toString")[];
}

/** Makes an event class that does nothing but carry values, from its constants and its table. */
export function valueEvent<const K extends object, const C extends Columns>(
  qualifiedName: string,
  constants: K,
  columns: C,
  options: Options & { readonly type: string },
): ValueEventClass<C> & (new () => Event & Members<C>) & K;
export function valueEvent<const K extends object, const C extends Columns>(
  qualifiedName: string,
  constants: K,
  columns: C,
  options?: Options,
): ValueEventClass<C> & K;
export function valueEvent(
  qualifiedName: string,
  constants: object,
  columns: Columns,
  { showsPhase = true, type: usualType = "", inherits = [] }: Options = {},
): object {
  const className = qualifiedName.slice(qualifiedName.lastIndexOf(":") + 1);
  const names = namesOf(columns.filter(([, , , access]) => access !== "unset"));

  class ValueEvent extends Event {
    constructor(type = usualType, bubbles = false, cancelable = false, ...values: unknown[]) {
      super(type, bubbles, cancelable);
      setValues(this, columns, values);
    }
  }
  addMembers(ValueEvent, columns);
  describeEvent(ValueEvent, className, names, showsPhase ? undefined : names);
  for (const method of inherits) Reflect.deleteProperty(ValueEvent.prototype, method);
  Object.defineProperty(ValueEvent, "name", { value: className });
  register(ValueEvent, qualifiedName);
  return Object.assign(ValueEvent, constants);
}
