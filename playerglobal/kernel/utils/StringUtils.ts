type Conversion = (value: unknown, precision: string | undefined) => string;

const conversions: Readonly<Record<string, Conversion>> = {
  d: (value) => String(Math.trunc(Number(value))),
  x: (value) => (Number(value) >>> 0).toString(16),
  X: (value) => (Number(value) >>> 0).toString(16).toUpperCase(),
  f: (value, precision = "6") => Number(value).toFixed(Number(precision)),
  s: (value) => String(value),
};

const CONTROL_NAMES: Readonly<Record<string, string>> = {
  "\n": "\\n",
  "\r": "\\r",
  "\t": "\\t",
  '"': '\\"',
  "\\": "\\\\",
};

/** Helpers of the listings that tags and actions print of themselves. */
export const StringUtils = {
  /** A text of blanks. */
  repeat(count: number): string {
    return " ".repeat(count);
  },

  /** Fills a format such as "%02x"; knows the conversions d, x, X, f, s and "%%". */
  printf(format: string, ...values: readonly unknown[]): string {
    let next = 0;
    return format.replace(
      /%(?:%|(0?)(\d*)(?:\.(\d+))?([dxXfs]))/g,
      (whole, zero: string, width: string, precision: string | undefined, kind?: string) => {
        if (kind === undefined) return whole[0];
        const text = conversions[kind](values[next++], precision);
        return zero && text.startsWith("-")
          ? `-${text.slice(1).padStart(Number(width) - 1, "0")}`
          : text.padStart(Number(width), zero || " ");
      },
    );
  },

  /** Keeps a text on one line, fit to stand between double quotes. */
  simpleEscape(text: string): string {
    // biome-ignore lint/suspicious/noControlCharactersInRegex: those are what it writes out
    return text.replace(/[\x00-\x1f"\\]/g, (character) => {
      const code = character.charCodeAt(0).toString(16).padStart(2, "0");
      return CONTROL_NAMES[character] ?? `\\x${code}`;
    });
  },
} as const;
