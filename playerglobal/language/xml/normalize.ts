import { settings } from "./settings";
import { isCdata } from "./text";
import type { XMLNode } from "./XMLNode";

/** Joins neighbouring texts and drops empty ones, here and below. */
export function normalize(node: XMLNode): void {
  const { children } = node;
  for (let i = 0; i < children.length; i++) {
    const child = children[i];
    if (child.isElement) normalize(child);
    if (child.kind !== "text") continue;
    for (let next = children[i + 1]; joins(next); next = children[i + 1]) {
      child.value += next.value;
      next.detach();
    }
    if (!isEmpty(child.value)) continue;
    child.detach();
    i--;
  }
}

/** A CDATA section stays apart from the text before it. */
function joins(next: XMLNode | undefined): next is XMLNode {
  return next?.kind === "text" && !isCdata(next.value);
}

function isEmpty(text: string): boolean {
  return (settings.ignoreWhitespace ? text.trim() : text) === "";
}
