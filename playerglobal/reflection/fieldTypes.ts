import { registeredNameOf } from "../kernel/definitions";
import { reflectionHook } from "../kernel/reflectionHook";
import { getClassInfo } from "./describeType";

/** By class: its fields, and those of its bases, with their types. */
const known = new Map<unknown, ReadonlyMap<string, string>>();

function fieldsOf(cls: object): ReadonlyMap<string, string> {
  const inherited = cls === Function.prototype ? [] : fieldsOf(Object.getPrototypeOf(cls));
  const { tr, pr } = getClassInfo(registeredNameOf(cls) ?? "")?.fa ?? {};
  const own = [pr?.v, pr?.a, tr?.v, tr?.a].flatMap((list) => list ?? []);
  return new Map([...inherited, ...own.map(({ n, t = "*" }) => [n, t] as const)]);
}

// Timelines ask with every child that they place.
reflectionHook.fieldType = ({ constructor }, field) => {
  let fields = known.get(constructor);
  if (fields === undefined) {
    fields = fieldsOf(constructor);
    known.set(constructor, fields);
  }
  return fields.get(field) ?? null;
};
