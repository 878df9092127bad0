import * as edit from "./edit";
import { childrenNamed, isAttributeName } from "./lookup";
import type { XMLList } from "./XMLList";
import { XMLNode } from "./XMLNode";
import type { XMLQueries } from "./XMLQueries";

/** Gives a new array. */
export type Find = (node: XMLNode, name: string) => XMLNode[];

/**
 * The nodes of an `XMLList`, and where they come from: what is added to them is added there too. An
 * `XML` holds one as well, of its single node.
 */
export class Selection {
  /** Given by `XMLList`. */
  static createList: (selection: Selection) => XMLList;

  /** What programs hold of the selection. */
  face!: XMLQueries;
  /** Lists that were read by name; they hold until any tree is edited. */
  private _found: Map<string, XMLList> | null = null;
  private _edits = 0;

  /**
   * @param target Where the nodes are children or attributes. A selection stands for its only node,
   * which may not exist yet.
   * @param name What they were selected by; null for all children.
   */
  constructor(
    readonly items: XMLNode[],
    readonly target: XMLNode | Selection | null = null,
    readonly name: string | null = null,
  ) {}

  /** Joins what is found in each node under a name. */
  select(name: string | null, find: Find): XMLList {
    const { items } = this;
    const wanted = name ?? "*";
    const found =
      items.length === 1 ? find(items[0], wanted) : items.flatMap((node) => find(node, wanted));
    const target = items.length > 1 ? null : (items[0] ?? this);
    return Selection.createList(new Selection(found, target, name));
  }

  /** The same as `select`, remembered. */
  recall(name: string, find: Find): XMLList {
    if (this._found === null || this._edits !== XMLNode.edits) this._found = new Map();
    this._edits = XMLNode.edits;
    let list = this._found.get(name);
    if (list === undefined) {
      list = this.select(name, find);
      this._found.set(name, list);
    }
    return list;
  }

  /** The only node. Where an element of the selection's name is missing, it is created now. */
  connect(): XMLNode | null {
    const { items, target, name } = this;
    const isMissing = items.length === 0 && target !== null && name !== null;
    if (isMissing && name !== "*" && !isAttributeName(name)) this.append("");
    return items.length === 1 ? items[0] : null;
  }

  append(content: edit.Content): void {
    const target = this.target instanceof Selection ? this.target.connect() : this.target;
    XMLNode.edits++;
    this.items.push(...(target ? this._addTo(target, content) : edit.contentNodes(content)));
  }

  private _addTo(target: XMLNode, content: edit.Content): readonly XMLNode[] {
    const { name } = this;
    if (name === null || name === "*") return edit.append(target, content);
    if (isAttributeName(name)) {
      edit.setAttribute(target, name, edit.textOf(content));
      return childrenNamed(target, name).filter((node) => !this.items.includes(node));
    }
    const items = edit.elementsOf(target, name, content) ?? [];
    const last = childrenNamed(target, name).at(-1);
    edit.insert(target, items, last && target.children[last.index + 1]);
    return items;
  }

  /** Replaces a node here and in the tree. A text replaces only the value of an attribute. */
  replace(index: number, content: edit.Content): void {
    const node = this.items[index];
    if (node.kind === "attribute") node.value = edit.textOf(content);
    else if (typeof content !== "string") {
      XMLNode.edits++;
      const added = content.map(edit.asChild);
      if (this.target && node.parent) edit.replaceAt(node.parent, node.index, added);
      this.items.splice(index, 1, ...added);
    }
  }

  /** Removes a node here and from the tree. */
  removeAt(index: number): void {
    XMLNode.edits++;
    for (const node of this.items.splice(index, 1)) node.detach();
  }
}
