import { registerFunctions } from "../../kernel/register";
import type { ClassObject } from "../../kernel/types";

const aliasOfClass = new Map<ClassObject, string>();
const classOfAlias = new Map<string, ClassObject>();

/** Objects of the class are written with the alias, and the alias is read as that class. */
export function registerClassAlias(alias: unknown, cls: ClassObject): void {
  const name = String(alias);
  aliasOfClass.set(cls, name);
  classOfAlias.set(name, cls);
}

export function getAliasByClass(cls: ClassObject): string | undefined {
  return aliasOfClass.get(cls);
}

export function getClassByAlias(alias: unknown): ClassObject | undefined {
  return classOfAlias.get(String(alias));
}

registerFunctions("zovir.net", { registerClassAlias, getAliasByClass, getClassByAlias });
