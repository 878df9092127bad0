import { sort } from "../../kernel/arraySort";
import { Error } from "../../kernel/errors/Error";
import { messageOf } from "../../kernel/errors/messages";
import { RangeError } from "../../kernel/errors/topLevel";
import { int, uint } from "../../kernel/numbers";
import { register } from "../../kernel/register";

/** What a vector keeps of the browser's array; `Array` itself promises other results. */
interface ArrayMembers<T>
  extends Pick<
    T[],
    | "join"
    | "indexOf"
    | "lastIndexOf"
    | "includes"
    | "find"
    | "findIndex"
    | "forEach"
    | "every"
    | "some"
    | "fill"
    | "keys"
    | "values"
    | "entries"
    | typeof Symbol.iterator
  > {
  length: number;
  [index: number]: T;
  concat(...vectors: readonly unknown[]): this;
  pop(): T | undefined;
  push(...values: readonly T[]): number;
  reverse(): this;
  shift(): T | undefined;
  slice(start?: number, end?: number): this;
  splice(start?: number, count?: number, ...items: readonly T[]): this;
  unshift(...values: readonly T[]): number;
}
const ArrayBase = Array as unknown as new <T>(length: number) => ArrayMembers<T>;

type VectorClass<V> = new (length?: number, fixed?: boolean) => V;
type Callback<T, R> = (element: T, index: number, vector: Vector$any<T>) => R;

/** Kept under a symbol, so that a for-in loop lists elements only. */
const FIXED = Symbol("fixed");
const LARGEST_FILLED = 2 ** 28;
const LAST_POSITION = 0xffffff;
const ALL = 0xffffffff;

/**
 * The vector of untyped elements, and base of the typed ones. A vector is a browser array: typed
 * code reads and writes `vector[i]`. Whatever comes in through a method is converted by
 * `__convert`, which each typed class replaces.
 */
export class Vector$any<T = unknown> extends ArrayBase<T> {
  private [FIXED]!: boolean;

  /**
   * While true, the methods refuse to change the length.
   *
   * [internal]
   */
  declare fixed: boolean;

  /** What new slots hold; typed classes set it on their prototype. */
  declare readonly __default: T | undefined;

  static {
    Object.defineProperty(this.prototype, FIXED, { value: false, writable: true });
    Object.defineProperty(this.prototype, "fixed", {
      configurable: true,
      get(this: Vector$any) {
        return this[FIXED];
      },
      set(this: Vector$any, value: unknown) {
        this[FIXED] = Boolean(value);
      },
    });
    register(this, "__AS3__.vec::Vector$any", { plain: true });
  }

  constructor(length: uint = 0, fixed = false) {
    super(uint(length));
    if (this.length > 0 && this.__default !== undefined) {
      if (this.length > LARGEST_FILLED) throw new Error(messageOf(1000), 1000);
      this.fill(this.__default);
    }
    if (fixed) this.fixed = true;
  }

  static create<V extends Vector$any>(this: VectorClass<V>, ...values: readonly unknown[]): V {
    return adopt(this, [...values]);
  }

  /** Turns the given array itself into a vector of this class. */
  static from<V extends Vector$any>(this: VectorClass<V>, array: unknown): V {
    // biome-ignore lint/complexity/noArguments: nothing is refused in other words than undefined.
    if (arguments.length === 0) throw new Error(messageOf(1112, 0), 1112);
    if (!Array.isArray(array)) refuse(array, this);
    return adopt(this, array);
  }

  /** Makes a value fit to be stored; `owner` is the object on which the storing was asked for. */
  __convert(value: unknown, _owner: object): T {
    return value as T;
  }

  /** `insertAt` alone takes its element as any method takes a parameter. */
  __convertParameter(value: unknown): T {
    return this.__convert(value, this);
  }

  override concat(...vectors: readonly unknown[]): this {
    const own = this.constructor as VectorClass<this>;
    for (const vector of vectors) if (!(vector instanceof own)) refuse(vector, own);
    return super.concat(...vectors);
  }

  filter(callback: Callback<T, unknown>, receiver: unknown = null): this {
    const result = this._empty();
    const { length } = this;
    for (let i = 0; i < length; i++) {
      const element = this[i];
      if (callback.call(receiver, element, i, this)) result[result.length] = element;
    }
    return result;
  }

  insertAt(index: int, element: T): void {
    const at = int(index);
    const value = this.__convertParameter(element);
    this._refuseIfFixed();
    super.splice(at, 0, value);
  }

