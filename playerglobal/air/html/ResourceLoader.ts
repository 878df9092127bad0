/*
 * Fetches one resource for a web page and reports it to a ResourceClient. The constructor chooses
 * a way by the scheme of the address and gives the client two functions, one to cancel and one to
 * start. Stream events then lead to the same few steps: a response, the data, the end and the
 * release. Three flags guard these steps, so that the response and the release are given once at
 * most and late events add nothing. A redirection puts a new request into the same stream and goes
 * round again.
 */
import { Loader } from "../../display/Loader";
import { Event } from "../../events/Event";
import type { EventDispatcher } from "../../events/EventDispatcher";
import { HTTPStatusEvent } from "../../events/HTTPStatusEvent";
import { IOErrorEvent } from "../../events/IOErrorEvent";
import { ProgressEvent } from "../../events/ProgressEvent";
import { SecurityErrorEvent } from "../../events/SecurityErrorEvent";
import { Timer } from "../../events/Timer";
import { AS3Object } from "../../kernel/AS3Object";
import { register } from "../../kernel/register";
import { strict } from "../../kernel/typeTests";
import { ByteArray } from "../../language/ByteArray";
import { Capabilities } from "../../services/Capabilities";
import { URLRequest } from "../../services/URLRequest";
import { URLRequestHeader } from "../../services/URLRequestHeader";
import { URLStream } from "../../services/URLStream";
import { type ResourceClient, service } from "../services";
import { HTMLLoader } from "./HTMLLoader";

/**
 * Only these statuses make _takeStatus look for a new address; every other one is passed on as the
 * response.
 */
const REDIRECTS: readonly number[] = [301, 302, 303, 306];
/** What the page is told, whichever of them it was. */
const REDIRECTED = 300;
const OK = 200;
const REMOTE = /^(https?|ftp):/i;
/**
 * Addresses of other schemes are replaced by about:blank, apart from those that _prepare has dealt
 * with before this test.
 */
const KNOWN = /^(https?|app|app-storage|about|ftp):/i;
const OWN = /^(app|app-storage):/i;
/**
 * The value Capabilities gives for a language it does not know, so it is not sent to servers.
 */
const NO_LANGUAGE = "xu";

/** Brings a page one resource: first the response, then its data, the end, and the release. */
export class ResourceLoader extends AS3Object {
  private readonly _client: ResourceClient;
  private readonly _stream = new URLStream();
  /**
   * Each entry takes one listener off again; detachURLStream runs and empties the list.
   */
  private readonly _listeners: (() => void)[] = [];
  /**
   * Replaced at a redirection, so _url names the address in use and not the first one.
   */
  private _request: URLRequest;
  private _receivedResponse = false;
  /**
   * Also set when the page gives up, and from then on _passData hands over nothing.
   */
  private _receivedAllData = false;
  private _clientReleased = false;

  static {
    register(ResourceLoader, "zovir.html::ResourceLoader");
  }

  constructor(request: URLRequest, htmlControl: HTMLLoader | null, isStageWebViewRequest = false) {
    super();
    this._request = strict(request, URLRequest)!;
    this._client = service("html").createResourceClient(strict(htmlControl, HTMLLoader));
    // The arguments are worked out first: listeners are attached and the address is settled before
    // the client holds the function that starts the load.
    this._client.init(() => this.cancel(), this._prepare(Boolean(isStageWebViewRequest)));
  }

  cancel(): void {
    this._stream.close();
    this.detachURLStream();
  }

  /** For the page, when it has lost its interest. */
  detachURLStream(): void {
    this._receivedAllData = true;
    // False tells the client that the work was broken off. After a normal end the release has
    // happened already, and this does nothing.
    this._release(false);
    for (const remove of this._listeners.splice(0)) remove();
  }

  private get _url(): string {
    return this._request.url ?? "";
  }

