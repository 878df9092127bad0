/*
 * Holds the address, method, headers and data of a request until `buildRequest` reads them. The
 * address is kept as it was given; the two static methods turn it into an absolute or a relative
 * one, using the shared `__base`. Both first turn backslashes into slashes, so the patterns and
 * the base are compared with slashes only.
 */
import { AS3Object } from "../kernel/AS3Object";
import { Error } from "../kernel/errors/Error";
import { TypeError } from "../kernel/errors/topLevel";
import { register } from "../kernel/register";
import type { ClassObject } from "../kernel/types";
import { as, strict } from "../kernel/typeTests";
import { getAbsoluteURL, getRelativeURL } from "../kernel/utils/url";
import type { URLRequestHeader } from "./URLRequestHeader";

/** One request. Its address is resolved when it is sent. */
export class URLRequest extends AS3Object {
  /** What relative addresses are joined to; the page's own address while it is unset. */
  static __base: string | undefined;
  /** A scheme or drive letter, or a host that begins with "www". */
  static readonly REGEXP_ABSOLUTE = /^(?:w+\.|[a-z]+:)/i;
  static readonly REGEXP_STARTS_SLASH = /^\/+/;
  /**
   * Global, so that `replace` changes every backslash and not just the first.
   */
  static readonly REGEXP_BACKSLASH_GLOBAL = /\\/g;

  /** Variables, text, bytes, or any value that has a JSON form. */
  data: unknown;
  /**
   * May be null while the request is being set up; only resolving it then throws.
   */
  private _url: string | null;
  private _method: string | null | undefined;
  private _contentType: string | null | undefined;
  /**
   * The getter hands out this very array, so headers can be added by pushing to it. Null counts as
   * no headers when the request is built.
   */
  private _requestHeaders: URLRequestHeader[] | null = [];

  static {
    register(URLRequest, "zovir.net::URLRequest");
  }

  constructor(url: string | null = null) {
    super();
    this._url = as(url, String);
    this.data = undefined;
    this._method = undefined;
    this._contentType = undefined;
  }

  /**
   * With the base "assets", "img\a.png" becomes "assets/img/a.png". A path that already contains
   * the base is not joined to it again but goes to `getAbsoluteURL`, as does every relative path
   * while no base is set.
   */
  static __absoluteURL(address: string | null): string {
    const path = withSlashes(address);
    if (URLRequest.REGEXP_ABSOLUTE.test(path)) return path;
    const base = URLRequest.__base;
    return !base || path.includes(base) ? getAbsoluteURL(path) : `${base}/${path}`;
  }

  /**
   * With the base "c:/game", "c:\game\img\a.png" loses its first 7 characters and then the leading
   * slash, which leaves "img/a.png". An address that is already relative only has its slashes
   * changed.
   */
  static __relativeURL(address: string | null): string {
    const path = withSlashes(address);
    if (!URLRequest.REGEXP_ABSOLUTE.test(path)) return path;
    const base = URLRequest.__base;
    if (!base || !path.startsWith(base)) return getRelativeURL(path);
    return path.slice(base.length).replace(URLRequest.REGEXP_STARTS_SLASH, "");
  }

  get url(): string | null {
    return this._url;
  }
  set url(value: string | null) {
    this._url = as(value, String);
  }

  /** "GET" while it is unset. */
  get method(): string | null | undefined {
    return this._method;
  }
  set method(value: string | null | undefined) {
    this._method = as(value, String);
  }

  /** Sent unless a header names another one. */
  get contentType(): string | null | undefined {
    return this._contentType;
  }
  set contentType(value: string | null | undefined) {
    this._contentType = as(value, String);
  }

  get requestHeaders(): URLRequestHeader[] | null {
    return this._requestHeaders;
  }
  set requestHeaders(value: URLRequestHeader[] | null) {
    this._requestHeaders = strict(value, Array as unknown as ClassObject<URLRequestHeader[]>);
  }

  /**
   * Stays null; assigned values are dropped.
   */
  get digest(): string | null {
    return null;
  }
  set digest(_value: string | null) {}

  useRedirectedURL(
    _source: URLRequest,
    _wholeURL = false,
    _pattern: unknown = null,
    _replace: string | null = null,
  ): void {}
}

function withSlashes(address: string | null): string {
  // Error 1009 therefore comes when the address is resolved, not when a request without one is
  // created.
  if (address === null) return Error.throwError(TypeError, 1009);
  return address.replace(URLRequest.REGEXP_BACKSLASH_GLOBAL, "/");
}
