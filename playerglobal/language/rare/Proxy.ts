import { AS3Object } from "../../kernel/AS3Object";
import { define, registeredNameOf } from "../../kernel/definitions";
import { Error } from "../../kernel/errors/Error";
import { TypeError } from "../../kernel/errors/topLevel";
import type { int } from "../../kernel/numbers";
import { register } from "../../kernel/register";
import { Namespace, QName } from "../xml/names";

/** The name of a member, as subclasses get it; an at sign makes it that of an attribute. */
function nameOf(key: unknown): QName {
  const text = String(key);
  if (!text.startsWith("@")) return new QName("", text);
  return Object.assign(new QName("", text.slice(1)), { __isAttribute: true });
}

/** Members that the class declares are ordinary ones. */
const isDeclared = (target: object, key: string | symbol): key is symbol =>
  typeof key === "symbol" || key in target;

/** Its methods get the proxy, not the target: private fields of subclasses are there. */
class Routing implements ProxyHandler<Proxy> {
  readonly self: Proxy;

  constructor(target: Proxy) {
    this.self = new globalThis.Proxy(target, this);
  }

  get(target: Proxy, key: string | symbol, receiver: unknown): unknown {
    if (isDeclared(target, key)) return Reflect.get(target, key, receiver);
    return this.self.getProperty(nameOf(key));
  }

  set(target: Proxy, key: string | symbol, value: unknown, receiver: unknown): boolean {
    if (isDeclared(target, key)) return Reflect.set(target, key, value, receiver);
    this.self.setProperty(nameOf(key), value);
    return true;
  }

  has(target: Proxy, key: string | symbol): boolean {
    return isDeclared(target, key) ? key in target : this.self.hasProperty(key);
  }

  deleteProperty(target: Proxy, key: string | symbol): boolean {
    return isDeclared(target, key) ? !(key in target) : this.self.deleteProperty(key);
  }

  /** Loops ask the methods of the object. */
  ownKeys(): string[] {
    return [];
  }
}

/**
 * Its subclasses answer themselves when a member is read or written that they do not declare. Their own
 * fields are `#private` or stand on the prototype before `register`. Others exist only once the constructor
 * has written them, and that is a write like any other: it goes to `setProperty`.
 */
export class Proxy extends AS3Object {
  static {
    register(Proxy, "zovir.utils::Proxy");
  }

  constructor() {
    super();
    // biome-ignore lint/correctness/noConstructorReturn: the object is only seen through its handler
    return new Routing(this).self;
  }

  callProperty(_name: unknown, ..._values: readonly unknown[]): unknown {
    return missing(2090, "callProperty");
  }

  deleteProperty(_name: unknown): boolean {
    return missing(2092, "deleteProperty");
  }

  getDescendants(_name: unknown): unknown {
    return missing(2093, "getDescendants");
  }

  getProperty(_name: unknown): unknown {
    return missing(2088, "getProperty");
  }

  hasProperty(_name: unknown): boolean {
    return missing(2091, "hasProperty");
  }

  isAttribute(_name: unknown): boolean {
    return false;
  }

  nextName(_index: int): string {
    return missing(2106, "nextName");
  }

  /** Loops begin with 0 and end when the answer is 0. */
  nextNameIndex(_index: int): int {
    return missing(2105, "nextNameIndex");
  }

  nextValue(_index: int): unknown {
    return missing(2107, "nextValue");
  }

  setProperty(_name: unknown, _value: unknown): void {
    missing(2089, "setProperty");
  }

  __descendants(name: unknown): unknown {
    return this.getDescendants(nameOf(name));
  }

  __filter(_expression: unknown): never {
    return Error.throwError(TypeError, 1123, registeredNameOf(this.constructor));
  }

  __iterator(values: boolean): unknown[] {
    const found: unknown[] = [];
    for (let i = this.nextNameIndex(0); i > 0; i = this.nextNameIndex(i)) {
      found.push(values ? this.nextValue(i) : this.nextName(i));
    }
    return found;
  }
}

const missing = (id: number, method: string): never => Error.throwError(Error, id, method);

define("zovir.utils::zovir_proxy", new Namespace("zovir.utils.zovir_proxy"));
