import { Event } from "../events/Event";
import { IOErrorEvent } from "../events/IOErrorEvent";
import { ProgressEvent } from "../events/ProgressEvent";
import { SecurityErrorEvent } from "../events/SecurityErrorEvent";
import type { UncaughtErrorEvents } from "../events/UncaughtErrorEvents";
import { Error } from "../kernel/errors/Error";
import { ArgumentError, TypeError } from "../kernel/errors/topLevel";
import { logError } from "../kernel/log";
import { register } from "../kernel/register";
import { e2e } from "../kernel/thrown";
import { strict } from "../kernel/typeTests";
import { ByteArray } from "../language/ByteArray";
import { getMimeType } from "../language/getMimeType";
import type { BitmapData } from "../render/bitmap/BitmapData";
import { bitmapFromBrowser, bitmapFromFile } from "../render/bitmap/imageFiles";
import { LoaderContext } from "../services/LoaderContext";
import { URLLoader } from "../services/URLLoader";
import { URLLoaderDataFormat } from "../services/URLLoaderDataFormat";
import { URLRequest } from "../services/URLRequest";
import { SWF } from "../swf/SWF";
import { Bitmap } from "./Bitmap";
import type { DisplayObject } from "./DisplayObject";
import { DisplayObjectContainer } from "./DisplayObjectContainer";
import { LoaderInfo } from "./LoaderInfo";
import { domainOf, openRoot } from "./loadedFile";
import { releasedSWFs } from "./stage/registries";

const SWF_TYPE = "application/x-shockwave-zovir";
const SVG_TYPE = "image/svg+xml";
/** What the codec module decodes, and whether the images may be transparent. */
const DECODED_TYPES: ReadonlyMap<string, boolean> = new Map([
  ["image/png", true],
  ["image/gif", true],
  ["image/vnd.ms-photo", true],
  ["image/jpeg", false],
]);
/** Every kind of markup is taken for a drawing. */
const MARKUP = /^(text\/xml|image\/svg.*)$/;

/**
 * Loads an image or a SWF file and shows it as its only child. The events come from
 * `contentLoaderInfo`; by "complete" the content is decoded.
 */
export class Loader extends DisplayObjectContainer {
  static sDynamicDataUID = 0;

  _contentLoaderInfo!: LoaderInfo;
  /** The file that is loaded or shown. */
  _swf!: SWF | null;
  /** 1: the file is not to be shown, only to lend its classes. */
  _swfAsset!: number;
  private _loader!: URLLoader | null;
  /** Rises with each load and unload, so that an older load can tell that it is out of date. */
  private _load!: number;

  static {
    const fields = Loader.prototype;
    fields._swf = null;
    fields._swfAsset = 0;
    fields._loader = null;
    fields._load = 0;
    register(Loader, "zovir.display::Loader");
  }

  constructor() {
    super();
    this._contentLoaderInfo ??= new LoaderInfo();
    this._contentLoaderInfo._loader = this;
  }

  get content(): DisplayObject | null {
    return this._contentLoaderInfo._content;
  }

  get contentLoaderInfo(): LoaderInfo {
    return this._contentLoaderInfo;
  }

  get uncaughtErrorEvents(): UncaughtErrorEvents {
    return this._contentLoaderInfo.uncaughtErrorEvents;
  }

  load(request: URLRequest | null, context: LoaderContext | null = null): void {
    const wanted = strict(request, URLRequest) ?? Error.throwError(TypeError, 2007, "request");
    this.__unload();
    this.__setupLoaderInfo(wanted.url, strict(context, LoaderContext));
    const loader = new URLLoader();
    loader.dataFormat = URLLoaderDataFormat.BINARY;
    const fail = (event: IOErrorEvent): void => this._fail(event.text);
    loader.addEventListener(Event.COMPLETE, () => {
      this._loader = null;
      this._decode(loader.data as ByteArray, wanted.url);
    });
    loader.addEventListener<ProgressEvent>(ProgressEvent.PROGRESS, (event) =>
      this._contentLoaderInfo.__setProgress(event.bytesLoaded, event.bytesTotal),
    );
    loader.addEventListener(IOErrorEvent.IO_ERROR, fail);
    loader.addEventListener(SecurityErrorEvent.SECURITY_ERROR, fail);
    this._loader = loader;
    loader.load(wanted);
  }

  loadBytes(bytes: ByteArray | null, context: LoaderContext | null = null): void {
    const file = strict(bytes, ByteArray) ?? Error.throwError(TypeError, 2007, "bytes");
    if (file.length === 0) Error.throwError(ArgumentError, 2100);
    this.__unload();
    const address = `${this._contentLoaderInfo.loaderURL}/[[DYNAMIC]]/${++Loader.sDynamicDataUID}`;
    this.__setupLoaderInfo(address, strict(context, LoaderContext));
    // The file is known by its bytes: the same ones are the same file, whatever their number.
    this._decode(file, null);
  }

