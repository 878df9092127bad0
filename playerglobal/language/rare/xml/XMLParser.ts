import { AS3Object } from "../../../kernel/AS3Object";
import { type int, uint } from "../../../kernel/numbers";
import { register } from "../../../kernel/register";
import { as } from "../../../kernel/typeTests";
import { nodesOf } from "../../xml/core";
import { toPlainText } from "../../xml/print";
import { XML } from "../../xml/XML";
import type { XMLNode as Node } from "../../xml/XMLNode";
import { XMLNodeType } from "./XMLNode";

export const OK = 0;
export const END_OF_DOCUMENT = -1;
export const UNTERMINATED_XML_DECLARATION = -3;

/** A start or end tag, or the text between two of them. */
export class XMLTag extends AS3Object {
  type: uint;
  /** Opens and closes at once. */
  empty: boolean;
  /** The element's name, with a slash before it in an end tag, or the text. */
  value: string | null;
  attrs: Record<string, string> | null;

  static {
    register(XMLTag, "zovir.xml::XMLTag");
  }

  constructor(
    type = 0,
    empty = false,
    value: string | null = null,
    attrs: Record<string, string> | null = null,
  ) {
    super();
    this.type = uint(type);
    this.empty = Boolean(empty);
    this.value = as(value, String);
    this.attrs = attrs;
  }

  __copyFrom({ type, empty, value, attrs }: XMLTag): this {
    return Object.assign(this, { type, empty, value, attrs });
  }
}

/** Takes a text apart with the reader of `XML`, and gives the tags one by one. */
export class XMLParser extends AS3Object {
  private readonly _tags: XMLTag[] = [];
  private _position = 0;
  private _status: int = OK;

  static {
    register(XMLParser, "zovir.xml::XMLParser");
  }

  /** Answers a status, as `getNext` does; negative ones end the work. */
  startParse(source: string, ignoreWhite: boolean): int {
    const { ignoreWhitespace } = XML;
    XML.ignoreWhitespace = ignoreWhite;
    this._tags.length = 0;
    this._position = 0;
    this._status = OK;
    try {
      for (const node of nodesOf(new XML(source)) ?? []) this._read(node);
    } catch {
      this._status = UNTERMINATED_XML_DECLARATION;
    } finally {
      XML.ignoreWhitespace = ignoreWhitespace;
    }
    return this._status;
  }

  getNext(tag: XMLTag): int {
    if (this._status < 0) return this._status;
    const next = this._tags[this._position++];
    if (next) tag.__copyFrom(next);
    else this._status = END_OF_DOCUMENT;
    return this._status;
  }

  private _read(node: Node): void {
    if (!node.isElement) {
      const text = node.kind === "text" ? toPlainText(node) : "";
      this._tags.push(new XMLTag(XMLNodeType.TEXT_NODE, false, text));
      return;
    }
    const name = writtenName(node);
    const isEmpty = node.children.length === 0;
    this._tags.push(new XMLTag(XMLNodeType.ELEMENT_NODE, isEmpty, name, attributesOf(node)));
    if (isEmpty) return;
    for (const child of node.children) this._read(child);
    this._tags.push(new XMLTag(XMLNodeType.ELEMENT_NODE, false, `/${name}`));
  }
}

/** With its prefix: this model has no other way to tell the namespace. */
function writtenName({ name }: Node): string {
  return name?.prefix ? `${name.prefix}:${name.localName}` : (name?.localName ?? "");
}

function attributesOf({ attributes, namespaces }: Node): Record<string, string> | null {
  const pairs = [
    ...namespaces.map(({ prefix, uri }) => [prefix ? `xmlns:${prefix}` : "xmlns", uri]),
    ...attributes.map((attribute) => [writtenName(attribute), attribute.value]),
  ];
  return pairs.length > 0 ? Object.fromEntries(pairs) : null;
}
