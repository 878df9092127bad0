import { relation } from "../kernel/builtin";
import { settings } from "../kernel/settings";
import { md5 } from "../kernel/utils/md5";
import { getAbsoluteURL, getRelativeURL } from "../kernel/utils/url";
import type { ByteArray } from "../language/ByteArray";
import { encodeUtf8 } from "../language/utf8";

/** "__" and 32 digits. */
const ID_LENGTH = 34;
/** How many bytes of either end go into the digest. */
const SAMPLE = 256;

/**
 * The id under which a file's classes, caches and definitions are kept. The bundle fixes those of
 * its own libraries; other files get one from their size and the bytes at their ends.
 */
export function libraryId(bytes: ByteArray | null, name?: string | null): string {
  const path = name?.replaceAll("\\", "/");
  if (path?.startsWith("__") && path.length === ID_LENGTH) return path;
  return (path && relatedId(path)) || `__${md5(encodeUtf8(sampleOf(bytes?.__bytes())))}`;
}

function relatedId(path: string): string | undefined {
  const { fragments } = relation;
  return fragments[bundleKey(path)] ?? fragments[bundleKey(pageAddress(path))];
}

/** A path without a fragment belongs to the project's own. */
function bundleKey(path: string): string {
  return path.startsWith("{") ? path : `{${settings.projectName}}/${path.replace(/^[./]+/, "")}`;
}

function pageAddress(path: string): string {
  if (typeof document === "undefined") return path;
  return getRelativeURL(getAbsoluteURL(path)).replace(/\/?\?.*$/, "");
}

function sampleOf(bytes: Uint8Array = new Uint8Array()): string {
  const { length } = bytes;
  const head = bytes.subarray(0, SAMPLE);
  const tail = bytes.slice(Math.max(0, length - SAMPLE) + 1).reverse();
  return `${length}${head.join("")}${tail.join("")}`;
}
