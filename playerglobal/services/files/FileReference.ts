import { Event } from "../../events/Event";
import { EventDispatcher } from "../../events/EventDispatcher";
import { IOErrorEvent } from "../../events/IOErrorEvent";
import { setTimeout } from "../../events/timing";
import { ArgumentError } from "../../kernel/errors/topLevel";
import { register } from "../../kernel/register";
import { as, is, strict } from "../../kernel/typeTests";
import { ByteArray } from "../../language/ByteArray";
import { XML } from "../../language/xml/XML";
import { URLRequest } from "../URLRequest";
import { chooseFiles, suffixOf } from "./chooseFiles";
import type { FileFilter } from "./FileFilter";

/** Browsers may still read a download's address for a while after its link was followed. */
const DOWNLOAD_TIME = 60_000;

/**
 * A file that the player chooses, or saves. It neither uploads nor downloads by itself: a program
 * loads it, and sends its data with a request.
 */
export class FileReference extends EventDispatcher {
  private _file: globalThis.File | null = null;
  private _data: ByteArray | undefined;
  private _name: string | undefined;
  private _type: string | undefined;

  static {
    register(FileReference, "zovir.net::FileReference");
  }

  get creationDate(): Date | null {
    return null;
  }

  get creator(): string | null {
    return null;
  }

  get modificationDate(): Date | null {
    return null;
  }

  /** What was loaded last. */
  get data(): ByteArray | undefined {
    return this._data;
  }

  get name(): string | undefined {
    return this._name;
  }

  get size(): number {
    return this._file?.size ?? 0;
  }

  /** The dot included. */
  get type(): string | undefined {
    return this._type;
  }

  get extension(): string | undefined {
    return this._type?.slice(1);
  }

  /** The outcome comes as "select" or "cancel". */
  browse(typeFilter: readonly FileFilter[] | null = null): boolean {
    chooseFiles(typeFilter, false, ([file]) => {
      if (file) this.__fromFile(file);
      this.dispatchEvent(new Event(file ? Event.SELECT : Event.CANCEL));
    });
    return true;
  }

  cancel(): void {}

  download(request: URLRequest | null, _defaultFileName: string | null = null): void {
    strict(request, URLRequest);
  }

  /** Reads the chosen file into `data`. */
  load(): void {
    const file = this._file;
    if (file === null) {
      this._fail();
      return;
    }
    file.arrayBuffer().then(
      (content) => {
        this._data = new ByteArray().__fromArrayBuffer(content);
        this.dispatchEvent(new Event(Event.COMPLETE));
      },
      () => this._fail(),
    );
    this.dispatchEvent(new Event(Event.OPEN));
  }

  /** Hands bytes, XML or a text over to the browser, which saves them among the downloads. */
  save(data: unknown, defaultFileName: string | null = null): void {
    this._name = this._name || as(defaultFileName, String) || "saved_file";
    const content = contentOf(data);
    this.dispatchEvent(new Event(Event.OPEN));
    try {
      offer(new Blob([content], { type: "octet/stream" }), this._name);
    } catch {
      this._fail();
      return;
    }
    this.dispatchEvent(new Event(Event.COMPLETE));
  }

  upload(request: URLRequest | null, _uploadDataFieldName = "Filedata", _testUpload = false): void {
    strict(request, URLRequest);
  }

  uploadUnencoded(request: URLRequest | null): void {
    strict(request, URLRequest);
  }

  requestPermission(): void {}

  __fromFile(file: globalThis.File): this {
    this._file = file;
    this._takeName(file.name);
    return this;
  }

  protected _takeName(name: string): void {
    this._name = name;
    this._type = suffixOf(name);
  }

  private _fail(): void {
    this.dispatchEvent(new IOErrorEvent(IOErrorEvent.IO_ERROR));
  }
}

function contentOf(data: unknown): BlobPart {
  if (is(data, ByteArray)) return data.__bytes();
  if (is(data, XML)) return data.toXMLString();
  if (typeof data === "string") return data;
  throw new ArgumentError("invalid data");
}

function offer(content: Blob, name: string): void {
  const link = document.createElement("a");
  link.href = URL.createObjectURL(content);
  link.download = name;
  document.body.append(link);
  link.click();
  link.remove();
  setTimeout(() => URL.revokeObjectURL(link.href), DOWNLOAD_TIME);
}
