/*
 * Loads through a `URLStream` and passes the stream's events on as its own. Progress events also
 * update the byte counts, and the three events that can end a load first convert the stream's
 * bytes into `data`. A listener for one of these ends therefore finds `data` already set. Closing
 * and loading are left to the stream.
 */
import { Event } from "../events/Event";
import { EventDispatcher } from "../events/EventDispatcher";
import { HTTPStatusEvent } from "../events/HTTPStatusEvent";
import { IOErrorEvent } from "../events/IOErrorEvent";
import { ProgressEvent } from "../events/ProgressEvent";
import { SecurityErrorEvent } from "../events/SecurityErrorEvent";
import { uint } from "../kernel/numbers";
import { register } from "../kernel/register";
import { strict } from "../kernel/typeTests";
import { URLLoaderDataFormat } from "./URLLoaderDataFormat";
import { URLRequest } from "./URLRequest";
import { URLStream } from "./URLStream";
import { URLVariables } from "./URLVariables";

/** Loads a whole response and gives it as text, variables or bytes. */
export class URLLoader extends EventDispatcher {
  data!: unknown;
  dataFormat!: string;
  bytesLoaded!: number;
  bytesTotal!: number;
  protected _stream!: URLStream;

  static {
    // Only null and primitives sit on the prototype, so no instance can change another's starting
    // values.
    const fields = URLLoader.prototype;
    fields.data = null;
    fields.dataFormat = URLLoaderDataFormat.TEXT;
    fields.bytesLoaded = 0;
    fields.bytesTotal = 0;
    register(URLLoader, "zovir.net::URLLoader");
  }

  /**
   * A program may pass the request here and add its listeners afterwards: `URLStream` sends no
   * event from inside the call.
   */
  constructor(request: URLRequest | null = null, stream = new URLStream()) {
    super();
    this._stream = stream;
    stream.addEventListenerFirst(Event.OPEN, (event) => this._forward(event));
    stream.addEventListenerFirst(HTTPStatusEvent.HTTP_STATUS, (event) => this._forward(event));
    stream.addEventListenerFirst<ProgressEvent>(ProgressEvent.PROGRESS, (event) => {
      this.bytesLoaded = uint(event.bytesLoaded);
      this.bytesTotal = uint(event.bytesTotal);
      this._forward(event);
    });
    // Failures take the data too, so the body that came with a status such as 404 can be read.
    for (const end of [Event.COMPLETE, IOErrorEvent.IO_ERROR, SecurityErrorEvent.SECURITY_ERROR]) {
      stream.addEventListenerFirst(end, (event) => {
        this._takeData();
        this._forward(event);
      });
    }
    if (strict(request, URLRequest)) this.load(request!);
  }

  load(request: URLRequest): void {
    this._stream.load(request);
  }

  close(): void {
    this._stream.close();
  }

  /** Without a target the dispatcher sends the event itself, not a copy. */
  private _forward(event: Event): void {
    event.target = null;
    this.dispatchEvent(event);
  }

  /**
   * The format is read when the load ends, so it may still change while loading. Any format other
   * than text or variables gives the stream's own byte array. As variables, "a=1&b=2" becomes an
   * object with a "1" and b "2", while an empty response leaves `data` as it was.
   */
  private _takeData(): void {
    const response = this._stream._data;
    if (this.dataFormat === URLLoaderDataFormat.TEXT) this.data = response.toString();
    else if (this.dataFormat !== URLLoaderDataFormat.VARIABLES) this.data = response;
    else if (response.length > 0) this.data = new URLVariables(response.toString());
  }
}
