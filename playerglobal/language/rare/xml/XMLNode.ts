/*
 * Builds and edits a mutable tree of markup nodes and writes it back as text. Children form a
 * doubly linked list: a parent points at its first and last child, a child at its parent and its
 * two siblings. Both ways of inserting end in one private step, which unlinks the node from its
 * old place first, so a node moves rather than being shared. Namespace lookups climb from a node
 * through its ancestors and read the xmlns attributes on the way.
 */
import { AS3Object } from "../../../kernel/AS3Object";
import { constants } from "../../../kernel/constants";
import { uint } from "../../../kernel/numbers";
import { register } from "../../../kernel/register";
import { escapeAttribute, escapeText } from "../../xml/text";

/**
 * The class below tells only ELEMENT_NODE apart; a node of any other type carries its text in
 * `nodeValue`.
 */
export const XMLNodeType = constants("zovir.xml::XMLNodeType", {
  ELEMENT_NODE: 1,
  TEXT_NODE: 3,
  CDATA_NODE: 4,
  PROCESSING_INSTRUCTION_NODE: 7,
  COMMENT_NODE: 8,
  DOCUMENT_TYPE_NODE: 10,
  XML_DECLARATION: 13,
});

type Attributes = Record<string, string>;

/** A node of the document model that programs used before `XML`: linked with its neighbours. */
export class XMLNode extends AS3Object {
  nodeType: uint;
  nodeName: string | null = null;
  nodeValue: string | null = null;
  parentNode: XMLNode | null = null;
  previousSibling: XMLNode | null = null;
  nextSibling: XMLNode | null = null;
  firstChild: XMLNode | null = null;
  lastChild: XMLNode | null = null;
  /**
   * Null until attributes are read or set. The lookups and `toString` read this field directly, so
   * they create no object.
   */
  private _attributes: Attributes | null = null;

  static {
    register(XMLNode, "zovir.xml::XMLNode");
  }

  /** @param value The name of an element, or the text of any other node. */
  constructor(type: number, value: string | null) {
    super();
    this.nodeType = uint(type);
    if (this.nodeType === XMLNodeType.ELEMENT_NODE) this.nodeName = value;
    else this.nodeValue = value;
  }

  /**
   * A new array at each read, built by following the sibling links: changing it leaves the tree as
   * it was.
   */
  get childNodes(): XMLNode[] {
    const nodes: XMLNode[] = [];
    for (let node = this.firstChild; node !== null; node = node.nextSibling) nodes.push(node);
    return nodes;
  }

  /**
   * The object made at the first read is kept, so what a caller writes into it belongs to the
   * node.
   */
  get attributes(): Attributes {
    this._attributes ??= {};
    return this._attributes;
  }
  set attributes(value: Attributes | null) {
    this._attributes = value;
  }

  /**
   * In "a:b" the colon is at 1, which gives "a". Without a colon the -1 is raised to 0, which
   * gives an empty string, not null.
   */
  get prefix(): string | null {
    if (this.nodeName === null) return null;
    return this.nodeName.slice(0, Math.max(this.nodeName.indexOf(":"), 0));
  }

  /**
   * Without a colon, -1 + 1 is 0 and the whole name remains.
   */
  get localName(): string | null {
    return this.nodeName?.slice(this.nodeName.indexOf(":") + 1) ?? null;
  }

  get namespaceURI(): string | null {
    return this.prefix === null ? null : this.getNamespaceForPrefix(this.prefix);
  }

  hasChildNodes(): boolean {
    return this.firstChild !== null;
  }

  /**
   * The copy has no parent or siblings. Its attributes are spread into an object of its own, so
   * later changes to one node do not reach the other.
   */
  cloneNode(deep: boolean): XMLNode {
    const copy = new XMLNode(this.nodeType, this.nodeName ?? this.nodeValue);
    copy.attributes = { ...this._attributes };
    if (deep) for (const child of this.childNodes) copy.appendChild(child.cloneNode(true));
    return copy;
  }

  /**
   * At either end of the list the parent's pointer is moved instead of a sibling's. The node keeps
   * its own children, and one without a parent or siblings is left as it is.
   */
  removeNode(): void {
    const { parentNode, previousSibling, nextSibling } = this;
    if (previousSibling) previousSibling.nextSibling = nextSibling;
    else if (parentNode) parentNode.firstChild = nextSibling;
    if (nextSibling) nextSibling.previousSibling = previousSibling;
    else if (parentNode) parentNode.lastChild = previousSibling;
    this.parentNode = null;
    this.previousSibling = null;
    this.nextSibling = null;
  }

  appendChild(node: XMLNode): void {
    this._insert(node, null);
  }

  /** Does nothing when the second node is no child of this one. */
  insertBefore(node: XMLNode, before: XMLNode | null): void {
    if (before === null || (before.parentNode === this && before !== node)) {
      this._insert(node, before);
    }
  }

  private _insert(node: XMLNode, next: XMLNode | null): void {
    // A node within itself would be a loop without an end.
    for (let at: XMLNode | null = this; at !== null; at = at.parentNode) if (at === node) return;
    // Must precede the reading of `previous`: if the node is already the last child, `lastChild`
    // would otherwise be the node itself, and it would be linked to itself.
    node.removeNode();
    const previous = next ? next.previousSibling : this.lastChild;
    node.parentNode = this;
    node.previousSibling = previous;
    node.nextSibling = next;
    if (previous) previous.nextSibling = node;
    else this.firstChild = node;
    if (next) next.previousSibling = node;
    else this.lastChild = node;
  }

  /**
   * The nearest declaration wins, as the search starts at this node. An empty prefix asks for the
   * default namespace.
   */
  getNamespaceForPrefix(prefix: string): string | null {
    const name = prefix === "" ? "xmlns" : `xmlns:${prefix}`;
    for (let at: XMLNode | null = this; at !== null; at = at.parentNode) {
      if (at._attributes && Object.hasOwn(at._attributes, name)) return at._attributes[name];
    }
    return null;
  }

  getPrefixForNamespace(uri: string): string | null {
    for (let at: XMLNode | null = this; at !== null; at = at.parentNode) {
      for (const [name, value] of Object.entries(at._attributes ?? {})) {
        // Cutting six characters turns "xmlns:a" into "a" and the shorter "xmlns" into an empty
        // string, the prefix of the default namespace.
        if (value === uri && /^xmlns(:|$)/.test(name)) return name.slice("xmlns:".length);
      }
    }
    return null;
  }

  override toString(): string {
    if (this.nodeType !== XMLNodeType.ELEMENT_NODE) return escapeText(this.nodeValue ?? "");
    const name = this.nodeName ?? "";
    const attributes = Object.entries(this._attributes ?? {}).map(
      ([key, value]) => ` ${key}="${escapeAttribute(String(value))}"`,
    );
    const head = `<${name}${attributes.join("")}`;
    if (!this.hasChildNodes()) return `${head} />`;
    // Joining turns each child into text through this same method, which is how the whole subtree
    // gets written.
    return `${head}>${this.childNodes.join("")}</${name}>`;
  }
}
