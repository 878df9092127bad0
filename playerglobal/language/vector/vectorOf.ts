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

export interface TypedVectorClass<T> {
  readonly prototype: Vector$any<T>;
  new (length?: number, fixed?: boolean): Vector$any<T>;
  create(...values: readonly unknown[]): Vector$any<T>;
  /** Turns the given array itself into a vector of this class. */
  from(array: unknown): Vector$any<T>;
}

/** The vector class of an element type; its name spells "a.b::C" as "a_DOT_b_DOT_C". */
export function vectorOf<T>(element: string, type: ElementType<T>): TypedVectorClass<T> {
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
  return Typed;
}

function getOrDefault<T>(this: Vector$any<T>, index: number): T {
  return this[int(index)] ?? (this.__default as T);
}
