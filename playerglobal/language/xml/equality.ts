/*
 * Walks two trees in step, pairing children by position and attributes by local name; namespaces
 * and prefixes play no part.
 */
import type { XMLNode } from "./XMLNode";

/** Whether two trees hold the same, whatever the order of their attributes. */
export function areEqual(a: XMLNode, b: XMLNode): boolean {
  return (
    a.kind === b.kind &&
    a.localName === b.localName &&
    a.value === b.value &&
    a.attributes.length === b.attributes.length &&
    a.children.length === b.children.length &&
    a.attributes.every((attribute) => hasAttribute(b, attribute)) &&
    a.children.every((child, i) => areEqual(child, b.children[i]))
  );
}

function hasAttribute(node: XMLNode, { localName, value }: XMLNode): boolean {
  // A missing attribute yields undefined, which equals no string, so even an empty value needs its
  // counterpart.
  return node.attributes.find((other) => other.localName === localName)?.value === value;
}
