import { toText } from "../../kernel/conversions";
import type { Content } from "./edit";
import { Selection } from "./Selection";
import type { XMLNode } from "./XMLNode";

/** The key under which an `XML` or `XMLList` holds its nodes: no child or attribute can bear it. */
export const CORE = Symbol("core");

/** The nodes of an `XML` or `XMLList`, or null for any other value. */
export function nodesOf(value: unknown): readonly XMLNode[] | null {
  const core = (value as { [CORE]?: unknown } | null | undefined)?.[CORE];
  return core instanceof Selection ? core.items.slice() : null;
}

export function contentOf(value: unknown): Content {
  return nodesOf(value) ?? toText(value) ?? "";
}
