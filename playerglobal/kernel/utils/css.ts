/** One rule of a style sheet, or what stands in its place. */
export interface Rule {
  selector: string;
  /** Of an at-rule: its name. */
  type?: string;
  /** The first comment in the selector. */
  comments?: string;
  rules?: Declaration[];
  /** In place of declarations: the rules that hold for some media, pages and the like only. */
  children?: Rule[];
  /** A whole statement about character sets or imports. */
  styles?: string;
}

export interface Declaration {
  key: string;
  value: string;
  /** It has no colon. */
  defective?: true;
}

const COMMENT_OR_STRING = /\/\*.*?(?:\*\/|$)|"(?:\\.|[^"\\])*"|'(?:\\.|[^'\\])*'/gs;
const INNERMOST_BLOCK = /\{[^{}"']*\}/g;
const PLACE = /\0[cb]?(\d+)\0/g;
const COMMENT_PLACE = /\0c\d+\0/g;
const BLOCK_PLACE = /\0b(\d+)\0/;
const TYPE = /@([a-z_-][\w-]*)[^@]*$/i;
const WITH_CHILDREN = new Set(["media", "supports", "keyframes", "page"]);

/** Reads a style sheet; what makes no sense is left out. */
export function parseCSS(css: string): Rule[] {
  const kept: string[] = [];
  /** What stands in quotes, comments and blocks may look like anything: numbers stand for it. */
  const keep = (marker: string, text: string): string => `\0${marker}${kept.push(text) - 1}\0`;
  const restore = (text: string): string =>
    text.includes("\0") ? restore(text.replace(PLACE, (_, at) => kept[at])) : text;

  const readDeclarations = (inside: string): Declaration[] =>
    inside
      .split(";")
      .map((piece) => piece.trim())
      .filter(Boolean)
      .flatMap((piece): Declaration[] => {
        const colon = piece.indexOf(":");
        if (colon < 0) return [{ key: "", value: restore(piece), defective: true }];
        const key = piece.slice(0, colon).trim();
        const value = restore(piece.slice(colon + 1))
          .replaceAll("\n", " ")
          .trim();
        return key && value ? [{ key, value }] : [];
      });

  const readRules = (text: string): Rule[] => {
    const result: Rule[] = [];
    let rest = text;
    for (const [statement, type] of [
      [/@charset[^;]*;/gi, "charset"],
      [/@import[^;]*;/gi, "imports"],
    ] as const) {
      rest = rest.replace(statement, (found) => {
        result.push({ selector: `@${type}`, type, styles: restore(found) });
        return "";
      });
    }
    const pieces = rest.split(BLOCK_PLACE);
    for (let at = 1; at < pieces.length; at += 2) {
      // A brace without its other half has no meaning.
      const before = pieces[at - 1].replace(/^.*[{}]/s, "");
      const selector = restore(before.replace(COMMENT_PLACE, "")).trim();
      const type = TYPE.exec(selector)?.[1];
      const comment = before.match(COMMENT_PLACE)?.[0];
      const inside = kept[Number(pieces[at])].slice(1, -1).replace(COMMENT_PLACE, "");
      result.push({
        selector,
        ...(type && { type }),
        ...(comment && { comments: restore(comment) }),
        ...(type && WITH_CHILDREN.has(type)
          ? { children: readRules(inside) }
          : { rules: readDeclarations(inside) }),
      });
    }
    return result;
  };

  let text = css
    .replaceAll("\0", "")
    .replaceAll("\r\n", "\n")
    .replace(COMMENT_OR_STRING, (found) => keep(found.startsWith("/*") ? "c" : "", found))
    .split("\n")
    .map((line) => line.trim())
    .filter(Boolean)
    .join("\n");
  for (let before = ""; before !== text; ) {
    before = text;
    text = text.replace(INNERMOST_BLOCK, (found) => keep("b", found));
  }
  return readRules(text);
}
