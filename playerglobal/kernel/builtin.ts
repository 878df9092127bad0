import type { ByteArray } from "../language/ByteArray";

/** A file of the bundle, or one that was registered later. */
export interface EmbeddedFile {
  base64?: string;
  byteLength?: number;
  /** 0 for libraries, 1 for plain files. */
  domainType?: number;
  /** Of images. */
  width?: number;
  height?: number;
  /** The decoded bytes, until `bytes` takes them over. */
  array?: ArrayBuffer | null;
  bytes?: ByteArray;
  /** What was made of the bytes. */
  instance?: unknown;
  /** The record came with a file that was registered at run time, and goes with it. */
  runtime?: true;
}

export interface EmbeddedFont {
  base64?: string | null;
  byteLength?: number;
  /** The TrueType file, until the font engine has it. */
  array?: ArrayBuffer | null;
  fontName?: string;
}

/** What the bundle brings. Its scripts fill the tables; a library stands there by path and by id. */
export const builtin = {
  files: {} as Record<string, EmbeddedFile | undefined>,
  fonts: {} as Record<string, EmbeddedFont | undefined>,
  /** Classes that are present, by the name of their fragment. */
  fragments: { playerglobal: { timestamp: Date.now() } } as Record<
    string,
    { timestamp: number } | undefined
  >,
};

/**
 * Ids of libraries by path, and paths by a second id that the bundle gives each library. A library
 * that comes in parts also has their ids.
 */
export const relation = {
  fragments: {} as Record<string, string | undefined>,
  compressed: {} as Record<string, string | undefined>,
  parts: {} as Record<string, string[] | undefined>,
};
