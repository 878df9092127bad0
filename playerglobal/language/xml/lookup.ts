import { toText } from "../../kernel/conversions";
import { TypeError } from "../../kernel/errors/topLevel";
import { QName } from "./names";
import { resolveName } from "./namespaces";
import type { NodeKind, XMLNode } from "./XMLNode";

/** The text under which a name is looked up. Names match whatever their namespace. */
export function nameText(name: unknown): string {
  return name instanceof QName ? String(name.localName) : (toText(name) ?? "");
}

export function isAttributeName(name: string): boolean {
  return name.startsWith("@");
}

export function attributeText(name: unknown): string {
  const text = nameText(name);
  return isAttributeName(text) ? text : `@${text}`;
}

/** The position that a text like "0" stands for; null for names. */
export function positionOf(name: string): number | null {
  const mayBeNumber = name.charCodeAt(0) <= "9".charCodeAt(0);
  if (!mayBeNumber) return null;
  const position = Number(name) | 0;
  return String(position) === name ? position : null;
}

function localPart(name: string): string {
  const start = isAttributeName(name) ? 1 : 0;
  return name.slice(Math.max(start, name.lastIndexOf(":") + 1));
}

export function childrenOfKind(node: XMLNode, kind: NodeKind): XMLNode[] {
  return node.children.filter((child) => child.kind === kind);
}

export function instructionsNamed(nodes: readonly XMLNode[], name: string): XMLNode[] {
  return nodes.filter(
    (node) => node.kind === "processing-instruction" && (name === "*" || node.localName === name),
  );
}

/** @param name With or without "@". */
export function attributesNamed(node: XMLNode, name: string): XMLNode[] {
  const wanted = localPart(name);
  if (wanted === "*") return node.attributes.slice();
  return node.attributes.filter((attribute) => attribute.localName === wanted);
}

/** Children of all kinds, or the attributes for a name like "@id". */
export function childrenNamed(node: XMLNode, name: string): XMLNode[] {
  if (isAttributeName(name)) return attributesNamed(node, name);
  const wanted = elementName(name);
  if (wanted === "*") return node.children.slice();
  return node.children.filter((child) => child.localName === wanted);
}

export function elementsNamed(node: XMLNode, name: string): XMLNode[] {
  const wanted = elementName(name);
  return node.children.filter(
    (child) => child.isElement && (wanted === "*" || child.localName === wanted),
  );
}

/** What lies below in document order; for a name like "@id" only the node's own attributes. */
export function descendantsNamed(node: XMLNode, name: string): XMLNode[] {
  if (isAttributeName(name)) return attributesNamed(node, name);
  return collect(node, elementName(name), []);
}

function collect(node: XMLNode, wanted: string, found: XMLNode[]): XMLNode[] {
  for (const child of node.children) {
    const matches = child.isElement
      ? wanted === "*" || child.localName === wanted
      : wanted === "*" && child.kind === "text";
    if (matches) found.push(child);
    collect(child, wanted, found);
  }
  return found;
}

/** All attributes of that name, here and below, in document order. */
export function attributesWithin(node: XMLNode, name: string): XMLNode[] {
  return [node, ...collect(node, "*", [])].flatMap((each) => attributesNamed(each, name));
}

function elementName(name: string): string {
  if (positionOf(name) !== null) throw new TypeError("invalid element name");
  return localPart(name);
}

/** Whether a node has an attribute, or a child element of that namespace too. */
export function hasNamed(node: XMLNode, name: string): boolean {
  const position = positionOf(name);
  if (position !== null) return position === 0;
  if (attributesNamed(node, name).length > 0) return true;
  const wanted = isAttributeName(name) ? null : resolveName(node, name);
  return (
    wanted !== null &&
    node.children.some((child) => child.isElement && child.name!.__matches(wanted))
  );
}
