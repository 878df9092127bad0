/*
 * Defines an event that reports an HTTP status with its redirect flag, response address and
 * headers. Status and redirect flag come in through the constructor, while address and headers are
 * assigned afterwards. The status has no setter, so it stays as constructed.
 */
import { int } from "../kernel/numbers";
import { register } from "../kernel/register";
import { arrayOrNull, convertOnWrite, textOrNull } from "./conversions";
import { Event } from "./Event";

export class HTTPStatusEvent extends Event {
  static readonly HTTP_STATUS = "httpStatus";
  static readonly HTTP_RESPONSE_STATUS = "httpResponseStatus";

  redirected!: boolean;
  responseURL!: string | null;
  responseHeaders!: unknown[] | null;

  private readonly _status: number;
  _redirected: boolean;
  _responseURL: string | null = null;
  /**
   * The initialiser runs for each instance, so two new events never start with the same array.
   */
  _responseHeaders: unknown[] | null = [];

  static {
    convertOnWrite(HTTPStatusEvent, {
      redirected: Boolean,
      responseURL: textOrNull,
      responseHeaders: arrayOrNull,
    });
    register(HTTPStatusEvent, "zovir.events::HTTPStatusEvent");
  }

  constructor(
    type: string,
    bubbles = false,
    cancelable = false,
    status: int = 0,
    redirected = false,
  ) {
    super(type, bubbles, cancelable);
    this._status = int(status);
    // This writes the backing field directly and so has to convert by itself.
    this._redirected = Boolean(redirected);
  }

  /** 0 while there is no answer yet. */
  get status(): int {
    return this._status;
  }

  /** The clone shares the list of headers. */
  override clone(): Event {
    const { type, bubbles, cancelable, status, redirected } = this;
    const clone = new HTTPStatusEvent(type, bubbles, cancelable, status, redirected);
    // The constructor has no parameter for these two, so they must be copied after it.
    clone.responseURL = this.responseURL;
    clone.responseHeaders = this.responseHeaders;
    return clone;
  }

  override toString(): string {
    return this.formatToString(
      "HTTPStatusEvent",
      "type",
      "bubbles",
      "cancelable",
      "eventPhase",
      "status",
      "redirected",
      "responseURL",
    );
  }
}
