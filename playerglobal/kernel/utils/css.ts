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
  /** The declaration has no colon. */
  defective?: true;
}

const COMMENT_OR_STRING = /\/\*.*?(?:\*\/|$)|"(?:\\.|[^"\\])*"|'(?:\\.|[^'\\])*'/gs;
const INNERMOST_BLOCK = /\{[^{}"']*\}/g;
const PLACE = /\0[cb]?(\d+)\0/g;
const COMMENT_PLACE = /\0c\d+\0/g;
const BLOCK_PLACE = /\0b(\d+)\0/;
const TYPE = /@([a-z_-][\w-]*)[^@]*$/i;
const STATEMENTS = [
  [/@charset[^;]*;/gi, "charset"],
  [/@import[^;]*;/gi, "imports"],
] as const;
const WITH_CHILDREN = new Set(["media", "supports", "keyframes", "page"]);

/** Reads a style sheet; what makes no sense is left out. */
export function parseCSS(css: string): Rule[] {
  return new Reader().read(css);
}

/** What stands in quotes, comments and blocks may look like anything: numbers stand for it. */
class Reader {
  private readonly _kept: string[] = [];

  read(css: string): Rule[] {
    let text = css
      .replaceAll("\0", "")
      .replaceAll("\r\n", "\n")
      .replace(COMMENT_OR_STRING, (found) => this._keep(found.startsWith("/*") ? "c" : "", found))
      .split("\n")
      .map((line) => line.trim())
      .filter(Boolean)
      .join("\n");
    for (let before = ""; before !== text; ) {
      before = text;
      text = text.replace(INNERMOST_BLOCK, (found) => this._keep("b", found));
    }
    return this._readRules(text);
  }

  private _keep(marker: string, text: string): string {
    return `\0${marker}${this._kept.push(text) - 1}\0`;
  }

  private _restore(text: string): string {
    if (!text.includes("\0")) return text;
    return this._restore(text.replace(PLACE, (_, at) => this._kept[at]));
  }

  private _readRules(text: string): Rule[] {
    const rules: Rule[] = [];
    let rest = text;
    for (const [statement, type] of STATEMENTS) {
      rest = rest.replace(statement, (found) => {
        rules.push({ selector: `@${type}`, type, styles: this._restore(found) });
        return "";
      });
    }
    const pieces = rest.split(BLOCK_PLACE);
    for (let at = 1; at < pieces.length; at += 2) {
      rules.push(this._readRule(pieces[at - 1], this._kept[Number(pieces[at])]));
    }
    return rules;
  }

  private _readRule(before: string, block: string): Rule {
    // A brace without its other half has no meaning.
    const head = before.replace(/^.*[{}]/s, "");
    const selector = this._restore(head.replace(COMMENT_PLACE, "")).trim();
    const type = TYPE.exec(selector)?.[1];
    const comment = head.match(COMMENT_PLACE)?.[0];
    const inside = block.slice(1, -1).replace(COMMENT_PLACE, "");
    return {
      selector,
      ...(type && { type }),
      ...(comment && { comments: this._restore(comment) }),
      ...(type && WITH_CHILDREN.has(type)
        ? { children: this._readRules(inside) }
        : { rules: this._readDeclarations(inside) }),
    };
  }

  private _readDeclarations(inside: string): Declaration[] {
    return inside
      .split(";")
      .map((piece) => piece.trim())
      .filter(Boolean)
      .flatMap((piece): Declaration[] => {
        const colon = piece.indexOf(":");
        if (colon < 0) return [{ key: "", value: this._restore(piece), defective: true }];
        const key = piece.slice(0, colon).trim();
        const value = this._restore(piece.slice(colon + 1))
          .replaceAll("\n", " ")
          .trim();
        return key && value ? [{ key, value }] : [];
      });
  }
}
