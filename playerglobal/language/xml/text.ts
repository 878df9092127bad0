import { QName } from "./names";
import { XMLNode } from "./XMLNode";

/** What counts as blank around a CDATA section or comment. */
export const BLANK = "[\\u00a0 \\t\\n\\r]*";
const CDATA = new RegExp(`^${BLANK}(?=<!\\[CDATA\\[[\\s\\S]*?\\]\\]>)`);
const SECTION = /<!\[CDATA\[([\s\S]*?)\]\]>/g;
const SECTION_OR_SPECIAL = /<!\[CDATA\[[\s\S]*?\]\]>|[&<>\r]/g;

const ESCAPES: Readonly<Record<string, string>> = {
  "&": "&amp;",
  "<": "&lt;",
  ">": "&gt;",
  '"': "&quot;",
  "\t": "&#x9;",
  "\n": "&#xA;",
  "\r": "&#xD;",
};
/** What no XML document may hold, not even escaped: one such character would make it unreadable. */
const FORBIDDEN = /[^\t\n\r -\ufffd]/g;

const escape = (found: string): string => ESCAPES[found] ?? found;

export function newText(value: string): XMLNode {
  return new XMLNode("text", new QName("#text"), value);
}

/** Whether a text begins with a CDATA section; more text may follow it. */
export function isCdata(text: string): boolean {
  return CDATA.test(text);
}

/** A text as programs read it: without the marks of CDATA sections. */
export function plainText(text: string): string {
  return isCdata(text) ? text.replace(CDATA, "").replace(SECTION, "$1") : text;
}

export function escapeText(text: string): string {
  const special = isCdata(text) ? SECTION_OR_SPECIAL : /[&<>\r]/g;
  return text.replace(FORBIDDEN, "").replace(special, escape);
}

export function escapeAttribute(text: string): string {
  return text.replace(FORBIDDEN, "").replace(/[&<"\t\n\r]/g, escape);
}
