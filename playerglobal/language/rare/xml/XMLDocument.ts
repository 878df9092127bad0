/*
 * Keeps an XML text as a tree of nodes, with the document itself as the root above the outermost
 * ones. Parsing clears the tree, then takes tags from the parser one by one and hangs each under
 * the element open at that moment, until the parser reports the end or a fault. A fault clears the
 * tree again and is thrown as a numbered error. Printing joins the declarations and the children.
 */
import { Error } from "../../../kernel/errors/Error";
import type { int } from "../../../kernel/numbers";
import { register } from "../../../kernel/register";
import { XMLNode, XMLNodeType } from "./XMLNode";
import { END_OF_DOCUMENT, OK, UNTERMINATED_XML_DECLARATION, XMLParser, XMLTag } from "./XMLParser";

/** What the program is told for each way in which a text can be broken. */
const ERRORS = new Map([
  [-2, 1091],
  [UNTERMINATED_XML_DECLARATION, 1092],
  [-4, 1093],
  [-5, 1094],
  [-6, 1090],
  [-7, 1000],
  [-8, 1095],
  [-9, 1096],
  [-10, 2070],
]);
const OTHER_ERROR = 2071;

export class XMLDocument extends XMLNode {
  static readonly kNoError: int = OK;
  static readonly kEndOfDocument: int = END_OF_DOCUMENT;
  static readonly kUnterminatedCdata = -2;
  static readonly kUnterminatedXmlDeclaration: int = UNTERMINATED_XML_DECLARATION;
  static readonly kUnterminatedDoctypeDeclaration = -4;
  static readonly kUnterminatedComment = -5;
  static readonly kMalformedElement = -6;
  static readonly kOutOfMemory = -7;
  static readonly kUnterminatedAttributeValue = -8;
  static readonly kUnterminatedElement = -9;
  static readonly kElementNeverBegun = -10;

  /** Written before the content. */
  xmlDecl: string | null = null;
  docTypeDecl: string | null = null;
  /** Elements by their attribute "id", those of former contents included. */
  idMap: Record<string, XMLNode> = {};
  /**
   * Read when `parseXML` begins. A text given to the constructor is parsed before a program can
   * set it.
   */
  ignoreWhite = false;

  static {
    register(XMLDocument, "zovir.xml::XMLDocument");
  }

  constructor(source: string | null = null) {
    super(XMLNodeType.ELEMENT_NODE, null);
    // The fields above have their first values by now, and parsing needs `idMap` and
    // `ignoreWhite`.
    if (source !== null) this.parseXML(source);
  }

  createElement(name: string): XMLNode {
    return new XMLNode(XMLNodeType.ELEMENT_NODE, name);
  }

  createTextNode(text: string): XMLNode {
    return new XMLNode(XMLNodeType.TEXT_NODE, text);
  }

  /** Puts the text's content in the place of the document's own. */
  parseXML(source: string): void {
    this._clear();
    const parser = new XMLParser();
    parser.startParse(source, this.ignoreWhite);
    const tag = new XMLTag();
    // The element that is open. For "<a><b/>t</a>" it goes from the document to a, stays there for
    // b and the text, and returns to the document at "/a".
    let at: XMLNode = this;
    let status = parser.getNext(tag);
    for (; status === OK; status = parser.getNext(tag)) at = this._add(tag, at);
    if (status === END_OF_DOCUMENT) return;
    this._clear();
    Error.throwError(Error, ERRORS.get(status) ?? OTHER_ERROR, source);
  }

  /**
   * Spares `idMap`, so elements of earlier contents can still be found there.
   */
  private _clear(): void {
    for (const child of this.childNodes) child.removeNode();
    this.attributes = null;
    this.xmlDecl = null;
    this.docTypeDecl = null;
  }

  /** Answers the element that is open behind the tag. */
  private _add({ type, empty, value, attrs }: XMLTag, parent: XMLNode): XMLNode {
    if (type !== XMLNodeType.ELEMENT_NODE) {
      parent.appendChild(this.createTextNode(value ?? ""));
      return parent;
    }
    // A closing tag arrives as a name with a slash in front. Where nothing is left above, the
    // document stays open.
    if (value?.startsWith("/")) return parent.parentNode ?? this;
    const node = this.createElement(value ?? "");
    if (attrs) node.attributes = attrs;
    // A later element with the same id takes the place of the earlier one.
    if (attrs && Object.hasOwn(attrs, "id")) this.idMap[attrs.id] = node;
    parent.appendChild(node);
    return empty ? parent : node;
  }

  override toString(): string {
    const content = this.hasChildNodes() ? this.childNodes.join("") : "<>";
    return `${this.xmlDecl ?? ""}${this.docTypeDecl ?? ""}${content}`;
  }
}
