import { EventEmitter } from "../emitter";
import { SdkEvent } from "../events";
import { limits } from "../settings";

export interface RequestHeader {
  readonly name: string;
  readonly value: string;
}

export interface LoadRequest {
  readonly url: string;
  readonly method?: "GET" | "POST";
  /** A type that begins with "text" asks for a text; all others bring bytes. */
  readonly contentType?: string;
  /** Texts and bytes go as they are, anything else as JSON. */
  readonly data?: unknown;
  readonly headers?: readonly RequestHeader[];
  readonly timeLimit?: number;
}

/**
 * One exchange with a server. It ends with exactly one of "complete", "error" and "error.security"
 * (no answer at all), whatever the server does; only `close` ends it without an event. Handlers
 * come first, for an address that cannot be opened is told within `load`.
 */
export class RequestLoader extends EventEmitter {
  data: ArrayBuffer | string | undefined;
  private exchange: XMLHttpRequest | undefined;

  load(request: LoadRequest): void {
    const { url, method = "GET", contentType = "", headers = [] } = request;
    const exchange = new XMLHttpRequest();
    this.exchange = exchange;
    try {
      exchange.open(method, url);
      for (const { name, value } of headers) exchange.setRequestHeader(name, value);
      if (contentType && !headers.some(({ name }) => name === "content-type")) {
        exchange.setRequestHeader("Content-Type", contentType);
      }
      exchange.responseType = contentType.startsWith("text") ? "text" : "arraybuffer";
      exchange.timeout = request.timeLimit ?? limits.request;
      exchange.onprogress = ({ loaded, total }) => this.emit(SdkEvent.PROGRESS, loaded, total);
      exchange.onload = () => this.end(exchange);
      exchange.ontimeout = () => this.emit(SdkEvent.ERROR, "The server took too long");
      exchange.onerror = () => this.emit(SdkEvent.ERROR_SECURITY);
      exchange.send(bodyOf(request.data));
    } catch (reason) {
      this.emit(SdkEvent.ERROR, (reason as Error).message);
    }
  }

  /** Ends the exchange without an event. */
  close(): void {
    const { exchange } = this;
    if (!exchange) return;
    exchange.onprogress = exchange.onload = exchange.ontimeout = exchange.onerror = null;
    exchange.abort();
  }

  dispose(): void {
    this.clear();
    this.exchange = undefined;
    this.data = undefined;
  }

  private end({ status, response }: XMLHttpRequest): void {
    if (status === 200) {
      this.data = response;
      const size = typeof response === "string" ? response.length : response.byteLength;
      this.emit(SdkEvent.PROGRESS, size, size);
      this.emit(SdkEvent.COMPLETE);
      return;
    }
    if (status === 403 || status === 404) this.emit(SdkEvent.ERROR_404);
    this.emit(SdkEvent.ERROR);
  }
}

function bodyOf(data: unknown): XMLHttpRequestBodyInit | undefined {
  if (!data) return undefined;
  if (typeof data === "string" || data instanceof ArrayBuffer) return data;
  if (data instanceof Uint8Array) return data as Uint8Array<ArrayBuffer>;
  try {
    return JSON.stringify(data);
  } catch {
    return undefined;
  }
}

/** The bytes of an answer, for callers that need no progress. */
export function requestBytes(request: LoadRequest): Promise<Uint8Array> {
  return new Promise((resolve, reject) => {
    const loader = new RequestLoader();
    const fail = (message = "No answer") => reject(new Error(`${message}: ${request.url}`));
    loader.on(SdkEvent.COMPLETE, () => resolve(new Uint8Array(loader.data as ArrayBuffer)));
    loader.on(SdkEvent.ERROR, fail);
    loader.on(SdkEvent.ERROR_SECURITY, fail);
    loader.load(request);
  });
}