  /** Chooses how the resource is got, by the kind of its address. */
  private _prepare(isForWebView: boolean): () => void {
    // The order of the tests matters: mail, data and file addresses are not in KNOWN and would end
    // up as about:blank if that test came first. The returned function is the start, and nothing
    // is loaded before it is called.
    const url = this._url;
    // Mail is written elsewhere.
    if (/^mailto:/i.test(url)) return () => this._fail("mail address");
    if (/^data:/i.test(url)) return () => this._startData();
    if (/^file:/i.test(url)) {
      this._listenToStream(() => this._completeFile());
      return () => this._stream.load(this._withoutQuery());
    }
    // The name is in lower case because _header lowers only the names in the request.
    if (!isForWebView && /^app:/i.test(url) && this._header("x-devuz-load-swf")) {
      return this._prepareSWF();
    }
    if (!KNOWN.test(url) || (isForWebView && OWN.test(url))) this._request.url = "about:blank";
    else this._addLanguage();
    this._listenToStream(() => this._complete());
    return () => this._stream.load(this._request);
  }

  private _listenToStream(complete: () => void): void {
    const stream = this._stream;
    this._listen(stream, Event.COMPLETE, "onComplete", complete);
    // When the status comes before the data, its response is the one that counts, and the OK given
    // by _progress and _complete is ignored by _respond.
    this._listen(stream, HTTPStatusEvent.HTTP_RESPONSE_STATUS, "onHTTPStatus", (event) =>
      this._takeStatus(event as HTTPStatusEvent),
    );
    this._listen(stream, ProgressEvent.PROGRESS, "onProgress", (event) => this._progress(event));
    for (const type of [IOErrorEvent.IO_ERROR, SecurityErrorEvent.SECURITY_ERROR]) {
      this._listen(stream, type, "onError", () => this._fail(type));
    }
  }

  /** Files of the player are shown by it; the page gets nothing of them, whatever becomes of it. */
  private _prepareSWF(): () => void {
    const loader = new Loader();
    // A success is told with a length of 0 and a failed read without headers, but both end
    // normally. Only a security error is reported as a failure.
    const end = (headers: readonly URLRequestHeader[]): void => {
      this._respond(0, headers);
      this._end();
    };
    const info = loader.contentLoaderInfo;
    const empty = [new URLRequestHeader("Content-Length", "0")];
    this._listen(info, Event.COMPLETE, "onLoadSWFComplete", () => end(empty));
    this._listen(info, IOErrorEvent.IO_ERROR, "onFileError", () => end([]));
    this._listen(info, SecurityErrorEvent.SECURITY_ERROR, "onError", () => this._fail("security"));
    return () => loader.load(this._request);
  }

  /** The trace tells when a handler begins and when it ends, by whatever way. */
  private _listen(
    source: EventDispatcher,
    type: string,
    label: string,
    handle: (event: Event) => void,
  ): void {
    const listener = (event: Event): void => {
      this._client.trace(`${label}: ${this._url}`);
      try {
        handle(event);
      } finally {
        this._client.trace(`exit ${label}: ${this._url}`);
      }
    };
    source.addEventListener(type, listener);
    // Removal needs the same function that was added, so it is kept in this closure.
    this._listeners.push(() => source.removeEventListener(type, listener));
  }

  private _startData(): void {
    const url = this._url;
    // The start of the data, or 0 without a comma. In "data:,Hi" the comma is at 5, so the data
    // start at 6 and are "Hi".
    const comma = url.indexOf(",") + 1;
    if (this._client.isSynchronous) {
      this._fail("data in a synchronous request");
      return;
    }
    // Fires once, after the start function has returned. A synchronous request could not wait for
    // that and has failed above.
    const timer = new Timer(1, 1);
    timer.addEventListener("timer", () => {
      // The timer is not among the removable listeners, so after a cancel it still fires, and this
      // test ends it.
      if (this._clientReleased) return;
      if (comma === 0 || !this._client.canLoadDataURL) {
        this._fail("data address");
        return;
      }
      const data = new ByteArray();
      data.writeUTFBytes(url.slice(comma));
      data.position = 0;
      // The slice ends with the first comma, so the mark counts only directly before the data. The
      // text is passed on still encoded, together with this answer.
      const isBase64 = url.slice(0, comma).toLowerCase().includes(";base64,");
      this._client.receivedDataOfURL(data, isBase64);
      this._end();
    });
    timer.start();
  }

