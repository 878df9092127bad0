import { int } from "../../kernel/numbers";
import { register } from "../../kernel/register";
import { Vector$any } from "./Vector";

/** How the vectors of one element type differ from `Vector$any`. */
export interface ElementType<T> {
  convert(value: unknown, owner: object): T;
  /** Of the argument of `insertAt`, where it differs from `convert`. */
  convertParameter?(value: unknown): T;
  /** What new slots hold, and what is read where there is nothing. */
  default?: T;
}

declare const element: unique symbol;

/** Vectors of different classes are no substitutes for each other, even with the same elements. */
export type TypedVector<Name extends string, T> = Vector$any<T> & { readonly [element]: Name };

export interface TypedVectorClass<Name extends string, T> {
  readonly prototype: TypedVector<Name, T>;
  new (length?: number, fixed?: boolean): TypedVector<Name, T>;
  create(...values: readonly unknown[]): TypedVector<Name, T>;
  /** Turns the given array itself into a vector of this class. */
  from(array: unknown): TypedVector<Name, T>;
}

/** The vector class of an element type; its name spells "a.b::C" as "a_DOT_b_DOT_C". */
export function vectorOf<Name extends string, T>(
  element: Name,
  type: ElementType<T>,
): TypedVectorClass<Name, T> {
  class Typed extends Vector$any<T> {
    override __convert(value: unknown, owner: object): T {
      return type.convert(value, owner);
    }
  }
  const table = Typed.prototype;
  if (type.convertParameter) table.__convertParameter = type.convertParameter;
  if (type.default !== undefined) {
    Object.defineProperty(table, "__default", { value: type.default });
    table.__get = getOrDefault;
  }
  const name = element.replace("::", ".").replaceAll(".", "_DOT_");
  register(Typed, `__AS3__.vec::Vector$${name}`, { plain: true });
  return Typed as unknown as TypedVectorClass<Name, T>;
}

function getOrDefault<T>(this: Vector$any<T>, index: number): T {
  return this[int(index)] ?? (this.__default as T);
}
