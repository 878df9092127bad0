/*
 * Gives web pages access to a Clipboard under their own type names, which are translated to the
 * clipboard's formats on the way in and back on the way out. Data are checked by type before they
 * are stored. For a drag the object also carries the allowed actions and the chosen one, which
 * effectAllowed and dropEffect express in the words of web scripts. On a transfer that is not
 * writable, setData, clearData and the setter of effectAllowed change nothing.
 */
import { ClipboardFormats } from "../../display/constants";
import { AS3Object } from "../../kernel/AS3Object";
import { TypeError } from "../../kernel/errors/topLevel";
import { register } from "../../kernel/register";
import { as, strict } from "../../kernel/typeTests";
import { BitmapData } from "../../render/bitmap/BitmapData";
import { Clipboard } from "../desktop/Clipboard";
import { NativeDragActions, NativeDragOptions } from "../desktop/dragging";
import { File } from "../files/File";

const TEXT_TYPE = "text/plain";
const HTML_TYPE = "text/html";
const URI_LIST_TYPE = "text/uri-list";
const BITMAP_TYPE = "image/x-vnd.devuz.air.bitmap";
const FILE_LIST_TYPE = "application/x-vnd.devuz.air.file-list";

/** What pages call the clipboard's formats. All others have one name. */
const FORMATS = new Map<string, string>([
  [TEXT_TYPE, ClipboardFormats.TEXT_FORMAT],
  [HTML_TYPE, ClipboardFormats.HTML_FORMAT],
  [URI_LIST_TYPE, ClipboardFormats.URL_FORMAT],
  [BITMAP_TYPE, ClipboardFormats.BITMAP_FORMAT],
  [FILE_LIST_TYPE, ClipboardFormats.FILE_LIST_FORMAT],
]);
/**
 * Derived from FORMATS, so a new pair added there works in both directions.
 */
const TYPES = new Map([...FORMATS].map(([type, format]) => [format, type]));

/** By what is allowed: 1 for a copy, 2 for a move, 4 for a link. */
const EFFECTS = ["none", "copy", "move", "copyMove", "link", "copyLink", "linkMove", "all"];

const formatOf = (type: string): string => FORMATS.get(type) ?? type;

/** A clipboard as web pages know it: the data of a transfer, which may be a drag. */
export class JSClipboard extends AS3Object {
  static readonly TEXT_TYPE = TEXT_TYPE;
  static readonly HTML_TYPE = HTML_TYPE;
  static readonly URI_LIST_TYPE = URI_LIST_TYPE;
  static readonly BITMAP_TYPE = BITMAP_TYPE;
  static readonly FILE_LIST_TYPE = FILE_LIST_TYPE;

  private readonly _writable: boolean;
  private readonly _forDragging: boolean;
  private readonly _clipboard: Clipboard;
  /**
   * Null outside a drag unless it is set later; effectAllowed then answers "all".
   */
  private _dragOptions: NativeDragOptions | null = null;
  private _dropAction: string | null = null;
  /** Read by the holder of the transfer. */
  propagationStopped = false;

  static {
    register(JSClipboard, "zovir.desktop::JSClipboard");
  }

  constructor(
    writable: boolean,
    forDragging: boolean,
    clipboard: Clipboard | null = null,
    dragOptions: NativeDragOptions | null = null,
  ) {
    super();
    this._writable = Boolean(writable);
    this._forDragging = Boolean(forDragging);
    this._clipboard = strict(clipboard, Clipboard) ?? new Clipboard();
    // Checked even when there is no drag, but kept only for one.
    const options = strict(dragOptions, NativeDragOptions);
    if (!this._forDragging) return;
    this._dragOptions = options ?? new NativeDragOptions();
    this._dropAction = NativeDragActions.NONE;
  }

  /** Lines of addresses. Only a break between letters or digits ends one. */
  static urisFromURIList(text: string): string[] {
    // "a\r\nb" gives two addresses. "a/\r\nb" stays one, because a slash and a line break have no
    // word boundary between them.
    const uris = String(text).split(/\b\r?\n\b/);
    // Only a comment in the first line is dropped.
    if (uris[0]?.startsWith("#")) uris.shift();
    return uris;
  }

