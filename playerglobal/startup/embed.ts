import { Bitmap } from "../display/Bitmap";
import { PixelSnapping } from "../display/constants";
import { builtin } from "../kernel/builtin";
import type { ClassObject } from "../kernel/types";
import { ByteArray } from "../language/ByteArray";
import { getMimeType } from "../language/getMimeType";

/** What the source of a program says about an embedded file. */
interface Embed {
  /** The file's key in the bundle. */
  readonly source?: unknown;
  /** Taken from the bytes when it is not given. */
  readonly mimeType?: unknown;
  readonly smoothing?: unknown;
}

interface Argument {
  readonly key: string;
  readonly value: unknown;
}

/** Resolves the metadata "Embed"; null for any other, and for files that are not there. */
export function getMeta(tag: unknown, args: unknown): ClassObject | null {
  if (tag !== "Embed" || !Array.isArray(args)) return null;
  return embed(Object.fromEntries((args as Argument[]).map(({ key, value }) => [key, value])));
}

/**
 * The class of an embedded file: each instance is a byte array or a bitmap of its own. Files are
 * there once start-up has constructed them.
 */
export function embed({ source, mimeType, smoothing }: Embed): ClassObject | null {
  const file = typeof source === "string" ? builtin.files[source] : null;
  if (!file || !(file.bytes instanceof ByteArray)) return null;
  const { bytes, instance } = file;
  const type = mimeType ?? getMimeType(bytes);
  if (type === "application/octet-stream") return bytesClass(bytes);
  const isImage = instance instanceof Bitmap && String(type).startsWith("image/");
  return isImage ? bitmapClass(instance, Boolean(smoothing)) : null;
}

function bytesClass(bytes: ByteArray): ClassObject {
  return class extends ByteArray {
    constructor() {
      super();
      this.__fromByteArray(bytes);
    }
  };
}

function bitmapClass(image: Bitmap, smoothing: boolean): ClassObject {
  return class extends Bitmap {
    constructor() {
      super(image._bitmapData?.clone() ?? null, PixelSnapping.AUTO, smoothing);
    }
  };
}
