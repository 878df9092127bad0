import { In } from "../kernel/iteration";
import { reflectionHook } from "../kernel/reflectionHook";
import { Dictionary } from "../language/Dictionary";
import { Vector$any } from "../language/vector/Vector";

/**
 * What the page gets for a value of the program: plain objects in place of instances, vectors
 * included. Functions stay callable. An object that is met again, in a circle too, is the same there.
 */
export function toPageValue(value: unknown, made = new Map<object, object>()): unknown {
  if (typeof value !== "object" || value === null) return value;
  const known = made.get(value);
  if (known) return known;
  if (Array.isArray(value) && !(value instanceof Vector$any)) {
    const list: unknown[] = [];
    made.set(value, list);
    for (const element of value) list.push(toPageValue(element, made));
    return list;
  }
  const record: Record<string, unknown> = {};
  made.set(value, record);
  for (const [name, member] of membersOf(value)) record[name] = toPageValue(member, made);
  return record;
}

function membersOf(value: object): (readonly [name: string, member: unknown])[] {
  if (value instanceof Dictionary) return In(value).map((key) => [String(key), value.__get(key)]);
  const names = new Set([...reflectionHook.readableNames(value), ...In(value).map(String)]);
  return Array.from(names, (name) => [name, (value as Record<string, unknown>)[name]]);
}
