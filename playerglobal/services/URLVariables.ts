import { AS3Object } from "../kernel/AS3Object";
import { Error } from "../kernel/errors/Error";
import { TypeError } from "../kernel/errors/topLevel";
import { register } from "../kernel/register";
import { parseURL } from "../kernel/utils/url";

/** Variables of form-encoded text, one property each; a repeated name holds a list of its values. */
export class URLVariables extends AS3Object {
  [name: string]: unknown;

  static {
    register(URLVariables, "zovir.net::URLVariables", { dynamic: true });
  }

  constructor(source: string | null = null) {
    super();
    decodeInto(this, source);
  }

  decode(source: string): void {
    if (source === null || source === undefined) Error.throwError(TypeError, 1009);
    decodeInto(this, source);
  }

  override toString(): string {
    return encodeVariables(this);
  }
}

/** The variables as form-encoded text. */
export function encodeVariables(variables: object): string {
  return pairsOf(variables)
    .map(([name, value]) => `${encodeURIComponent(name)}=${encodeURIComponent(value)}`)
    .join("&");
}

/** Each variable with its text, once for every value of a list. */
export function pairsOf(variables: object): [name: string, value: string][] {
  return Object.entries(variables).flatMap(([name, value]) =>
    (Array.isArray(value) ? value : [value]).map((one): [string, string] => [name, String(one)]),
  );
}

function decodeInto(target: object, source: string | null): void {
  if (source === null || source === undefined) return;
  for (const [name, value] of parse(String(source))) {
    const known: unknown = Object.getOwnPropertyDescriptor(target, name)?.value ?? null;
    if (Array.isArray(known)) known.push(value);
    else setVariable(target, name, known === null ? value : [known, value]);
  }
}

/** A variable may be named like a method, which a plain assignment would not replace. */
export function setVariable(target: object, name: string, value: unknown): void {
  const member = { value, writable: true, enumerable: true, configurable: true };
  Object.defineProperty(target, name, member);
}

/** Takes a whole address, or text with or without the address in front of its "?". */
function parse(source: string): URLSearchParams {
  const address = parseURL(source);
  if (address !== null) return address.searchParams;
  const question = source.indexOf("?");
  const equals = source.indexOf("=");
  const hasAddress = question >= 0 && (equals < 0 || question < equals);
  return new URLSearchParams(hasAddress ? source.slice(question + 1) : source);
}
