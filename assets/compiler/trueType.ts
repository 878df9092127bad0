/** Measures are parts of the font's height. */
export interface FontMeasures {
  readonly ascent: number;
  /**
   * Positive for a depth below the baseline.
   */
  readonly descent: number;
  readonly advances: ReadonlyMap<string, number>;
}

/** The table of characters for the first 65,536 of them, as Windows reads it. */
const WINDOWS_UNICODE = 0x00030001;
/**
 * The format that lists the characters in segments of successive codes.
 */
const SEGMENTS = 4;

/** Reads the width of each character from a TrueType font. */
export function readMeasures(font: Buffer): FontMeasures {
  const tables = new Map<string, number>();
  // The directory begins at byte 12 with 16 bytes for each table: the name comes first, the place
  // in the file at byte 8.
  for (let i = 0; i < font.readUInt16BE(4); i++) {
    const entry = 12 + 16 * i;
    tables.set(font.toString("latin1", entry, entry + 4), font.readUInt32BE(entry + 8));
  }
  const table = (name: string): number => {
    const start = tables.get(name);
    if (start === undefined) throw new Error(`The font has no table "${name}".`);
    return start;
  };
  // The units in the font's height, by which all measures are divided: a width of 1024 in 2048
  // units is 0.5.
  const height = font.readUInt16BE(table("head") + 18);
  const header = table("hhea");
  const widths = table("hmtx");
  const lastWidth = font.readUInt16BE(header + 34) - 1;
  const advances = new Map<string, number>();
  for (const [code, glyph] of readGlyphs(font, table("cmap"))) {
    // An entry has 4 bytes and begins with the width. Glyphs after the last entry share its width:
    // with 3 entries, glyph 7 reads entry 2.
    const width = font.readUInt16BE(widths + 4 * Math.min(glyph, lastWidth));
    advances.set(String.fromCharCode(code), width / height);
  }
  return {
    ascent: font.readInt16BE(header + 4) / height,
    descent: -font.readInt16BE(header + 6) / height,
    advances,
  };
}

function* readGlyphs(font: Buffer, start: number): Generator<[code: number, glyph: number]> {
  const at = subtable(font, start);
  // This is twice the number of segments, and so the length in bytes of each of the four lists
  // that follow.
  const count = font.readUInt16BE(at + 6);
  // Two unused bytes stand between the ends and the starts, hence 16 and not 14.
  const [ends, starts] = [at + 14, at + 16 + count];
  const [deltas, ranges] = [starts + count, starts + 2 * count];
  for (let i = 0; i < count; i += 2) {
    const first = font.readUInt16BE(starts + i);
    const delta = font.readUInt16BE(deltas + i);
    const range = font.readUInt16BE(ranges + i);
    // The code 0xffff only closes the list of segments and is no character.
    for (let code = first; code <= font.readUInt16BE(ends + i) && code < 0xffff; code++) {
      // A range other than 0 is a distance in bytes, counted from the place where it is stored
      // itself.
      const listed =
        range === 0 ? code : font.readUInt16BE(ranges + i + range + 2 * (code - first));
      // The sum wraps at 65,536: code 65 with a delta of 65,500 gives glyph 29. A listed 0 stays
      // 0, which means that the character is missing.
      const glyph = listed === 0 ? 0 : (listed + delta) & 0xffff;
      if (glyph !== 0) yield [code, glyph];
    }
  }
}

function subtable(font: Buffer, start: number): number {
  for (let i = 0; i < font.readUInt16BE(start + 2); i++) {
    const entry = start + 4 + 8 * i;
    // Places of subtables count from the start of the character table, not of the file.
    const at = start + font.readUInt32BE(entry + 4);
    if (font.readUInt32BE(entry) === WINDOWS_UNICODE && font.readUInt16BE(at) === SEGMENTS)
      return at;
  }
  throw new Error("The font has no table of characters that is understood.");
}
