import { messageOf } from "../../kernel/errors/messages";
import { TypeError } from "../../kernel/errors/topLevel";
import { QName } from "./names";
import { binding, declaredPrefix } from "./namespaces";
import { normalize } from "./normalize";
import { settings } from "./settings";
import { BLANK, isCdata, newText } from "./text";
import { XMLNode } from "./XMLNode";

const COMMENTS = new RegExp(`^${BLANK}<!--([\\s\\S]+)-->${BLANK}$`);
/** The end of a comment that no other one follows. */
const LAST_COMMENT = new RegExp(`-->(?!${BLANK}<!--)`);
/** One empty tag without attributes. */
const EMPTY_TAG = /^<([^<>=?!\s]+)\/>$/;

/** Builds a node from text: an element with all its content, or a single text or comment. */
export function parse(text: string): XMLNode {
  // The first three forms need no parser. Every generated level element is a single empty tag.
  if (!text.includes("<") || isCdata(text)) return newText(text);
  const tag = EMPTY_TAG.exec(text);
  if (tag) return new XMLNode("element", new QName(tag[1]));
  const comment = COMMENTS.exec(text)?.[1];
  if (comment && !LAST_COMMENT.test(comment)) {
    return settings.ignoreComments ? newText("") : new XMLNode("comment", null, comment);
  }
  const root = elementOf(parseDocument(text).documentElement);
  normalize(root);
  return root;
}

let parser: DOMParser | undefined;

function parseDocument(text: string): Document {
  parser ??= new DOMParser();
  // An XML declaration must come first, but files often begin with an empty line.
  const document = parser.parseFromString(text.trimStart(), "application/xml");
  const errors = errorsIn(document, parser);
  if (errors.length > 0)
    throw new TypeError(messageOf(1090, errors.map(describe).join("\n")), 1090);
  return document;
}

/** Browsers report errors within the document, in elements of a namespace of their own. */
function errorsIn(document: Document, parser: DOMParser): Element[] {
  const found = Array.from(document.getElementsByTagNameNS("*", "parsererror"));
  if (found.length === 0) return found;
  // A damaged text shows the namespace. Some browsers log each of them, so it is parsed only now.
  const damaged = parser.parseFromString("<", "application/xml");
  const { namespaceURI } = damaged.querySelector("parsererror")!;
  return found.filter((error) => error.namespaceURI === namespaceURI);
}

function describe(error: Element): string {
  const text = (error.querySelector("div") ?? error).textContent?.trim();
  return text || "unknown error (can't find error text)";
}

function elementOf(source: Element): XMLNode {
  const node = new XMLNode("element", nameOf(source));
  for (const attribute of source.attributes) {
    const { name, value } = attribute;
    const declared = declaredPrefix(name);
    if (declared === null) node.add(new XMLNode("attribute", nameOf(attribute), value));
    else node.namespaces = [...node.namespaces, binding(declared, value)];
  }
  for (let child = source.firstChild; child !== null; child = child.nextSibling) {
    const converted = nodeOf(child);
    if (converted) node.add(converted);
  }
  return node;
}

/** The node for what the browser has parsed, or null for what is left out. */
function nodeOf(source: Node): XMLNode | null {
  const value = source.nodeValue ?? "";
  switch (source.nodeType) {
    case Node.ELEMENT_NODE:
      return elementOf(source as Element);
    case Node.TEXT_NODE:
      return textOf(source, value, "", "");
    case Node.CDATA_SECTION_NODE:
      return textOf(source, value, "<![CDATA[", "]]>");
    case Node.PROCESSING_INSTRUCTION_NODE:
      if (settings.ignoreProcessingInstructions) return null;
      return new XMLNode("processing-instruction", new QName(source.nodeName), value);
    case Node.COMMENT_NODE:
      return settings.ignoreComments ? null : new XMLNode("comment", null, value);
    default:
      throw new TypeError("Unknown XML node type!");
  }
}

function textOf(source: Node, value: string, open: string, close: string): XMLNode | null {
  const text = settings.ignoreWhitespace ? value.trim() : value;
  if (text === "") return null;
  return new XMLNode("text", new QName(source.nodeName), open + text + close);
}

function nameOf(source: Element | Attr): QName {
  const name = new QName(source.namespaceURI ?? "", source.localName);
  name.prefix = source.prefix;
  return name;
}
