const KEPT = /[^A-Za-z0-9*_+\-./@]/g;

/** Writes every other character as %XX, or as %uXXXX where its code needs four digits. */
export function escape(text: string): string {
  return text.replace(KEPT, (character) => {
    const code = character.charCodeAt(0).toString(16).toUpperCase();
    return code.length > 2 ? `%u${code.padStart(4, "0")}` : `%${code.padStart(2, "0")}`;
  });
}
