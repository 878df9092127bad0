/*
 * Turns a `URLRequest` into the plain values that `URLStream` sends. Variables go into the body
 * for POST and into the query for other methods; other data becomes the body whatever the method.
 * Headers are copied and completed with a content type.
 */
import { strict } from "../kernel/typeTests";
import { ByteArray } from "../language/ByteArray";
import { URLRequestMethod } from "./constants";
import { URLRequest } from "./URLRequest";
import type { URLRequestHeader } from "./URLRequestHeader";
import { encodeVariables, URLVariables } from "./URLVariables";

const FORM_TYPE = "application/x-www-form-urlencoded";
const CONTENT_TYPE = "Content-Type";
/** Would let a request pass for one of another method. */
const NEVER_SENT = "x-http-method-override";

export interface BuiltRequest {
  readonly method: string;
  readonly url: string;
  readonly headers: readonly { readonly name: string; readonly value: string }[];
  readonly body: string | Uint8Array<ArrayBuffer> | null;
}

/** What goes over the wire; later changes of the request do not reach it. */
export function buildRequest(source: URLRequest): BuiltRequest {
  const request = strict(source, URLRequest)!;
  const method = request.method || URLRequestMethod.GET;
  let url = URLRequest.__absoluteURL(request.url);
  let { contentType } = request;
  let body: BuiltRequest["body"] = null;
  if (!(request.data instanceof URLVariables)) {
    body = bodyOf(request.data);
  } else if (method === URLRequestMethod.POST) {
    body = encodeVariables(request.data);
    // Only fills a gap; a type set on the request stays.
    contentType ??= FORM_TYPE;
  } else {
    // "page?x=1" with a variable a of 2 becomes "page?x=1&a=2".
    url += (url.includes("?") ? "&" : "?") + encodeVariables(request.data);
  }
  return { method, url, headers: headersOf(request.requestHeaders ?? [], contentType), body };
}

function headersOf(own: readonly URLRequestHeader[], contentType: string | null | undefined) {
  const headers = own
    .filter(({ name }) => name && name.toLowerCase() !== NEVER_SENT)
    .map(({ name, value }) => ({ name, value }));
  // Header names ignore case, and setting one twice would join both values.
  const isGiven = headers.some(({ name }) => name.toLowerCase() === CONTENT_TYPE.toLowerCase());
  if (contentType && !isGiven) headers.push({ name: CONTENT_TYPE, value: contentType });
  return headers;
}

function bodyOf(data: unknown): BuiltRequest["body"] {
  if (!data) return null;
  if (typeof data === "string") return data;
  // A copy, so the program may go on writing to its array.
  if (data instanceof ByteArray) return data.__bytes().slice();
  try {
    // Functions have no JSON form and cyclic objects throw; both are sent without a body.
    return JSON.stringify(data) ?? null;
  } catch {
    return null;
  }
}
