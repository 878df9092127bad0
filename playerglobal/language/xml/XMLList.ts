import { toText } from "../../kernel/conversions";
import { Error } from "../../kernel/errors/Error";
import { TypeError } from "../../kernel/errors/topLevel";
import { register } from "../../kernel/register";
import { CORE, contentOf, nodesOf } from "./core";
import * as edit from "./edit";
import * as lookup from "./lookup";
import { normalize } from "./normalize";
import { parse } from "./parse";
import { Selection } from "./Selection";
import { XMLQueries } from "./XMLQueries";

/**
 * Nodes in order, as a query finds them. Writing into a list edits the tree that the nodes are in:
 * `level.children()[3] = other` replaces the fourth child, `delete list[0]` removes the first node.
 */
export class XMLList extends XMLQueries {
  static {
    register(this, "XMLList");
    Selection.createList = (selection) => new XMLList(selection);
  }

  /** @param value Markup, of which every node becomes an item, or nodes to copy. */
  constructor(value?: unknown) {
    super(value instanceof Selection ? value : read(value));
  }

  /** The processing instructions among the items. */
  processingInstructions(name: unknown = "*"): XMLList {
    const wanted = lookup.nameText(name);
    return new XMLList(new Selection(lookup.instructionsNamed(this[CORE].items, wanted)));
  }

  copy(): XMLList {
    return new XMLList(new Selection(this[CORE].items.map(edit.copy)));
  }

  normalize(): XMLList {
    for (const node of this[CORE].items) normalize(node);
    return this[CORE].face as XMLList;
  }

  toJSON(_key?: unknown): string {
    return "XMLList";
  }

  /** The operator `+`: joins lists, adds numbers where both sides are some, else joins texts. */
  __plus(value: unknown): XMLList | string | number {
    if (value instanceof XMLQueries) {
      const { items, target, name } = value[CORE];
      const all = [...this[CORE].items, ...items];
      const isList = value instanceof XMLList;
      return new XMLList(new Selection(all, isList ? target : items[0], isList ? name : null));
    }
    const text = this.toString();
    if (typeof value === "string") return text + value;
    if (Number.isNaN(value)) return Number.NaN;
    const sum = Number(text) + Number(String(value));
    return Number.isNaN(sum) ? text + String(value) : sum;
  }

  /** A list of one node has the methods of an `XML` too. */
  override __get(name: string): unknown {
    const { items } = this[CORE];
    const only = items.length === 1 ? items[0].face : null;
    const isMethod = only !== null && name in Object.getPrototypeOf(only) && name !== "__proto__";
    return isMethod ? Reflect.get(only, name) : super.__get(name);
  }

  __set(name: string, value: unknown): void {
    const selection = this[CORE];
    const position = lookup.positionOf(name);
    if (position !== null) {
      if (position < selection.items.length) this.__replaceChildAt(position, value);
      else this.__append(value);
      return;
    }
    if (selection.items.length > 1) Error.throwError(TypeError, 1089);
    const node = selection.connect();
    if (node?.isElement) node.face.__set(name, value);
  }

  override __delete(name: string): void {
    const position = lookup.positionOf(name);
    if (position === null) super.__delete(name);
    else if (position >= 0) this[CORE].removeAt(position);
  }

  /** Adds to the tree too, after the last node that the list's name finds there. */
  __append(value: unknown): void {
    this[CORE].append(contentOf(value));
  }

  /** An index before the first counts as the first. */
  __replaceChildAt(index: number, value: unknown): void {
    const at = Math.max(0, index);
    if (at < this[CORE].items.length) this[CORE].replace(at, contentOf(value));
  }

  /** @param target An index or name, or the nodes themselves. */
  __removeChild(target: unknown): void {
    const selection = this[CORE];
    const nodes = nodesOf(target);
    if (!nodes) this.__delete(lookup.nameText(target));
    for (const node of nodes ?? []) {
      for (let i = selection.items.length - 1; i >= 0; i--) {
        if (selection.items[i] === node) selection.removeAt(i);
      }
    }
  }
}

/** Text is read as the content of an element, which then is the parent of the items. */
function read(value: unknown): Selection {
  const nodes = nodesOf(value);
  const text = nodes ? "" : (toText(value) ?? "");
  if (!nodes && text === "") return new Selection([]);
  const root = parse(nodes ? "<root/>" : `<root>${text}</root>`);
  if (nodes) edit.insert(root, nodes.map(edit.copy));
  return new Selection(root.children.slice(), root);
}
