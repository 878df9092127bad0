import type { Delivery } from "../kernel/deliveries";

/**
 * The file that brings what the first screens need of the game's libraries, fonts and pictures:
 * "WUMB", the length of the index (32 bits, little-endian), the index as JSON in UTF-8, then the
 * bodies. Its index lists the files that bring the rest, which are made in the same way. The compiler
 * in `assets/` writes them; start-up reads them into the tables of `builtin`, `relation` and
 * `catalogInfo`.
 */
export const BUNDLE_FILE = "Wumbas.assets";
export const BUNDLE_MAGIC = "WUMB";
/** Bytes before the index. */
export const BUNDLE_HEADER = 8;

/**
 * A page that was opened from a file may not fetch. For each file it loads the script of that name
 * instead, which calls `asc.builtin.receive` with the same bytes in Base64.
 */
export const scriptOf = (file: string): string => `${file}.js`;

export type PackingMethod = "zlib" | "lzma";

export interface BundleBody {
  /** Counted from the end of the index. */
  readonly offset: number;
  /** Bytes in the file. */
  readonly packed: number;
  /** Bytes after unpacking. */
  readonly size: number;
  /** Without one, the body is stored as it is. */
  readonly method?: PackingMethod;
}

export interface BundleFile extends BundleBody {
  readonly key: string;
  /** Of images. */
  readonly width?: number;
  readonly height?: number;
}

export interface BundleFont extends BundleBody {
  readonly key: string;
}

export interface BundleLibrary {
  /** The name of its fragment. */
  readonly name: string;
  readonly id: string;
  /** The id of the library that this is only a part of. */
  readonly partOf?: string;
  /** The second id, which leads back to the path. */
  readonly pathId: string;
  readonly file: BundleFile;
  readonly fonts: readonly BundleFont[];
  /** The symbol classes that it adds to the global definitions, by registered name. */
  readonly definitions: readonly string[];
}

/** All in the order in which the records are to be made: the runtime's fonts, libraries, files. */
export interface BundleIndex {
  readonly fonts: readonly BundleFont[];
  readonly libraries: readonly BundleLibrary[];
  readonly files: readonly BundleFile[];
  /** Fragments whose classes are present besides those of the libraries. */
  readonly fragments: readonly string[];
  /** The files that follow, in the order in which players need them. */
  readonly next?: readonly Delivery[];
}
