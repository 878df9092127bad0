import { TypeError } from "../../kernel/errors/topLevel";
import type { Namespace, QName } from "./names";
import type { XML } from "./XML";

export type NodeKind = "element" | "text" | "comment" | "processing-instruction" | "attribute";

const NONE: never[] = [];

/**
 * One node of a tree. Programs see it as an `XML`, which is made when the node is first handed out;
 * the functions beside this class work on the nodes alone.
 */
export class XMLNode {
  /** Counts the edits of all trees: what was looked up before the last one may be out of date. */
  static edits = 0;

  /** Given by `XML`. */
  static createFace: (node: XMLNode) => XML;

  parent: XMLNode | null = null;
  /** Only elements hold any. */
  readonly children: XMLNode[];
  readonly attributes: XMLNode[];
  /** The namespaces declared on this very element. */
  namespaces: readonly Namespace[] = NONE;
  private _face: XML | null = null;

  /**
   * @param name Never changed, only replaced: copies of a node share it. Comments have none.
   * @param value A text that was a CDATA section keeps its marks.
   */
  constructor(
    readonly kind: NodeKind,
    public name: QName | null,
    public value = "",
  ) {
    this.children = kind === "element" ? [] : NONE;
    this.attributes = kind === "element" ? [] : NONE;
  }

  get face(): XML {
    this._face ??= XMLNode.createFace(this);
    return this._face;
  }
  set face(face: XML) {
    this._face = face;
  }

  get isElement(): boolean {
    return this.kind === "element";
  }

  get hasElements(): boolean {
    return this.children.some((child) => child.isElement);
  }

  get localName(): string | null {
    return this.name?.localName ?? null;
  }

  /** Position among the parent's children; −1 for an attribute and without a parent. */
  get index(): number {
    return this.parent?.children.indexOf(this) ?? -1;
  }

  /** For nodes without a parent, while a tree is built. */
  add(node: XMLNode): void {
    node.parent = this;
    (node.kind === "attribute" ? this.attributes : this.children).push(node);
  }

  detach(): void {
    if (this.parent === null) return;
    XMLNode.edits++;
    const { children, attributes } = this.parent;
    const siblings = this.kind === "attribute" ? attributes : children;
    siblings.splice(siblings.indexOf(this), 1);
    this.parent = null;
  }

  /** Takes nodes from where they are and puts them before a child, or at the end. */
  insert(nodes: readonly XMLNode[], before: XMLNode | null = null): void {
    for (const node of nodes) this._refuseAncestor(node);
    XMLNode.edits++;
    const next = this._firstKept(before, nodes);
    for (const node of nodes) {
      node.detach();
      node.parent = this;
      if (next === null) this.children.push(node);
      else this.children.splice(next.index, 0, node);
    }
  }

  /** Puts nodes in the place of some of the children. */
  replace(old: readonly XMLNode[], nodes: readonly XMLNode[]): void {
    for (const node of nodes) this._refuseAncestor(node);
    const next = old.length > 0 ? this._firstKept(old[0], [...old, ...nodes]) : null;
    for (const child of old) child.detach();
    this.insert(nodes, next);
  }

  private _firstKept(child: XMLNode | null, moved: readonly XMLNode[]): XMLNode | null {
    if (child === null || !moved.includes(child)) return child;
    const from = child.index;
    return this.children.find((other, i) => i > from && !moved.includes(other)) ?? null;
  }

  private _refuseAncestor(node: XMLNode): void {
    for (let at: XMLNode | null = this; at !== null; at = at.parent) {
      if (at === node) throw new TypeError("cannot assign parent xml as child");
    }
  }
}
