import { toText } from "../../kernel/conversions";
import { Error } from "../../kernel/errors/Error";
import { TypeError } from "../../kernel/errors/topLevel";
import type { int } from "../../kernel/numbers";
import { register } from "../../kernel/register";
import { strict } from "../../kernel/typeTests";
import { CORE, contentOf, nodesOf } from "./core";
import * as edit from "./edit";
import { areEqual } from "./equality";
import * as lookup from "./lookup";
import { Namespace, QName } from "./names";
import * as namespaces from "./namespaces";
import { normalize } from "./normalize";
import { parse } from "./parse";
import { markupOfAll } from "./print";
import { Selection } from "./Selection";
import { changeSettings, defaultSettings, type Settings, settings } from "./settings";
import { newText } from "./text";
// Queries answer with lists.
import "./XMLList";
import type { XMLList } from "./XMLList";
import { type NodeKind, XMLNode } from "./XMLNode";
import { XMLQueries } from "./XMLQueries";

/**
 * A node of a document: an element, text, attribute, comment or processing instruction. Typed code
 * reads it with methods; `xml["@id"]`, `xml["level"]` and `xml["*"]` read and write by name.
 */
export class XML extends XMLQueries {
  declare static ignoreComments: boolean;
  declare static ignoreProcessingInstructions: boolean;
  declare static ignoreWhitespace: boolean;
  declare static prettyPrinting: boolean;
  declare static prettyIndent: int;

  static {
    register(this, "XML");
    XMLNode.createFace = (node) => new XML(node);
    for (const name of Object.keys(settings) as (keyof Settings)[]) {
      Object.defineProperty(XML, name, {
        get: () => settings[name],
        set: (value) => changeSettings({ [name]: value }),
      });
    }
  }

  /** @param value Markup or plain text, or a node to copy. */
  constructor(value?: unknown) {
    const node = value instanceof XMLNode ? value : read(value);
    super(new Selection([node]));
    node.face = this;
  }

  /** An explicit conversion: a list gives its only node. */
  static __from(value: unknown): XML {
    const nodes = nodesOf(value);
    return nodes?.length === 1 ? nodes[0].face : new XML(value);
  }

  static setSettings(record: Partial<Record<keyof Settings, unknown>> | null = null): void {
    changeSettings(record);
  }

  static settings(): Settings {
    return { ...settings };
  }

  static defaultSettings(): Settings {
    return { ...defaultSettings };
  }

  nodeKind(): NodeKind {
    return nodeOf(this).kind;
  }

  localName(): string | null {
    return nodeOf(this).localName;
  }

  /** −1 for an attribute and without a parent. */
  childIndex(): int {
    return nodeOf(this).index;
  }

  processingInstructions(name: unknown = "*"): XMLList {
    const wanted = lookup.nameText(name);
    return this[CORE].select(null, (node) => lookup.instructionsNamed(node.children, wanted));
  }

  copy(): XML {
    return edit.copy(nodeOf(this)).face;
  }

  toJSON(_key?: unknown): string {
    return "XML";
  }

  // Edits. They answer the node itself, and only elements can be edited.

  /** Nodes move here from where they are; other values are read as XML. */
  appendChild(child: unknown): XML {
    return edited(this, (node) => edit.append(node, contentOf(child)));
  }

  prependChild(child: unknown): XML {
    return edited(this, (node) => edit.prepend(node, contentOf(child)));
  }

  /** After null means first. A reference that is no child here leaves all as it was. */
  insertChildAfter(reference: XML | null, child: XML | null): XML {
    return this._insert(reference, child, 1);
  }

  /** Before null means last. */
  insertChildBefore(reference: XML | null, child: XML | null): XML {
    return this._insert(reference, child, 0);
  }

  private _insert(reference: XML | null, child: XML | null, offset: 0 | 1): XML {
    const place = strict(reference, XML);
    const added = strict(child, XML);
    return edited(this, (node) => {
      if (added === null || (place && nodeOf(place).parent !== node)) return;
      const index = place ? nodeOf(place).index + offset : offset === 1 ? 0 : node.children.length;
      edit.insert(node, [nodeOf(added)], node.children[index]);
    });
  }

  /** Values other than nodes and lists change nothing. */
  setChildren(value: unknown): XML {
    const nodes = nodesOf(value);
    return edited(this, (node) => nodes && edit.setChildren(node, "*", nodes));
  }

