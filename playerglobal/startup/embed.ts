import { Bitmap } from "../display/Bitmap";
import { PixelSnapping } from "../display/constants";
import { Loader } from "../display/Loader";
import { MovieClip } from "../display/MovieClip";
import { setTimeout } from "../events/timing";
import { builtin } from "../kernel/builtin";
import { logError } from "../kernel/log";
import type { ClassObject } from "../kernel/types";
import { ByteArray } from "../language/ByteArray";
import { getMimeType } from "../language/getMimeType";
import { XML } from "../language/xml/XML";
import { Sound } from "../media/Sound";
import { ApplicationDomain } from "../services/ApplicationDomain";
import { LoaderContext } from "../services/LoaderContext";
import { SWF } from "../swf/SWF";
import { Font } from "../text/font/Font";

/** What the source of a program says about an embedded file. */
interface Embed {
  /** The file's key in the bundle. */
  readonly source?: unknown;
  /** Taken from the bytes when it is not given. */
  readonly mimeType?: unknown;
  /** One character of a library, in place of the whole. */
  readonly symbol?: unknown;
  readonly smoothing?: unknown;
  readonly fontName?: unknown;
  readonly fontFamily?: unknown;
}

interface Argument {
  readonly key: string;
  readonly value: unknown;
}

const FONT_TYPES: readonly unknown[] = ["application/x-font", "application/x-font-truetype"];

/** Resolves the metadata "Embed"; null for any other, and for files that are not there. */
export function getMeta(tag: unknown, args: unknown): ClassObject | null {
  if (tag !== "Embed" || !Array.isArray(args)) return null;
  return embed(Object.fromEntries((args as Argument[]).map(({ key, value }) => [key, value])));
}

/**
 * The class of an embedded file: each instance is a byte array, a bitmap, a sound or a clip of its own.
 * Files are there once start-up has constructed them.
 */
export function embed(wanted: Embed): ClassObject | null {
  const { source, mimeType, fontName, fontFamily } = wanted;
  if (typeof source !== "string") return null;
  const isFont = mimeType
    ? FONT_TYPES.includes(mimeType)
    : Boolean(fontName || fontFamily) || source.indexOf(".ttf") > 0;
  // Fonts are known by their names, not by their files.
  if (isFont) return fontClass(String(fontName || fontFamily));
  const file = builtin.files[source];
  if (!(file?.bytes instanceof ByteArray)) return null;
  const { bytes, instance } = file;
  const type = String(mimeType ?? getMimeType(bytes));
  if (type === "application/octet-stream") return bytesClass(bytes);
  if (type === "application/x-shockwave-zovir") {
    if (!(instance instanceof SWF)) return null;
    return wanted.symbol
      ? symbolClass(instance, String(wanted.symbol), source)
      : clipClass(instance);
  }
  if (type === "text/xml") {
    const isText = typeof instance === "string" || instance instanceof ByteArray;
    return isText ? documentClass(instance) : null;
  }
  if (type === "audio/mpeg") return instance instanceof Sound ? soundClass(instance) : null;
  const isImage = instance instanceof Bitmap && type.startsWith("image/");
  return isImage ? bitmapClass(instance, Boolean(wanted.smoothing)) : null;
}

function fontClass(name: string): ClassObject {
  return class extends Font {
    constructor() {
      super();
      this.__copyFrom(Font.__findEmbeddedFont(name));
    }
  };
}

function symbolClass(library: SWF, name: string, source: string): ClassObject | null {
  const id = library.getSWFAsset(name)?.characterId ?? library.getSWFSymbol(name)?.tagId;
  if (id !== undefined) return library.getDisplayObjectConstructorPublicAPI(id);
  logError(`Can't find symbol "${name}" in "${source}".`);
  return null;
}

function clipClass(library: SWF): ClassObject {
  return class extends MovieClip {
    constructor() {
      super();
      const loader = new Loader();
      this.addChild(loader);
      const domain = new ApplicationDomain(ApplicationDomain.currentDomain);
      setTimeout(() => {
        loader.__setupLoaderInfo(null, new LoaderContext(false, domain)).__fromSWF(library);
      }, 0);
    }
  };
}

function documentClass(text: unknown): ClassObject {
  return Object.defineProperty(class {}, "data", { value: new XML(text) });
}

function soundClass(sound: Sound): ClassObject {
  return class extends Sound {
    constructor() {
      super();
      this.__fromAudioBuffer(sound._buffer);
    }
  };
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
