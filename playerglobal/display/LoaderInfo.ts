/*
 * Holds what a `Loader` finds out about its content and announces how the load goes. `Loader`
 * writes the underscore fields directly, and the getters read them back or give a fixed answer. A
 * load reports through `__setProgress` and ends with `__contentComplete`; for a SWF file that is
 * shown, `__contentConstruct` comes before the end. The size is worked out on each read from the
 * file's frame or from the content.
 */
import { Event } from "../events/Event";
import { EventDispatcher } from "../events/EventDispatcher";
import { ProgressEvent } from "../events/ProgressEvent";
import { UncaughtErrorEvents } from "../events/UncaughtErrorEvents";
import { int, type uint } from "../kernel/numbers";
import { register } from "../kernel/register";
import { settings } from "../kernel/settings";
import type { ByteArray } from "../language/ByteArray";
import type { ApplicationDomain } from "../services/ApplicationDomain";
import { URLRequest } from "../services/URLRequest";
import { Bitmap } from "./Bitmap";
import type { DisplayObject } from "./DisplayObject";
import type { Loader } from "./Loader";

const LATEST_SWF_VERSION = 40;

/**
 * Lives in the module and not on an object, and is created by the first read of the getter.
 */
let uncaughtErrorEvents: UncaughtErrorEvents | null = null;

/** What is known of a loaded file, or of the program itself. */
export class LoaderInfo extends EventDispatcher {
  _url!: string | null;
  _content!: DisplayObject | null;
  _contentType!: string | null;
  _loader!: Loader | null;
  _bytes!: ByteArray | null;
  /** Of all loads of a loader together: the counters only grow. */
  _bytesLoaded!: uint;
  _bytesTotal!: uint;
  _swfVersion!: uint;
  _frameRate!: number;
  /** What the page hands to the program. */
  _parameters!: object;
  _applicationDomain!: ApplicationDomain | null;

  /**
   * Defaults sit on the prototype, so a value that is on the object before the constructor body
   * runs stays. An initialiser on the field would run right after `super()` and replace it.
   */
  static {
    const fields = LoaderInfo.prototype;
    fields._url = null;
    fields._content = null;
    fields._contentType = null;
    fields._loader = null;
    fields._bytes = null;
    fields._bytesLoaded = 0;
    fields._bytesTotal = 0;
    // Stands, like the frame rate below, until `__fromSWF` of the loader copies the values of a
    // file; an image leaves both alone.
    fields._swfVersion = LATEST_SWF_VERSION;
    fields._frameRate = 60;
    fields._applicationDomain = null;
    register(LoaderInfo, "zovir.display::LoaderInfo");
  }

  constructor() {
    super();
    // Made for each object, since one on the prototype would be shared by all; parameters that are
    // there already are kept.
    this._parameters ??= {};
  }

  static getLoaderInfoByDefinition(_object: object): LoaderInfo | null {
    return null;
  }

  /** The address that the program would have as a file. */
  get loaderURL(): string {
    // An empty base gives way to the address of the page. A base of `games\demo` with the project
    // name `Pong` becomes `games/demo/Pong.swf`; a base that ends in a slash gets no second one.
    const base = (URLRequest.__base || location.href).replaceAll("\\", "/");
    return `${base}${base.endsWith("/") ? "" : "/"}${settings.projectName || "App"}.swf`;
  }

  get url(): string | null {
    return this._url;
  }

  get isURLInaccessible(): boolean {
    return true;
  }

  get bytesLoaded(): uint {
    return this._bytesLoaded;
  }

  get bytesTotal(): uint {
    return this._bytesTotal;
  }

  get swfVersion(): uint {
    return this._swfVersion;
  }

  get actionScriptVersion(): uint {
    return 3;
  }

  get frameRate(): number {
    return this._frameRate;
  }

  get parameters(): object {
    return this._parameters;
  }

  get contentType(): string | null {
    return this._contentType;
  }

  get content(): DisplayObject | null {
    return this._content;
  }

  get bytes(): ByteArray | null {
    return this._bytes;
  }

  get applicationDomain(): ApplicationDomain | null {
    return this._applicationDomain;
  }

  get width(): int {
    return int(this._size()?.width ?? 0);
  }

  get height(): int {
    return int(this._size()?.height ?? 0);
  }

  get sharedEvents(): EventDispatcher {
    return this;
  }

  get parentSandboxBridge(): object | null {
    return null;
  }
  /**
   * Takes the value and drops it. Without a setter, an assignment from module code would throw,
   * because the property would only have a getter.
   */
  set parentSandboxBridge(_value: object | null) {}

  get childSandboxBridge(): object | null {
    return null;
  }
  set childSandboxBridge(_value: object | null) {}

  get sameDomain(): boolean {
    return false;
  }

  get childAllowsParent(): boolean {
    return true;
  }

  get parentAllowsChild(): boolean {
    return true;
  }

  get loader(): Loader | null {
    return this._loader;
  }

  /** All files share it. */
  get uncaughtErrorEvents(): UncaughtErrorEvents {
    uncaughtErrorEvents ??= new UncaughtErrorEvents();
    return uncaughtErrorEvents;
  }

  override toString(): string {
    return "[object LoaderInfo]";
  }

  // For loaders. No event comes from inside a call: all wait for the next frame.

  __setProgress(loaded: uint, total: uint): void {
    // One counter that grows is enough for an event. At 300 of 1000, a call with 500 and 800
    // reports 500 of 1000, while a call with 200 and 900 reports nothing.
    if (loaded <= this._bytesLoaded && total <= this._bytesTotal) return;
    this._bytesLoaded = Math.max(this._bytesLoaded, loaded);
    this._bytesTotal = Math.max(this._bytesTotal, total);
    const { PROGRESS } = ProgressEvent;
    this.dispatchEventAsync(
      new ProgressEvent(PROGRESS, false, false, this._bytesLoaded, this._bytesTotal),
    );
  }

  __contentConstruct(): void {
    this.dispatchEventAsync(new Event(Event.CONSTRUCT));
  }

  __contentComplete(): void {
    // Lifts the loaded count to the total before "init" and "complete" are queued. After
    // `__setProgress(0, 5000)` on a new object this reports 5000 of 5000; if the counters are
    // equal already, no progress event is added.
    this.__setProgress(this._bytesTotal, this._bytesTotal);
    this.dispatchEventAsync(new Event(Event.INIT));
    this.dispatchEventAsync(new Event(Event.COMPLETE));
  }

  /** A file counts by its own frame, whatever its content covers. */
  private _size(): { readonly width: number; readonly height: number } | null {
    // Without content the size is null, which `width` and `height` turn into 0, even if the loader
    // holds a file already.
    if (this._content === null) return null;
    const frame = this._loader?._swf?.frameSize;
    if (frame) return frame;
    // A bitmap is measured by its data, so scaling the object does not count; one without data is
    // measured like other content, by its own width and height.
    return (this._content instanceof Bitmap && this._content._bitmapData) || this._content;
  }
}