  /** Replaces the child at an index, or the children of a name if there are any. */
  replace(name: unknown, value: unknown): XML {
    const text = lookup.nameText(name);
    const position = lookup.positionOf(text);
    return edited(this, (node) => {
      if (position !== null) edit.replaceAt(node, position, edit.contentNodes(contentOf(value)));
      else if (lookup.childrenNamed(node, text).length > 0) this.__setChild(text, value);
    });
  }

  normalize(): XML {
    return edited(this, normalize);
  }

  setName(name: unknown): XML {
    const own = name instanceof QName ? new QName(name, name) : new QName(toText(name));
    return edited(this, (node) => edit.rename(node, own));
  }

  setLocalName(name: unknown): XML {
    return edited(this, (node) => edit.rename(node, new QName(node.name, lookup.nameText(name))));
  }

  // Namespaces.

  /** The namespace bound to a prefix, or that of the node's own name. */
  namespace(prefix: unknown = null): Namespace | null {
    const node = nodeOf(this);
    if (toText(prefix)) return namespaces.findNamespace(node, String(prefix));
    const isNamed = node.isElement || node.kind === "attribute";
    return isNamed ? node.name!.__getNamespace(node.namespaces) : null;
  }

  namespaceDeclarations(): Namespace[] {
    return [...nodeOf(this).namespaces];
  }

  inScopeNamespaces(): Namespace[] {
    return namespaces.namespacesInScope(nodeOf(this));
  }

  addNamespace(namespace: unknown): XML {
    return edited(this, (node) => namespaces.declare(node, toNamespace(namespace)));
  }

  /** Namespaces that names here are written with stay. */
  removeNamespace(namespace: unknown): XML {
    return edited(this, (node) => namespaces.undeclare(node, toNamespace(namespace)));
  }

  setNamespace(namespace: unknown): XML {
    return edited(this, (node) => namespaces.setNamespace(node, new Namespace(namespace)));
  }

  // For the runtime.

  /** @param name With or without "@". */
  __setAttribute(name: unknown, value: unknown): void {
    const text = edit.textOf(contentOf(value));
    edit.setAttribute(nodeOf(this), lookup.nameText(name), text);
  }

  /** Replaces the children of a name; a text gets an element of that name. */
  __setChild(name: unknown, value: unknown): void {
    edit.setChildren(nodeOf(this), lookup.nameText(name), contentOf(value));
  }

  /** @param target A name, a child, or an attribute that equals the one to remove. */
  __removeChild(target: unknown): boolean {
    const node = nodeOf(this);
    const [given] = nodesOf(target) ?? [];
    if (!given) return edit.removeNamed(node, lookup.nameText(target));
    const own = [...node.children, ...node.attributes];
    const isAttribute = given.kind === "attribute";
    const found = own.find((each) => (isAttribute ? areEqual(each, given) : each === given));
    found?.detach();
    return found !== undefined;
  }

  __replaceChildAt(index: number, value: unknown): void {
    const nodes = nodesOf(value);
    if (nodes) edit.replaceAt(nodeOf(this), index, nodes);
  }

  __equals(other: unknown): boolean {
    return other instanceof XML && areEqual(nodeOf(this), nodeOf(other));
  }

  __text(): XMLList {
    return this.text();
  }

  /** The value of a text with the marks of a CDATA section, if it was one. */
  __getValue(): string {
    return nodeOf(this).value;
  }

  /** Gives the tree below up. */
  __dispose(): void {
    edit.dispose(nodeOf(this));
  }

  __set(name: string, value: unknown): void {
    if (lookup.positionOf(name) !== null) Error.throwError(TypeError, 1087);
    if (name === "@*") edit.setOnlyAttribute(nodeOf(this), edit.textOf(contentOf(value)));
    else if (lookup.isAttributeName(name)) this.__setAttribute(name, value);
    else this.__setChild(name, value);
  }
}

function nodeOf(xml: XML): XMLNode {
  return xml[CORE].items[0];
}

function edited(xml: XML, edit: (node: XMLNode) => void): XML {
  const node = nodeOf(xml);
  edit(node);
  return node.face;
}

function toNamespace(value: unknown): Namespace {
  return value instanceof Namespace ? value : new Namespace(value);
}

function read(value: unknown): XMLNode {
  const nodes = nodesOf(value);
  if (!nodes) return parse(toText(value) ?? "");
  if (nodes.length !== 1) return parse(markupOfAll(nodes));
  const [node] = nodes;
  return node.kind === "attribute" ? newText(node.value) : edit.copy(node);
}
