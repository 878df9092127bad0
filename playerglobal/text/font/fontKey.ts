import type { int } from "../../kernel/numbers";

/** A font by its name, and one that belongs to a file also by its id there. */
export function fontHashKey(name: string, id: int | null, hash: string | null): string {
  return id !== null && hash !== null ? `${name}|${id}|${hash}` : name;
}
