import { Namespace, QName } from "./names";
import type { XMLNode } from "./XMLNode";

export function binding(prefix: string | undefined, uri: string): Namespace {
  const namespace = new Namespace(uri);
  namespace.prefix = prefix;
  namespace.uri = uri;
  return namespace;
}

/** Bound everywhere, and declared nowhere. */
export const XML_NAMESPACE = binding("xml", "http://www.w3.org/XML/1998/namespace");

/** The prefix that an attribute like "xmlns:p" declares, "" for "xmlns"; null for all others. */
export function declaredPrefix(name: string): string | null {
  if (name === "xmlns") return "";
  return name.startsWith("xmlns:") ? name.slice(6) : null;
}

/** The namespace bound to a prefix here or further up. */
export function findNamespace(node: XMLNode, prefix: string): Namespace | null {
  for (let at: XMLNode | null = node; at !== null; at = at.parent) {
    const found = at.namespaces.find((namespace) => namespace.prefix === prefix);
    if (found) return found;
  }
  return prefix === "xml" ? XML_NAMESPACE : null;
}

export function namespacesInScope(node: XMLNode): Namespace[] {
  const found = new Map<string, Namespace>();
  for (let at: XMLNode | null = node; at !== null; at = at.parent) {
    for (const namespace of at.namespaces) {
      const prefix = namespace.prefix ?? "";
      if (!found.has(prefix)) found.set(prefix, namespace);
    }
  }
  return [...found.values()];
}

/** The full name for a text like "p:level" in an element, or null when the prefix is bound nowhere. */
export function resolveName(node: XMLNode, text: string): QName | null {
  const colon = text.indexOf(":");
  if (colon < 0) return new QName(text);
  const namespace = findNamespace(node, text.slice(0, colon));
  return namespace && new QName(namespace, text.slice(text.lastIndexOf(":") + 1));
}

/** Declares a namespace on an element, in place of one with the same prefix. */
export function declare(node: XMLNode, namespace: Namespace): void {
  const { prefix } = namespace;
  if (!node.isElement || prefix === null || (prefix === "" && node.name?.uri === "")) return;
  const others = node.namespaces.filter((known) => known.prefix !== prefix);
  const place = node.namespaces.findIndex((known) => known.prefix === prefix);
  others.splice(place < 0 ? others.length : place, 0, namespace);
  node.namespaces = others;
  // A name that stood for the old URI must not turn to the new one.
  for (const named of [node, ...node.attributes]) {
    const { name } = named;
    if (name && name.prefix === prefix) named.name = new QName(name.uri, name.localName);
  }
}

/** Removes a declaration here and in all descendants, unless names here are written with it. */
export function undeclare(node: XMLNode, namespace: Namespace): void {
  const isUsed = [node, ...node.attributes].some(
    ({ name }) => name?.__getNamespace(node.namespaces) === namespace,
  );
  if (isUsed) return;
  node.namespaces = node.namespaces.filter((known) =>
    namespace.prefix ? !known.__equals(namespace) : known.uri !== namespace.uri,
  );
  for (const child of node.children) if (child.isElement) undeclare(child, namespace);
}

/** Moves the name of an element or attribute into a namespace. */
export function setNamespace(node: XMLNode, namespace: Namespace): void {
  if (node.name === null || !(node.isElement || node.kind === "attribute")) return;
  node.name = new QName(namespace, node.name.localName);
  const element = node.isElement ? node : node.parent;
  if (element) declare(element, namespace);
}