  map(callback: Callback<T, unknown>, receiver: unknown = null): this {
    const result = this._empty();
    const { length } = this;
    for (let i = 0; i < length; i++) {
      result[i] = this.__convert(callback.call(receiver, this[i], i, this), this);
    }
    return result;
  }

  override pop(): T | undefined {
    this._refuseIfFixed();
    return super.pop();
  }

  override push(...values: readonly T[]): uint {
    this._refuseIfFixed();
    for (const value of values) this[this.length] = this.__convert(value, this);
    return this.length;
  }

  removeAt(index: int): T | undefined {
    const at = int(index);
    this._refuseIfFixed();
    return super.splice(at, 1)[0];
  }

  // The browser's own does it all; here it is seen as a method of vectors.
  override reverse(): this {
    return super.reverse();
  }

  override shift(): T | undefined {
    this._refuseIfFixed();
    return super.shift();
  }

  /** Without an end it copies up to position 16777215, as the interface has it. */
  override slice(start: int = 0, end: int = LAST_POSITION): this {
    const from = this.__clamp(int(start), this.length);
    return super.slice(from, Math.max(from, this.__clamp(int(end), this.length)));
  }

  /**
   * Takes a compare function or sort options. With `RETURNINDEXEDARRAY` the answer is an array of
   * positions, which the type does not tell.
   */
  sort(by?: ((a: T, b: T) => number) | number): this {
    const elements = this as unknown as T[];
    const sorted = typeof by === "function" ? sort(elements, by) : sort(elements, null, by);
    return sorted as unknown as this;
  }

  override splice(start?: int, count: uint = ALL, ...items: readonly T[]): this {
    const removed = uint(count);
    this._refuseIfFixed();
    if (start === undefined) return this._empty();
    return super.splice(start, removed, ...this._converted(items));
  }

  override unshift(...values: readonly T[]): uint {
    this._refuseIfFixed();
    return super.unshift(...this._converted(values));
  }

  private _empty(): this {
    return new (this.constructor as VectorClass<this>)();
  }

  private _converted(values: readonly unknown[]): T[] {
    return values.map((value) => this.__convert(value, this));
  }

  private _refuseIfFixed(): void {
    if (this[FIXED]) throw new Error(messageOf(1126), 1126);
  }

  __clamp(value: number, length: uint): uint {
    if (value < 0) return Math.max(0, value + length);
    return uint(Math.min(value, length));
  }

  // The index protocol, which dictionaries and byte arrays answer as well.

  __has(index: int): boolean {
    const at = int(index);
    return at >= 0 && at < this.length;
  }

  __get(index: int): T {
    return this[int(index)];
  }

  __set(index: int, value: unknown): T {
    const at = int(index);
    if (at >= this.length || at < 0) this._checkAppend(at);
    const stored = this.__convert(value, this);
    this[at] = stored;
    return stored;
  }

  private _checkAppend(index: int): void {
    const { length } = this;
    if (index !== length) throw new RangeError(messageOf(1125, index, length), 1125);
    this._refuseIfFixed();
  }

  __delete(_index: int): boolean {
    return true;
  }

  __preinc(index: int): T {
    return this.__set(index, (this.__get(index) as number) + 1);
  }

  __predec(index: int): T {
    return this.__set(index, (this.__get(index) as number) - 1);
  }

  __postinc(index: int): T {
    const before = this.__get(index);
    this.__set(index, (before as number) + 1);
    return before;
  }

  __postdec(index: int): T {
    const before = this.__get(index);
    this.__set(index, (before as number) - 1);
    return before;
  }

  // The forms for keys that may be functions; an index never is.

  __has__F(index: int): boolean {
    return this.__has(index);
  }

  __get__F(index: int): T {
    return this.__get(index);
  }

  __set__F(index: int, value: unknown): T {
    return this.__set(index, value);
  }

  __delete__F(index: int): boolean {
    return this.__delete(index);
  }

  __preinc__F(index: int): T {
    return this.__preinc(index);
  }

  __predec__F(index: int): T {
    return this.__predec(index);
  }

  __postinc__F(index: int): T {
    return this.__postinc(index);
  }

  __postdec__F(index: int): T {
    return this.__postdec(index);
  }
}

function adopt<V extends Vector$any>(cls: VectorClass<V>, array: unknown[]): V {
  const vector = Object.setPrototypeOf(array, cls.prototype) as V;
  if (vector.fixed) vector.fixed = false;
  for (let i = 0; i < array.length; i++) array[i] = vector.__convert(array[i], cls);
  return vector;
}

function refuse(value: unknown, cls: object): never {
  const name = (cls as { __className: string }).__className.replace("::", ".");
  throw new Error(messageOf(1034, String(value), name), 1034);
}