  /** Ends a load; what is shown already stays. */
  close(): void {
    if (this._contentLoaderInfo._content === null) this.__unload();
  }

  unload(): void {
    this.__unload();
  }

  /** Also stops all that plays in the content, and gives its memory back. */
  unloadAndStop(_gc = true): void {
    this.__unload(true);
  }

  /** A new object of the loaded file, by the name under which it is exported. */
  createSymbol(name: string): DisplayObject | null {
    return this._swf?.createSymbol(String(name)) ?? null;
  }

  getOwnSymbolNames(): string[] {
    return this._swf?.getOwnSymbolNames() ?? [];
  }

  override toString(): string {
    return "[object Loader]";
  }

  __setupLoaderInfo(url: string | null, context: LoaderContext | null): this {
    this._contentLoaderInfo._url = url;
    this._contentLoaderInfo._applicationDomain = context?.applicationDomain ?? null;
    return this;
  }

  /** Loads a file for its classes alone; it is in `_swf` then. */
  __loadSWFAsset(url: string): void {
    this._swfAsset = 1;
    this.load(new URLRequest(url));
  }

  /** Shows a file that is prepared already. */
  __fromSWF(swf: SWF): this {
    const info = this._contentLoaderInfo;
    this._swf = swf;
    info._contentType = SWF_TYPE;
    info._swfVersion = swf.version;
    info._frameRate = swf.frameRate;
    if (this._swfAsset === 0) {
      info._applicationDomain = domainOf(swf, info._applicationDomain);
      info.__contentConstruct();
      openRoot(swf, this);
    }
    info.__setProgress(0, swf.sourceLength);
    info.__contentComplete();
    return this;
  }

  __unload(stop = false): void {
    this._load++;
    this._loader?.removeEventListeners();
    this._loader?.close();
    this._loader = null;
    const info = this._contentLoaderInfo;
    const content = info._content;
    const swf = this._swf;
    this._swf = null;
    if (swf !== null) releasedSWFs.add(swf);
    if (stop) this.__stopAllMovieClips(true, swf?.uid ?? -1);
    info._url = null;
    info._applicationDomain = null;
    info._bytes = null;
    info._content = null;
    const parent = content?.__internal.__parent;
    if (content && parent) parent.__removeChildAt(parent.__internal.__indexOf(content.__internal));
  }

  private _decode(bytes: ByteArray, url: string | null): void {
    const info = this._contentLoaderInfo;
    const load = ++this._load;
    const sniffed = getMimeType(bytes);
    const type = MARKUP.test(sniffed) ? SVG_TYPE : sniffed;
    info._contentType = type;
    info._bytes = bytes;
    const fail = (reason: unknown): void => {
      if (load === this._load) this._fail(e2e(reason).message);
    };
    const show = (bitmap: BitmapData): void => {
      if (load === this._load) this._showBitmap(bitmap);
      else bitmap.dispose();
    };
    const isTransparent = DECODED_TYPES.get(type);
    try {
      if (type === SWF_TYPE) this._prepare(SWF.createInstance(bytes, url), load);
      else if (isTransparent === undefined) bitmapFromBrowser(bytes, type).then(show, fail);
      else show(bitmapFromFile(bytes, isTransparent));
    } catch (thrown) {
      fail(thrown);
    }
  }

  private _prepare(swf: SWF, load: number): void {
    if (swf.eof) throw new Error("The end of the file is missing.");
    this._swf = swf;
    SWF.prepareInstance(
      swf,
      () => {
        if (load === this._load) this.__fromSWF(swf);
      },
      (event) => {
        if (load === this._load) this._fail(event?.reason ?? "The file cannot be used.");
      },
    );
  }

  private _showBitmap(data: BitmapData): void {
    const bitmap = new Bitmap(data);
    const info = this._contentLoaderInfo;
    bitmap.__internal._loaderInfo = info;
    info._content = bitmap;
    this.__addChildAt(bitmap, this.numChildren);
    info.__contentComplete();
  }

  /** Listeners may come after the call that fails. */
  private _fail(reason: string): void {
    logError(`"${this._contentLoaderInfo._url}" cannot be loaded: ${reason}`);
    this._loader = null;
    const event = new IOErrorEvent(IOErrorEvent.IO_ERROR, false, false, reason);
    this._contentLoaderInfo.dispatchEventAsync(event);
  }
}
