import type { XML } from "zovir/xml";

/** A value goes on until the next name: texts have blanks in them. */
const PROPERTY = /([\w-]+)=(.*?)(?=\s+[\w-]+=|\s*$)/gs;

/** The properties in a text as "x=10 name=It Will Hold ": name, value, name, value and so on. */
export function fromTextFieldInArray(text: string): string[] {
  return [...text.matchAll(PROPERTY)].flatMap(([, name, value]) => [name, value]);
}

/** The attributes of a node as such a text, without those that are set in another way. */
export function propertiesOf(node: XML, hidden: readonly string[] = []): string {
  const shown = [...node.attributes()].filter((one) => !hidden.includes(String(one.localName())));
  return shown.map((one) => `${one.localName()}=${one.toString()} `).join("");
}

/** Gives a node the attributes of the text and takes away all others but the hidden ones. */
export function setProperties(node: XML, text: string, hidden: readonly string[] = []): void {
  for (const attribute of [...node.attributes()]) {
    const name = String(attribute.localName());
    if (!hidden.includes(name)) delete node[`@${name}`];
  }
  const items = fromTextFieldInArray(text);
  for (let i = 0; i < items.length; i += 2) setProperty(node, items[i], items[i + 1]);
}

export function setProperty(node: XML, name: string, value: string | number): void {
  node[`@${name}`] = String(value) as never;
}

/** Gives a node what an element says of itself now and did not say before. */
export function takeChanges(node: XML, before: XML, now: XML): void {
  for (const attribute of now.attributes()) {
    const name = String(attribute.localName());
    const value = attribute.toString();
    if (value !== before.attribute(name).toString()) setProperty(node, name, value);
  }
}

/** The order of the nodes is that in which the elements are built, the last ones in front. */
export function moveChild(level: XML, from: number, to: number): boolean {
  const nodes = [...level.elements()];
  if (to < 0 || to >= nodes.length) return false;
  const [node] = nodes.splice(from, 1);
  nodes.splice(to, 0, node);
  setChildren(level, nodes);
  return true;
}

export function removeChild(level: XML, index: number): void {
  setChildren(
    level,
    [...level.elements()].filter((_, i) => i !== index),
  );
}

function setChildren(level: XML, nodes: readonly XML[]): void {
  const copies = nodes.map((node) => node.copy());
  while (level.elements().length() > 0) delete level.elements()[0];
  for (const copy of copies) level.appendChild(copy);
}
