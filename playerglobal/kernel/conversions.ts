/** A class that makes an instance of itself from any value, as `XML` does. */
interface ConvertingClass<T> {
  __from(value: unknown): T;
}

/** An explicit conversion. */
export function to(value: unknown, type: StringConstructor): string;
export function to<T>(value: unknown, type: ConvertingClass<T>): T;
export function to(value: unknown, type: StringConstructor | ConvertingClass<unknown>): unknown {
  return type === String ? String(value) : (type as ConvertingClass<unknown>).__from(value);
}

/**
 * What a text variable holds after any value was stored in it: numbers become their text. Members
 * and event arguments take `as(value, String)` instead, which gives null for them.
 */
export function toText(value: unknown): string | null {
  return value === null || value === undefined ? null : String(value);
}
