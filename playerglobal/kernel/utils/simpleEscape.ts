const ESCAPES: Readonly<Record<string, string>> = {
  "\n": "\\n",
  "\r": "\\r",
  "\t": "\\t",
  '"': '\\"',
  "\\": "\\\\",
};

/** Keeps a text on one line of a listing, fit to stand between double quotes. */
export function simpleEscape(text: string): string {
  // biome-ignore lint/suspicious/noControlCharactersInRegex: those are what it writes out
  return text.replace(/[\x00-\x1f"\\]/g, (character) => {
    const code = character.charCodeAt(0).toString(16).padStart(2, "0");
    return ESCAPES[character] ?? `\\x${code}`;
  });
}
