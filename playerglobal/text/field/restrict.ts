const ANY = ".";
const NONE = "(?!)";
/** A character, perhaps escaped, and the end of a range that begins with it. */
const PIECE = /(?:\\(.)|(.))(?:-(?:\\(.)|(.)))?/gsu;

/**
 * Compiles the list of characters that may be typed, such as "A-Z 0-9^Q": what follows a caret sign
 * is excluded, up to the next one. The pattern matches the characters that are refused.
 */
export function compileRestriction(restrict: string): RegExp {
  const parts = restrict.match(/(?:\\.|[^^\\])+|\^/gsu) ?? [];
  let refused = parts[0] === "^" ? NONE : ANY;
  let isExcluding = false;
  for (const part of parts) {
    if (part === "^") {
      isExcluding = !isExcluding;
      continue;
    }
    const set = `[${part.replace(PIECE, writeRange)}]`;
    refused = isExcluding ? `(?:${set}|${refused})` : `(?!${set})${refused}`;
  }
  return new RegExp(`^(?:${refused})`, "su");
}

function writeRange(_piece: string, ...[a, b, c, d]: (string | undefined)[]): string {
  const from = (a ?? b)!.codePointAt(0)!;
  const to = (c ?? d)?.codePointAt(0) ?? from;
  const [low, high] = from < to ? [from, to] : [to, from];
  return `\\u{${low.toString(16)}}-\\u{${high.toString(16)}}`;
}

/** Characters that are refused are tried in the other case before they are left out. */
export function applyRestriction(text: string, refused: RegExp): string {
  let result = "";
  for (const char of text) {
    const forms = [char, char.toUpperCase(), char.toLowerCase()];
    result += forms.find((form) => !refused.test(form)) ?? "";
  }
  return result;
}
