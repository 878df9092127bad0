/**
 * Reduces markup to plain text by successive replacements whose order matters.
 */
const ENTITIES: Readonly<Record<string, string>> = {
  lt: "<",
  gt: ">",
  amp: "&",
  quot: '"',
  apos: "'",
  nbsp: "\u00a0",
};

/** The text of markup, without its formats. */
export function plainTextOf(html: string, condenseWhite: boolean): string {
  // Source line breaks go before tags add their own, and entities are read last, so "&lt;b&gt;"
  // stays visible as "<b>".
  return (condenseWhite ? html.replace(/[\r\n]/g, "") : html)
    .replace(/<(?:br\b[^>]*|\/(?:p|li)\s*)>/gi, "\n")
    .replace(/<\/?[a-z][^>]*>/gi, "")
    .replace(/&(?:#(\d+)|#x([\da-f]+)|(\w+));/gi, readEntity)
    .replace(/[\r\n]+$/, "");
}

function readEntity(whole: string, decimal?: string, hex?: string, name?: string): string {
  if (name !== undefined) return Object.hasOwn(ENTITIES, name) ? ENTITIES[name] : whole;
  const code = decimal === undefined ? Number.parseInt(hex!, 16) : Number(decimal);
  // String.fromCodePoint throws above 0x10ffff, so such an entity stays as written.
  return code <= 0x10ffff ? String.fromCodePoint(code) : whole;
}
