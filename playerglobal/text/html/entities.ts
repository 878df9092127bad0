/**
 * Translates between characters and their entities; both directions share one table, so what
 * encodeEntities writes decodeEntities reads back.
 */
const NAMED: ReadonlyMap<string, string> = new Map([
  ["lt", "<"],
  ["gt", ">"],
  ["amp", "&"],
  ["quot", '"'],
  ["apos", "'"],
  ["nbsp", "\u00a0"],
]);
const NAMES: ReadonlyMap<string, string> = new Map(
  Array.from(NAMED, ([name, char]) => [char, name]),
);

export function decodeEntities(markup: string): string {
  return markup.replace(/&(?:#(\d+)|#x([\da-f]+)|(\w+));/gi, readEntity);
}

/** Others than the known ones stay as they are. */
function readEntity(whole: string, decimal?: string, hex?: string, name?: string): string {
  if (name !== undefined) return NAMED.get(name.toLowerCase()) ?? whole;
  const code = decimal === undefined ? Number.parseInt(hex!, 16) : Number(decimal);
  // Beyond the last Unicode code point fromCodePoint would throw, so such an entity stays as text.
  return code <= 0x10ffff ? String.fromCodePoint(code) : whole;
}

/** Text never becomes markup, nor ends an attribute. */
export function encodeEntities(text: string): string {
  // Each character of this class needs an entry in NAMED, or "&undefined;" would be written.
  return text.replace(/[<>&"'\u00a0]/g, (char) => `&${NAMES.get(char)};`);
}
