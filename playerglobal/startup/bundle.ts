import { decodeBase64 } from "../kernel/base64";
import { builtin, type EmbeddedFile, relation } from "../kernel/builtin";
import { catalogInfo } from "../kernel/catalog";
import { expectDeliveries } from "../kernel/deliveries";
import { Error } from "../kernel/errors/Error";
import { scripts } from "../kernel/ScriptLoader";
import { decompress } from "../language/compression";
import { decodeUtf8 } from "../language/utf8";
import {
  BUNDLE_HEADER,
  BUNDLE_MAGIC,
  type BundleBody,
  type BundleFile,
  type BundleFont,
  type BundleIndex,
  type BundleLibrary,
  scriptOf,
} from "./bundleFormat";

type Unpack = (key: string, body: BundleBody) => ArrayBuffer;

/** Libraries and plain files. */
const LIBRARY = 0;
const PLAIN = 1;
/** Where classes without a package are listed. */
const TOP_LEVEL = "global";

/** Its files lie beside the page's script. */
const FOLDER = import.meta.url.replace(/[^/]*$/, "");

let received: Uint8Array<ArrayBuffer> | null = null;

/** For the scripts that stand in for files. */
export function receive(base64: string): void {
  received = decodeBase64(base64);
}

export async function downloadBundle(file: string): Promise<ArrayBuffer> {
  if (FOLDER.startsWith("http")) {
    try {
      const response = await fetch(FOLDER + file);
      const content = await response.arrayBuffer();
      // Some hosts answer with a page of their own, whatever is asked for.
      if (response.ok && isBundle(content)) return content;
    } catch {
      // Some shells serve scripts only.
    }
  }
  await scripts.load(FOLDER + scriptOf(file));
  if (received === null) throw new Error(`${scriptOf(file)} has brought nothing.`);
  const { buffer } = received;
  received = null;
  return buffer;
}

/**
 * Enters what a file of the bundle holds; nothing that is there already is replaced. Throws when the
 * file did not arrive whole.
 */
export function readBundle(buffer: ArrayBuffer): void {
  if (!isBundle(buffer)) throw new Error("This is no file of the bundle.");
  const file = new Uint8Array(buffer);
  const indexLength = new DataView(buffer).getUint32(BUNDLE_MAGIC.length, true);
  const start = BUNDLE_HEADER + indexLength;
  const index: BundleIndex = JSON.parse(decodeUtf8(file, BUNDLE_HEADER, start));
  const unpack: Unpack = (key, body) => unpackBody(file, start, key, body);

  addFonts(index.fonts, unpack);
  for (const library of index.libraries) addLibrary(library, unpack);
  for (const entry of index.files) addFile(entry, PLAIN, unpack);
  markPresent(...index.fragments);
  expectDeliveries(index.next ?? []);
}

function isBundle(buffer: ArrayBuffer): boolean {
  return decodeUtf8(new Uint8Array(buffer), 0, BUNDLE_MAGIC.length) === BUNDLE_MAGIC;
}

function unpackBody(
  file: Uint8Array<ArrayBuffer>,
  start: number,
  key: string,
  { offset, packed, size, method }: BundleBody,
): ArrayBuffer {
  const from = start + offset;
  const body = file.subarray(from, from + packed);
  // A copy, so that the file as a whole can be given up.
  const bytes = method === undefined ? body.slice() : decompress(body, method, size);
  if (bytes?.length !== size) throw new Error(`"${key}" has arrived damaged.`);
  return bytes.buffer;
}

function addLibrary(library: BundleLibrary, unpack: Unpack): void {
  const { name, id, partOf, pathId, file, fonts, definitions } = library;
  // A library comes again when something else of its file was damaged.
  if (builtin.fragments[id]) return;
  const record = addFile(file, LIBRARY, unpack);
  builtin.files[id] ??= record;
  addFonts(fonts, unpack);
  markPresent(name, id);
  relation.fragments[file.key] ??= id;
  if (partOf !== undefined) {
    relation.parts[partOf] ??= [];
    relation.parts[partOf].push(id);
  }
  relation.compressed[pathId] ??= file.key;
  catalogInfo[TOP_LEVEL] ??= [];
  catalogInfo[TOP_LEVEL].push(...definitions);
}

function addFile(file: BundleFile, domainType: number, unpack: Unpack): EmbeddedFile {
  const { key, size: byteLength, width, height } = file;
  builtin.files[key] ??= { byteLength, domainType, width, height, array: unpack(key, file) };
  return builtin.files[key];
}

function addFonts(fonts: readonly BundleFont[], unpack: Unpack): void {
  for (const font of fonts) {
    const { key, size: byteLength } = font;
    builtin.fonts[key] ??= { byteLength, array: unpack(key, font) };
  }
}

function markPresent(...names: readonly string[]): void {
  for (const name of names) builtin.fragments[name] ??= { timestamp: Date.now() };
}