  private _takeStatus(event: HTTPStatusEvent): void {
    const headers = (event.responseHeaders ?? []) as URLRequestHeader[];
    if (!REDIRECTS.includes(event.status)) {
      this._respond(event.status, headers, event.responseURL ?? this._url);
      return;
    }
    // Servers write header names in any case, hence the lowering.
    const target = headers.find(({ name }) => name.toLowerCase() === "location")?.value;
    const location = target && absolute(target, this._url);
    // A redirection never leads a page to the files of this device.
    const next =
      location && REMOTE.test(location)
        ? this._client.receivedRedirect(this._redirected(location), REDIRECTED, headers, location)
        : null;
    if (next) {
      // Stored before the load, so traces and a further relative redirection start from the new
      // address. The listeners stay on the stream and bring the next status here again.
      this._request = next;
      this._stream.load(next);
    } else this._fail("bad redirection");
  }

  /** What was sent with the request, and who asked, is no business of the new address. */
  private _redirected(location: string): URLRequest {
    const request = new URLRequest(location);
    request.contentType = this._request.contentType;
    request.method = "GET";
    return request;
  }

  private _progress(event: Event): void {
    if (this._receivedAllData) this._client.trace(`late ${event}`);
    else if (this._stream.bytesAvailable > 0) {
      this._respond(OK, []);
      this._passData();
    }
  }

  private _complete(): void {
    // A resource without any data has had no response from _progress, so it gets one here;
    // otherwise this call changes nothing.
    this._respond(OK, []);
    this._passData();
    this._end();
  }

  private _completeFile(): void {
    // Counted before _passData, which empties the stream.
    const length = String(this._stream.bytesAvailable);
    this._respond(0, [new URLRequestHeader("Content-Length", length)]);
    this._passData();
    this._end();
  }

  private _passData(): void {
    if (this._receivedAllData || this._stream.bytesAvailable === 0) return;
    const data = new ByteArray();
    // Without a length, readBytes takes everything that is available, so each call passes on only
    // what has arrived since the last.
    this._stream.readBytes(data);
    this._client.receivedData(data);
  }

  private _respond(
    status: number,
    headers: readonly URLRequestHeader[],
    url: string = this._url,
  ): void {
    if (this._receivedResponse || this._clientReleased) return;
    this._receivedResponse = true;
    this._client.receivedResponse(status, headers, url);
  }

  private _end(): void {
    // The client hears of the end once at most, and not at all after a detachment; the release
    // follows in any case, unless it is done.
    if (!this._receivedAllData) this._client.receivedAllData();
    this._receivedAllData = true;
    this._release(true);
  }

  private _fail(reason: string): void {
    // After the release the client is no longer called, so an error that follows another one, or a
    // cancel, is dropped.
    if (this._clientReleased) return;
    this._client.trace(`${reason}: ${this._url}`);
    this._client.didFail(this._url);
    this._release(true);
  }

  private _release(isFinished: boolean): void {
    if (this._clientReleased) return;
    this._clientReleased = true;
    this._client.release(isFinished);
  }

  private _withoutQuery(): URLRequest {
    // "file:/a.html?x=1" is loaded as "file:/a.html", with the other fields copied to a new
    // request. The old request keeps its query, and so does the address told to the page.
    const [path, ...query] = this._url.split("?");
    if (query.length === 0) return this._request;
    const { contentType, data, method, requestHeaders } = this._request;
    return Object.assign(new URLRequest(path), { contentType, data, method, requestHeaders });
  }

  private _header(name: string): URLRequestHeader | undefined {
    return this._request.requestHeaders?.find((header) => header.name.toLowerCase() === name);
  }

  private _addLanguage(): void {
    const { language, languages } = Capabilities;
    // Languages beginning with "uz-UZ" and the language "uz" give "uz-UZ,uz"; with the language
    // "xu" only "uz-UZ" is left.
    const value = [languages[0], language === NO_LANGUAGE ? undefined : language]
      .filter((each) => each !== undefined)
      .join();
    const header = this._header("accept-language");
    // A value set by the caller wins; only an empty one is filled in.
    if (header) header.value ||= value;
    else {
      const headers = this._request.requestHeaders ?? [];
      // A new array, so a list of headers that is shared with other requests does not grow.
      this._request.requestHeaders = [...headers, new URLRequestHeader("Accept-Language", value)];
    }
  }
}

/**
 * A relative location is resolved against the base: "c" with a base ending in "/a/b" gives "/a/c".
 * What cannot be parsed makes URL throw and becomes null, which _takeStatus treats as a bad
 * redirection.
 */
function absolute(location: string, base: string): string | null {
  try {
    return new URL(location, base).href;
  } catch {
    return null;
  }
}
