import { AS3Object } from "../../kernel/AS3Object";
import type { int } from "../../kernel/numbers";
import { register } from "../../kernel/register";
import { CORE, nodesOf } from "./core";
import * as edit from "./edit";
import { areEqual } from "./equality";
import * as lookup from "./lookup";
import { QName } from "./names";
import { markupOfAll, textOfAll, toPlainText } from "./print";
import { type NamedValues, propertyAccess } from "./propertyAccess";
import { type Find, Selection } from "./Selection";
import type { XML } from "./XML";
import type { XMLList } from "./XMLList";
import type { XMLNode } from "./XMLNode";

/**
 * What `XML` and `XMLList` have in common: a node answers like a list that holds it alone, a list
 * with what it finds in its nodes, joined.
 */
export abstract class XMLQueries extends AS3Object implements NamedValues {
  [position: number]: XML;
  [attribute: `@${string}`]: XMLList;

  readonly [CORE]: Selection;

  static {
    register(this, "zovir.__native.xml::XMLQueries");
  }

  protected constructor(selection: Selection) {
    super();
    this[CORE] = selection;
    const face = new Proxy(this, propertyAccess as ProxyHandler<this>);
    selection.face = face;
    // biome-ignore lint/correctness/noConstructorReturn: children and attributes are properties
    return face;
  }

  length(): int {
    return this[CORE].items.length;
  }

  /** The name of the node; null for a list that does not hold exactly one. */
  name(): QName | null {
    const { items } = this[CORE];
    return items.length === 1 ? nameOf(items[0]) : null;
  }

  /** The element that all the nodes are in, or null. */
  parent(): XML | null {
    const [first, ...others] = this[CORE].items;
    const parent = first?.parent ?? null;
    return parent && others.every((node) => node.parent === parent) ? parent.face : null;
  }

  /** An index selects one of the nodes themselves. */
  child(name: unknown): XMLList {
    const text = lookup.nameText(name);
    const position = lookup.positionOf(text);
    if (position === null) return this[CORE].select(text, lookup.childrenNamed);
    const item = this[CORE].items[position];
    return Selection.createList(item ? new Selection([item], item) : new Selection([]));
  }

  children(): XMLList {
    return this[CORE].select(null, lookup.childrenNamed);
  }

  elements(name: unknown = "*"): XMLList {
    return this[CORE].select(lookup.nameText(name) || "*", lookup.elementsNamed);
  }

  attribute(name: unknown): XMLList {
    return this[CORE].select(lookup.attributeText(name), lookup.attributesNamed);
  }

  attributes(): XMLList {
    return this.attribute("*");
  }

  text(): XMLList {
    return this[CORE].select(null, (node) => lookup.childrenOfKind(node, "text"));
  }

  comments(): XMLList {
    return this[CORE].select(null, (node) => lookup.childrenOfKind(node, "comment"));
  }

  /** In document order. A name like "@id" selects attributes of the nodes themselves only. */
  descendants(name: unknown = "*"): XMLList {
    return this._within(lookup.nameText(name) || "*", lookup.descendantsNamed);
  }

  /** The operator `..`: elements only, or all attributes of a name like "@id". */
  __descendants(name: unknown): XMLList {
    const text = lookup.nameText(name);
    if (lookup.isAttributeName(text)) return this._within(text, lookup.attributesWithin);
    return this._within(text, (node) =>
      lookup.descendantsNamed(node, text).filter((found) => found.isElement),
    );
  }

  private _within(name: string, find: Find): XMLList {
    const found = this[CORE].items.flatMap((node) => find(node, name));
    return Selection.createList(new Selection(found));
  }

  /** The operator `.( )`: the nodes for which the predicate answers true. */
  __filter(predicate: (item: XML) => unknown): XMLList {
    const { items } = this[CORE];
    return Selection.createList(
      new Selection(items.filter((node) => predicate(node.face) === true)),
    );
  }

  /** The texts that `child` would find, joined: the quickest way to read an attribute. */
  child__String(name: unknown): string {
    const text = lookup.nameText(name);
    if (lookup.positionOf(text) !== null) return String(this.child(text));
    return joinTexts(this[CORE].items, text, lookup.childrenNamed);
  }

  descendants__String(name: unknown = "*"): string {
    return joinTexts(this[CORE].items, lookup.nameText(name) || "*", lookup.descendantsNamed);
  }

  override hasOwnProperty(name: unknown): boolean {
    return this.__has(lookup.nameText(name));
  }

  /** Whether no element lies in the nodes. */
  hasSimpleContent(): boolean {
    return this[CORE].items.every(
      (node) =>
        !node.hasElements && node.kind !== "comment" && node.kind !== "processing-instruction",
    );
  }

  hasComplexContent(): boolean {
    return this[CORE].items.some((node) => node.hasElements);
  }

  /** Whether one of the nodes equals another node, or holds just the given text. */
  contains(value: unknown): boolean {
    const { items } = this[CORE];
    const others = nodesOf(value);
    if (others?.length === 1) return items.some((node) => areEqual(node, others[0]));
    return (
      !others && items.some((node) => !node.hasElements && toPlainText(node) === String(value))
    );
  }

  /** The content of simple nodes; markup as soon as one of them holds elements. */
  override toString(): string {
    return textOfAll(this[CORE].items);
  }

  toXMLString(): string {
    return markupOfAll(this[CORE].items);
  }

  /** In comparisons and sums a node counts as its text. */
  [Symbol.toPrimitive](): string {
    return textOfAll(this[CORE].items);
  }

  __iterator(values: boolean): unknown[] {
    const { items } = this[CORE];
    return values ? items.map((node) => node.face) : items.map((_, i) => String(i));
  }

  [Symbol.iterator](): IterableIterator<XML> {
    return (this.__iterator(true) as XML[]).values();
  }

  __get(name: string): unknown {
    const selection = this[CORE];
    if (lookup.isAttributeName(name)) return selection.recall(name, lookup.attributesNamed);
    const position = name === "" ? 0 : lookup.positionOf(name);
    if (position !== null) return selection.items[position]?.face;
    return selection.recall(name, name === "*" ? lookup.childrenNamed : lookup.elementsNamed);
  }

  abstract __set(name: string, value: unknown): void;

  __has(name: string): boolean {
    const { items } = this[CORE];
    const position = lookup.positionOf(name);
    if (position !== null) return position >= 0 && position < items.length;
    return items.some((node) => lookup.hasNamed(node, name));
  }

  __delete(name: string): void {
    if (lookup.positionOf(name) !== null) return;
    for (const node of this[CORE].items) edit.removeNamed(node, name);
  }
}

function joinTexts(nodes: readonly XMLNode[], name: string, find: Find): string {
  let text = "";
  for (const node of nodes) {
    for (const found of find(node, name)) text += toPlainText(found);
  }
  return text;
}

/** A name of its own: changing it changes no node. */
function nameOf({ name }: XMLNode): QName | null {
  return name && new QName(name, name);
}
