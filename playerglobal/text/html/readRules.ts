/**
 * Turns the text of a style sheet into a map from selector to properties. Strings are first
 * swapped for numbered marks and comments dropped, so that braces, colons and semicolons inside
 * them cannot split anything. Blocks that hold other blocks go next, and the rest is cut into
 * rules. Selectors and values get their strings back only after the cutting.
 */
export type Style = Record<string, unknown>;

const COMMENT_OR_STRING = /\/\*.*?(?:\*\/|$)|"(?:\\.|[^"\\])*"|'(?:\\.|[^'\\])*'/gs;
const RULE = /([^{}]*)\{([^{}]*)\}/g;
const PLACE = /\0(\d+)\0/g;

/** The rules of a style sheet, without those that hold for some media only. */
export function readRules(css: string): Map<string, Style> {
  const strings: string[] = [];
  const restore = (text: string): string =>
    text.replace(PLACE, (_, index) => strings[index]).trim();
  // What stands in quotes or comments may look like anything.
  const plain = css.replaceAll("\0", "").replace(COMMENT_OR_STRING, (found) => {
    return found.startsWith("/*") ? "" : `\0${strings.push(found) - 1}\0`;
  });
  const rules = new Map<string, Style>();
  for (const [, before, inside] of withoutBlocks(plain).matchAll(RULE)) {
    const selector = restore(before.replace(/@(?:charset|import)[^;]*;/g, ""));
    if (selector === "" || selector.startsWith("@")) continue;
    const style: Style = Object.create(null);
    for (const piece of inside.split(";")) {
      const colon = piece.indexOf(":");
      // A piece without a colon gives -1, which becomes an empty key and is dropped below.
      const key = piece.slice(0, Math.max(colon, 0)).trim();
      const value = restore(piece.slice(colon + 1)).replace(/\n/g, " ");
      if (key !== "" && value !== "") style[key] = value.replace(/^"|"$/g, "");
    }
    rules.set(selector, style);
  }
  return rules;
}

/** Leaves out what holds other blocks. */
function withoutBlocks(css: string): string {
  let result = "";
  let depth = 0;
  let start = 0;
  let isNested = false;
  for (const { 0: brace, index } of css.matchAll(/[{}]/g)) {
    if (brace === "{") {
      if (++depth > 1) isNested = true;
    } else if (depth > 0 && --depth === 0) {
      if (!isNested) result += css.slice(start, index + 1);
      start = index + 1;
      isNested = false;
    }
  }
  return result;
}
