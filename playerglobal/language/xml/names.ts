/*
 * Models XML names as two value objects: a URI with the prefix that may stand for it, and a local
 * name within such a URI. The constructors sort out loose arguments by count and type, and
 * printing, comparing and matching read the private fields they fill. A name keeps the URI and
 * prefix of a namespace but not the object, so `__getNamespace` has to find it again among the
 * declared ones.
 */
import { AS3Object } from "../../kernel/AS3Object";
import { toText } from "../../kernel/conversions";
import { register } from "../../kernel/register";
import { isXMLName } from "./isXMLName";

type Prefix = string | null | undefined;

/** A URI and the prefix that stands for it. */
export class Namespace extends AS3Object {
  private _prefix: Prefix;
  private _uri: string;

  static {
    register(this, "Namespace");
  }

  constructor(uri?: unknown);
  constructor(prefix: unknown, uri: unknown);
  constructor(...args: readonly unknown[]) {
    super();
    const [first] = args;
    if (args.length === 0) {
      this._prefix = "";
      this._uri = "";
    } else if (args.length === 1 && first instanceof Namespace) {
      // `toText` turns an undefined prefix into null, so a copy can differ from its source in this
      // field.
      this._prefix = toText(first._prefix);
      this._uri = first._uri;
    } else {
      this._prefix = first === "" || isXMLName(first) ? String(first) : undefined;
      this._uri = uriOf(args.at(-1));
    }
  }

  get prefix(): Prefix {
    return this._prefix;
  }
  set prefix(value: unknown) {
    this._prefix = toText(value);
  }

  get uri(): string {
    return this._uri;
  }
  set uri(value: unknown) {
    this._uri = toText(value) ?? "";
  }

  override toString(): string {
    return this._uri;
  }

  override valueOf(): this {
    return this;
  }

  __equals(other: Namespace): boolean {
    // Undefined and null both count as no prefix, so a copy equals its source; "" stays distinct
    // from them.
    return this._uri === other._uri && (this._prefix ?? null) === (other._prefix ?? null);
  }
}

function uriOf(value: unknown): string {
  const uri = value instanceof QName ? value.uri : null;
  return uri ?? toText(value) ?? "";
}

/** The name of an element or attribute. A URI of null stands for any namespace. */
export class QName extends AS3Object {
  private _uri: string | null = "";
  private _localName = "";
  private _prefix: Prefix;

  static {
    register(this, "QName");
  }

  constructor(name?: unknown);
  constructor(namespace: unknown, name: unknown);
  constructor(...args: readonly unknown[]) {
    super();
    if (args.length === 0) return;
    // A lone QName hands over its local name only; `new QName(name, name)` keeps URI and prefix
    // too.
    if (args.length > 1) this._setNamespace(args[0]);
    this._localName = localNameOf(args.at(-1));
  }

  private _setNamespace(namespace: unknown): void {
    if (namespace instanceof QName || namespace instanceof Namespace) {
      this._uri = namespace.uri ?? String(namespace);
      this._prefix = namespace.prefix;
    } else if (namespace !== undefined) {
      // Null, like any other value that is not a string, makes the URI null, printed as "*";
      // undefined leaves it at "".
      this._uri = typeof namespace === "string" ? namespace : null;
    }
  }

  get uri(): string | null {
    return this._uri;
  }
  set uri(value: unknown) {
    this._uri = toText(value);
  }

  get localName(): string {
    return this._localName;
  }
  set localName(value: unknown) {
    this._localName = toText(value) ?? "";
  }

  get prefix(): Prefix {
    return this._prefix;
  }
  set prefix(value: Prefix) {
    this._prefix = value;
  }

  override toString(): string {
    return this._uri === "" ? this._localName : `${this._uri ?? "*"}::${this._localName}`;
  }

  override valueOf(): this {
    return this;
  }

  /** The namespace that the name is written with, where the given ones are declared. */
  __getNamespace(declared: readonly Namespace[] = []): Namespace {
    const sameUri = declared.filter((namespace) => namespace.uri === this._uri);
    const prefix = this._prefix ?? null;
    const exact = sameUri.find((namespace) => (namespace.prefix ?? null) === prefix);
    // Without an exact prefix the last declaration of the URI wins. The declared object itself is
    // returned, because `undeclare` compares by identity.
    const known = exact ?? sameUri.at(-1);
    if (known) return known;
    return prefix ? new Namespace(prefix, this._uri) : new Namespace(this._uri);
  }

  /** Whether one name selects the other; "*" selects every local name, or every URI. */
  __matches(other: QName, ignoreUri = false): boolean {
    // The wildcard works from either side, and this test must hold even when `ignoreUri` is set.
    const sameName =
      this._localName === "*" || other._localName === "*" || this._localName === other._localName;
    return (
      sameName && (ignoreUri || this._uri === "*" || other._uri === "*" || this._uri === other._uri)
    );
  }

  __equals(other: QName, ignoreUri = false): boolean {
    if (this._localName !== other._localName) return false;
    // Unlike `__matches`, "*" has no special meaning here, and `ignoreUri` drops the prefix as
    // well.
    const samePrefix = (this._prefix ?? null) === (other._prefix ?? null);
    return ignoreUri || (this._uri === other._uri && samePrefix);
  }
}

function localNameOf(value: unknown): string {
  if (value instanceof QName) return value.localName;
  // Values of other types are kept as they came.
  return value === undefined ? "" : value === null ? "null" : (value as string);
}
