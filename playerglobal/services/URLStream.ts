/*
 * Sends a built request through an `XMLHttpRequest` and turns its callbacks into events. `load`
 * ends the previous load, then sends at once or from a timer; `_send` attaches the handlers, and
 * `_onReadyStateChange` stores the bytes and picks the closing event. `_xhr` and `_timeout` mark
 * the load in progress, and `close` clears both, so at most one load is active per stream.
 */
import { Event } from "../events/Event";
import { HTTPStatusEvent } from "../events/HTTPStatusEvent";
import { IOErrorEvent } from "../events/IOErrorEvent";
import { ProgressEvent } from "../events/ProgressEvent";
import { SecurityErrorEvent } from "../events/SecurityErrorEvent";
import { clearTimeout, setTimeout } from "../events/timing";
import { register } from "../kernel/register";
import { e2e } from "../kernel/thrown";
import { ByteArray } from "../language/ByteArray";
import { ByteReader } from "./ByteReader";
import { type BuiltRequest, buildRequest } from "./buildRequest";
import type { URLRequest } from "./URLRequest";
import { URLRequestHeader } from "./URLRequestHeader";

/**
 * Sends a request and holds the response as bytes. No event comes from inside a call: all of them
 * wait for the next frame.
 */
export class URLStream extends ByteReader {
  /** Requests are sent at once and waited for. */
  static sync = false;

  /**
   * Set from sending until the response is done, fails or is closed; null otherwise.
   */
  private _xhr!: XMLHttpRequest | null;
  /**
   * The timer of a load that is not sent yet, or 0.
   */
  private _timeout!: number;

  static {
    const fields = URLStream.prototype;
    fields._xhr = null;
    fields._timeout = 0;
    register(URLStream, "zovir.net::URLStream");
  }

  get connected(): boolean {
    return false;
  }

  /** Ends an earlier load of this stream. */
  load(request: URLRequest): void {
    // Built before the earlier load is closed: a request without an address throws here and leaves
    // that load running. It also fixes the contents, so changes made before the timer fires are
    // not sent.
    const built = buildRequest(request);
    this.close();
    if (URLStream.sync) this._send(built, true);
    else {
      this._timeout = setTimeout(() => {
        this._timeout = 0;
        this._send(built, false);
      }, 0);
    }
  }

  close(): void {
    clearTimeout(this._timeout);
    this._timeout = 0;
    const xhr = this._xhr;
    // The handlers go first, because `abort` itself changes the ready state and would otherwise be
    // reported as a failed load.
    this._release();
    xhr?.abort();
  }

  private _send({ method, url, headers, body }: BuiltRequest, sync: boolean): void {
    const xhr = new XMLHttpRequest();
    this._xhr = xhr;
    try {
      // Headers can only be set after `open`. An address or header that the browser rejects
      // throws, and the catch below turns that into an error event.
      xhr.open(method, url, !sync);
      for (const { name, value } of headers) xhr.setRequestHeader(name, value);
      // A blocking request gives text only; in this character set it keeps every byte.
      if (sync) xhr.overrideMimeType("text/plain; charset=x-user-defined");
      else xhr.responseType = "arraybuffer";
      xhr.onreadystatechange = () => this._onReadyStateChange(xhr);
      xhr.onprogress = ({ loaded, total }) => this._sendProgress(loaded, total);
      xhr.send(body);
    } catch (thrown) {
      this._release();
      const { message } = e2e(thrown);
      this.dispatchEventAsync(new IOErrorEvent(IOErrorEvent.IO_ERROR, false, false, message));
    }
  }

  private _onReadyStateChange(xhr: XMLHttpRequest): void {
    const isDone = xhr.readyState === XMLHttpRequest.DONE;
    // Sent for every state change after `open`, so one load gives several status events; only the
    // last carries the headers.
    const status = new HTTPStatusEvent(HTTPStatusEvent.HTTP_STATUS, false, false, xhr.status);
    if (isDone) status.responseHeaders = headersOf(xhr);
    this.dispatchEventAsync(status);
    if (!isDone) return;
    const response = bytesOf(xhr);
    // An error status fills the data as well. This happens before the closing events are
    // dispatched, so their listeners see the new bytes.
    if (response && xhr.status !== 0) this._fill(response);
    this._release();
    this._finish(xhr.status, response?.byteLength ?? 0);
  }

  private _finish(status: number, length: number): void {
    // Status 0 means that no response could be read, as with a lost connection or a blocked
    // origin. Others outside 200 to 299, such as 404, give an I/O error.
    if (status >= 200 && status < 300) {
      // The total may have been unknown, and so 0, during loading; this last report gives the
      // received length for both, such as 500 of 500.
      this._sendProgress(length, length);
      this.dispatchEventAsync(new Event(Event.COMPLETE));
    } else if (status === 0) {
      this.dispatchEventAsync(new SecurityErrorEvent(SecurityErrorEvent.SECURITY_ERROR));
    } else {
      this.dispatchEventAsync(new IOErrorEvent(IOErrorEvent.IO_ERROR));
    }
  }

  /** A new array for each response, since a loader's caller may still hold the one before. */
  private _fill(response: ArrayBuffer): void {
    // The new array takes over the reading settings that were chosen on the stream.
    const { endian, objectEncoding } = this._data;
    this._data = new ByteArray().__fromArrayBuffer(response);
    this._data.endian = endian;
    this._data.objectEncoding = objectEncoding;
  }

  private _sendProgress(loaded: number, total: number): void {
    this.dispatchEventAsync(new ProgressEvent(ProgressEvent.PROGRESS, false, false, loaded, total));
  }

  private _release(): void {
    if (this._xhr === null) return;
    this._xhr.onreadystatechange = null;
    this._xhr.onprogress = null;
    this._xhr = null;
  }
}

function headersOf(xhr: XMLHttpRequest): URLRequestHeader[] {
  const headers: URLRequestHeader[] = [];
  for (const line of (xhr.getAllResponseHeaders() ?? "").split("\n")) {
    // Cuts at the first ": " only, so a value may contain another. "Content-Type: text/html" gives
    // 12 and splits into "Content-Type" and "text/html"; the empty last line is skipped.
    const at = line.indexOf(": ");
    if (at < 0) continue;
    headers.push(new URLRequestHeader(line.slice(0, at), line.slice(at + 2).replace("\r", "")));
  }
  return headers;
}

function bytesOf(xhr: XMLHttpRequest): ArrayBuffer | null {
  if (typeof xhr.response !== "string") return xhr.response;
  // That character set maps the bytes from 0x80 up to U+F780 and above: 0xE9 arrives as U+F7E9,
  // and the mask gives 0xE9 back.
  return Uint8Array.from(xhr.response, (letter) => letter.charCodeAt(0) & 0xff).buffer;
}
