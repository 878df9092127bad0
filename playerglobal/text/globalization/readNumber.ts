export interface FoundNumber {
  readonly value: number;
  readonly start: number;
  readonly end: number;
}

/** Marks of direction may stand before a sign. */
const NUMBER = /(?:[\u200e\u200f\u061c]*[-\u2212]\s?)?\d+(?:[.,'\u2019\s\u066b\u066c]\d+)*/;
const PIECE = /(\D?)(\d+)/g;

function signsOf(locale: string): { decimal: string; zero: number } {
  const format = new Intl.NumberFormat(locale, { minimumFractionDigits: 1 });
  const decimal = format.formatToParts(0).find(({ type }) => type === "decimal")!.value;
  return { decimal, zero: format.format(0).codePointAt(0)! };
}

/**
 * Finds the first number of a text, as the locale writes numbers. A single sign that cannot stand
 * before a group of digits is taken for the decimal one, whatever the locale's is.
 */
export function readNumber(text: string, locale: string): FoundNumber | null {
  const { decimal, zero } = signsOf(locale);
  const plain = text.replace(/\p{Nd}/gu, (digit) => {
    const value = digit.codePointAt(0)! - zero;
    return value >= 0 && value < 10 ? String(value) : digit;
  });
  const match = NUMBER.exec(plain);
  if (match === null) return null;
  const sign = /^\D*/.exec(match[0])![0];
  let digits = "";
  let end = match.index + sign.length;
  let grouping = "";
  const pieces = [...match[0].slice(sign.length).matchAll(PIECE)];
  for (const [index, [whole, separator, run]] of pieces.entries()) {
    const isGroup =
      separator !== decimal &&
      (grouping === "" || separator === grouping) &&
      (run.length === 3 || (run.length === 2 && index < pieces.length - 1));
    if (index > 0 && !isGroup) {
      if (/\s/.test(separator)) break;
      digits += `.${run}`;
      end += whole.length;
      break;
    }
    if (index > 0) grouping = separator;
    digits += run;
    end += whole.length;
  }
  const value = Number(digits);
  return { value: sign === "" ? value : -value, start: match.index, end };
}
