/*
 * Compiles the libraries one after the other and gathers them with the fonts into one bundle. Each
 * content goes through the same store, which answers where it lies; these places make up the
 * index. The index can be written only when every content has been added, so joining comes last.
 * The result is written twice: as a binary file, and as a script that hands over the same bytes in
 * base64.
 */
import { createHash } from "node:crypto";
import { mkdirSync, writeFileSync } from "node:fs";
import { deflateSync } from "node:zlib";
import type { LibraryTable } from "../../game/symbols/LibraryTable";
import {
  BUNDLE_FILE,
  BUNDLE_HEADER,
  BUNDLE_MAGIC,
  BUNDLE_SCRIPT,
  type BundleBody,
  type BundleFont,
  type BundleIndex,
  type BundleLibrary,
} from "../../playerglobal/startup/bundleFormat";
import { deviceFaces, deviceKey, embeddedFaces, embeddedKey } from "../fonts/faces";
import { tables } from "../libraries/tables";
import { type CompiledLibrary, compileLibrary } from "./compileLibrary";
import { readSource } from "./sources";

/** What does not shrink by this share, as sounds, is stored as it is. */
const WORTH_PACKING = 0.95;

/** Makes the file that the page loads, and the script that stands in for it. */
export async function buildAssets(folder: string): Promise<void> {
  const bodies = new Bodies();
  const font = (key: string, file: string): BundleFont => ({
    key,
    ...bodies.add(readSource(`fonts/${file}`)),
  });
  const fonts = deviceFaces.map((face) => font(deviceKey(face), face.file));
  const libraries: BundleLibrary[] = [];
  for (const table of tables) {
    const compiled = await compileLibrary(table);
    const library = describeLibrary(table, compiled, bodies.add(compiled.swf));
    const faces = embeddedFaces.filter((face) => face.library === table.name);
    const own = faces.map((face) => font(embeddedKey(face, table.id), face.file));
    libraries.push({ ...library, fonts: own });
    report(table.name, compiled, library.file);
  }
  const file = bodies.join({ fonts, libraries, files: [], fragments: ["Wumbas"] });
  mkdirSync(folder, { recursive: true });
  writeFileSync(`${folder}/${BUNDLE_FILE}`, file);
  // Base64 has neither quotes nor backslashes, so the text needs no escaping within the string.
  const script = `asc.builtin.receive("${file.toString("base64")}");\n`;
  writeFileSync(`${folder}/${BUNDLE_SCRIPT}`, script);
}

function describeLibrary(
  { name, id }: LibraryTable,
  { symbols }: CompiledLibrary,
  body: BundleBody,
): BundleLibrary {
  const key = `{${name}}/component/library.swf`;
  const pathId = `__${createHash("md5").update(key).digest("hex")}`;
  // Only the last dot separates package and class: "a.b.Cart" becomes "a.b::Cart", and a name
  // without a dot stays as it is.
  const definitions = symbols.map((symbol) => symbol.replace(/\.(?=[^.]*$)/, "::"));
  return { name, id, pathId, file: { key, ...body }, fonts: [], definitions };
}

function report(name: string, { symbols, isNew }: CompiledLibrary, body: BundleBody): void {
  const sizes = [body.size, body.packed].map((size) => `${Math.round(size / 1024)} kB`);
  const state = isNew ? "made anew" : "unchanged";
  console.log(`${name}: ${symbols.length} symbols, ${sizes[0]}, packed ${sizes[1]}, ${state}`);
}

/** The contents of the bundle, one after the other; equal ones stand there once. */
class Bodies {
  private readonly _parts: Buffer[] = [];
  private readonly _known = new Map<string, BundleBody>();
  /**
   * Offsets count from the first content, not from the start of the file: the length of the index
   * is not known until all are added.
   */
  private _length = 0;

  add(content: Uint8Array): BundleBody {
    const hash = createHash("sha256").update(content).digest("hex");
    const known = this._known.get(hash);
    if (known) return known;
    const packed = deflateSync(content, { level: 9 });
    // Of 1000 bytes, 940 packed are kept, but at 960 the raw ones are stored. Raw content has
    // equal `packed` and `size`, packed content never, so the two can be told apart without a
    // flag.
    const isWorth = packed.length < content.length * WORTH_PACKING;
    const part = isWorth ? packed : Buffer.from(content);
    const body = { offset: this._length, packed: part.length, size: content.length };
    this._parts.push(part);
    this._length += part.length;
    this._known.set(hash, body);
    return body;
  }

  /**
   * The header holds the magic and then the length of the index in bytes, little-endian. The
   * contents follow the index in the order in which they were added, as their offsets demand.
   */
  join(index: BundleIndex): Buffer {
    const text = Buffer.from(JSON.stringify(index));
    const header = Buffer.alloc(BUNDLE_HEADER);
    header.write(BUNDLE_MAGIC, "latin1");
    header.writeUInt32LE(text.length, BUNDLE_MAGIC.length);
    return Buffer.concat([header, text, ...this._parts]);
  }
}