  get clipboard(): Clipboard {
    return this._clipboard;
  }

  get dragOptions(): NativeDragOptions | null {
    return this._dragOptions;
  }
  set dragOptions(value: NativeDragOptions | null) {
    this._dragOptions = strict(value, NativeDragOptions);
  }

  get types(): string[] {
    return this._clipboard.formats.map((format) => TYPES.get(format) ?? format);
  }

  get dropEffect(): string | null {
    return this._dropAction;
  }
  set dropEffect(value: string | null) {
    // An unknown word, or a call outside a drag, leaves the former action without an error.
    const isKnown = ["copy", "move", "link", "none"].includes(value as string);
    if (this._forDragging && isKnown) this._dropAction = value;
  }

  get effectAllowed(): string {
    const options = this._dragOptions;
    if (options === null) return "all";
    const { allowCopy, allowMove, allowLink } = options;
    return EFFECTS[(allowCopy ? 1 : 0) + (allowMove ? 2 : 0) + (allowLink ? 4 : 0)];
  }
  set effectAllowed(value: string) {
    // The search is the reverse of the getter: "linkMove" is at 6, which sets move (2) and link
    // (4) and clears copy. An unknown word gives -1 and changes nothing. The flags are written
    // into the options object itself, so whoever shares it sees them.
    const mask = EFFECTS.indexOf(value);
    if (!this._writable || mask < 0 || this._dragOptions === null) return;
    this._dragOptions.allowCopy = (mask & 1) !== 0;
    this._dragOptions.allowMove = (mask & 2) !== 0;
    this._dragOptions.allowLink = (mask & 4) !== 0;
  }

  getData(type: string): unknown {
    return this._clipboard.getData(formatOf(type));
  }

  /** Answers whether the data were taken. */
  setData(type: string, data: unknown): boolean {
    if (!this._writable) return false;
    const value = checked(type, data);
    // Several addresses in one list end here: the caller gets false and the clipboard keeps what
    // it had. Wrong types do not come this far, since checked throws for them.
    if (value === undefined) return false;
    this._clipboard.setData(formatOf(type), value);
    return true;
  }

  clearData(type: string): void {
    if (this._writable) this._clipboard.clearData(formatOf(type));
  }

  clearAllData(): void {
    this._clipboard.clear();
  }
}

/** What is stored for the data; undefined when the clipboard has no place for them. */
function checked(type: string, data: unknown): unknown {
  switch (type) {
    case TEXT_TYPE:
    case HTML_TYPE:
      // An empty string is accepted, as only null or undefined leads to the refusal.
      return as(data, String) ?? refuse(type, "of type String");
    case URI_LIST_TYPE: {
      const uris = JSClipboard.urisFromURIList(as(data, String) ?? refuse(type, "of type String"));
      // The URL format takes one address, so "a\r\nb" gives undefined.
      return uris.length === 1 ? uris[0] : undefined;
    }
    case BITMAP_TYPE:
      if (data instanceof BitmapData) return data;
      return refuse(type, "of type zovir.display.BitmapData");
    case FILE_LIST_TYPE: {
      const files = listOf(data);
      // An empty list passes, because every is true for it. Data that are no list give null here
      // and are refused.
      if (files?.every((file) => file instanceof File)) return files;
      return refuse(type, "an array containing objects of type zovir.filesystem.File");
    }
    default:
      // Missing data become null, since undefined would tell setData that nothing can be stored.
      return data ?? null;
  }
}

/** Lists of a page's script may be other objects with a length. */
function listOf(data: unknown): unknown[] | null {
  if (Array.isArray(data)) return data;
  // The length must be the object's own, not an inherited one. Such a list is copied into a real
  // array, while an array is handed on as it is.
  const isList = typeof data === "object" && data !== null && Object.hasOwn(data, "length");
  return isList ? Array.from(data as ArrayLike<unknown>) : null;
}

/**
 * Its type is never, which lets it stand after ?? where a string is expected.
 */
function refuse(type: string, expected: string): never {
  throw new TypeError(`Data for ${type} must be ${expected}`);
}
