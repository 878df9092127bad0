import { isXMLName } from "./isXMLName";
import { attributesNamed, childrenNamed, isAttributeName } from "./lookup";
import { Namespace, type QName } from "./names";
import { binding, declare, declaredPrefix, resolveName } from "./namespaces";
import { normalize } from "./normalize";
import { parse } from "./parse";
import { toPlainText } from "./print";
import { newText } from "./text";
import { XMLNode } from "./XMLNode";

/** New content: nodes that move here, or a text. */
export type Content = readonly XMLNode[] | string;

export function contentNodes(content: Content): readonly XMLNode[] {
  return typeof content === "string" ? [parse(content)] : content;
}

export function textOf(content: Content): string {
  return typeof content === "string" ? content : content.map(toPlainText).join("");
}

/* Only elements can be edited: on any other node these functions do nothing. */

/** Answers what is new among the children: a text may have joined the one before it. */
export function append(node: XMLNode, content: Content): readonly XMLNode[] {
  const items = contentNodes(content).map(asChild);
  const last = node.children.findLast((child) => child.isElement);
  // Text among elements gets an element of the same name as the last one.
  const isText = last !== undefined && items.length === 1 && items[0].kind === "text";
  const added = isText ? [elementWith(last.name!, items[0].value)] : items;
  insert(node, added);
  normalize(node);
  return added.filter((child) => child.parent === node);
}

export function prepend(node: XMLNode, content: Content): void {
  insert(node, contentNodes(content), node.children[0]);
  normalize(node);
}

export function insert(
  node: XMLNode,
  items: readonly XMLNode[],
  before: XMLNode | null = null,
): void {
  if (node.isElement) node.insert(items.map(asChild), before);
}

/** An element holds the value of an attribute as text. */
export function asChild(node: XMLNode): XMLNode {
  return node.kind === "attribute" ? newText(node.value) : node;
}

function elementWith(name: QName, text: string): XMLNode {
  const element = new XMLNode("element", name);
  if (text !== "") element.add(newText(text));
  return element;
}

/** Replaces the children of a name where the first of them stands; adds at the end if there is none. */
export function setChildren(node: XMLNode, name: string, content: Content): void {
  if (!node.isElement) return;
  const items = elementsOf(node, name, content);
  if (items) node.replace(childrenNamed(node, name), items.map(asChild));
}

/**
 * New content for the children of a name: a text or the value of an attribute gets an element of that
 * name. Null for a name that XML cannot write: such a write is ignored, so that what is printed can
 * always be read again.
 */
export function elementsOf(
  node: XMLNode,
  name: string,
  content: Content,
): readonly XMLNode[] | null {
  if (name === "*") return contentNodes(content);
  if (typeof content !== "string" && content[0]?.kind !== "attribute") return content;
  const fullName = resolveName(node, name);
  if (!fullName || !isXMLName(fullName.localName)) return null;
  return [elementWith(fullName, textOf(content))];
}

/** An index past the end appends. */
export function replaceAt(node: XMLNode, index: number, items: readonly XMLNode[]): void {
  if (node.isElement) node.replace(node.children.slice(index, index + 1), items.map(asChild));
}

/** Removes the attributes ("@id", "@*") or children ("level", "*") of a name; tells whether any were. */
export function removeNamed(node: XMLNode, name: string): boolean {
  const found = childrenNamed(node, name);
  for (const each of found) each.detach();
  return found.length > 0;
}

/** @param name With or without "@". One that XML cannot write is ignored. */
export function setAttribute(node: XMLNode, name: string, value: string): void {
  if (!node.isElement) return;
  const text = isAttributeName(name) ? name.slice(1) : name;
  const prefix = declaredPrefix(text);
  if (prefix !== null) {
    // Without prefix at all, so that an element outside all namespaces can declare one too.
    declare(node, binding(prefix || undefined, value));
    return;
  }
  const [known] = attributesNamed(node, text);
  if (known) {
    known.value = value;
    return;
  }
  const fullName = resolveName(node, text);
  if (!fullName || !isXMLName(fullName.localName)) return;
  XMLNode.edits++;
  node.add(new XMLNode("attribute", fullName, value));
}

/** Gives the first attribute a value and removes the others. */
export function setOnlyAttribute(node: XMLNode, value: string): void {
  const [first, ...others] = node.attributes;
  if (first) first.value = value;
  for (const other of others) other.detach();
}

/** Texts and comments have no name to change, and a name that XML cannot write is ignored. */
export function rename(node: XMLNode, name: QName): void {
  if (node.name === null || node.kind === "text" || !isXMLName(name.localName)) return;
  XMLNode.edits++;
  node.name = name;
}

export function copy(node: XMLNode): XMLNode {
  const internal = new XMLNode(node.kind, node.name, node.value);
  internal.namespaces = node.namespaces.map((namespace) => new Namespace(namespace));
  for (const each of node.attributes) internal.add(copy(each));
  for (const each of node.children) internal.add(copy(each));
  return internal;
}

/** Gives a tree up: its nodes no longer hold each other. */
export function dispose(node: XMLNode): void {
  for (const each of [...node.attributes, ...node.children]) {
    each.parent = null;
    dispose(each);
  }
  XMLNode.edits++;
  if (node.isElement) node.children.length = node.attributes.length = 0;
}
