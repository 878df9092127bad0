import { Timer } from "../../events/Timer";
import { AS3Object } from "../../kernel/AS3Object";
import { Error } from "../../kernel/errors/Error";
import { ArgumentError } from "../../kernel/errors/topLevel";
import { int, uint } from "../../kernel/numbers";
import { register } from "../../kernel/register";
import { strict } from "../../kernel/typeTests";
import { Proxy } from "../../language/rare/Proxy";
import type { QName } from "../../language/xml/names";
import { ApplicationDomain } from "../../services/ApplicationDomain";
import { type ScriptOutcome, service } from "../services";

/**
 * A package as the scripts of a page see it: reading a name gives the class or function, or else the
 * package within.
 */
export class Package extends Proxy {
  readonly #path: string | null;
  readonly #domain: ApplicationDomain;

  static {
    register(Package, "zovir.html.script::Package");
  }

  constructor(parent: Package | null, name: string | null, domain: ApplicationDomain | null) {
    super();
    const outer = strict(parent, Package);
    if (outer && name === null)
      throw new ArgumentError("Only the root package may have null name.");
    this.#path = outer && (outer.#path === null ? name : `${outer.#path}.${name}`);
    this.#domain = strict(domain, ApplicationDomain) ?? ApplicationDomain.currentDomain;
  }

  override getProperty({ localName: name }: QName): unknown {
    const path = this.#path === null ? name : `${this.#path}.${name}`;
    const found = this.#domain.hasDefinition(path) ? this.#domain.getDefinition(path) : null;
    // The packages that are found this way are not those of this domain alone.
    return typeof found === "function" ? found : new Package(this, name, this.#domain);
  }

  override hasProperty(): boolean {
    return true;
  }

  override nextNameIndex(): int {
    return 0;
  }
}

/** Many steps of the program's scripts lead to one update of the documents that they changed. */
let updates: Timer | null = null;

const outcome: ScriptOutcome = {
  throwJSError(error) {
    throw error;
  },
  throwJSOperationFailed() {
    throw new Error("HTMLScript operation failed.");
  },
  throwJSObjectDead: () => Error.throwError(Error, 3210),
  operationComplete() {
    if (updates === null) {
      const timer = new Timer(1);
      timer.addEventListener("timer", () => {
        timer.stop();
        service("html").scripts.updateDocuments();
      });
      updates = timer;
    }
    updates.start();
  },
};

/** Stands for an object of a page's scripts. */
export class __HTMLScriptObject extends AS3Object {
  static {
    register(__HTMLScriptObject, "zovir.html::__HTMLScriptObject", { dynamic: true });
  }

  constructor() {
    super();
    service("html").scripts.init(this, outcome);
  }
}

/** Stands for a function of a page's scripts. Called as it is, it does nothing. */
export class __HTMLScriptFunction {
  static {
    inherit(__HTMLScriptFunction, Function);
    register(__HTMLScriptFunction, "zovir.html::__HTMLScriptFunction", {
      dynamic: true,
      plain: true,
    });
  }

  constructor() {
    const made = Object.setPrototypeOf(() => {}, new.target.prototype);
    Reflect.deleteProperty(made, "length");
    service("html").scripts.init(made, outcome);
    // biome-ignore lint/correctness/noConstructorReturn: only a function can be called
    return made;
  }

  get prototype(): unknown {
    return service("html").scripts.get(this, "prototype");
  }
  set prototype(_value: unknown) {
    throw new Error("You cannot set the prototype of a __HTMLScriptFunction from ActionScript");
  }

  get length(): number {
    return int(service("html").scripts.get(this, "length") as number);
  }

  call(target: unknown, ...args: readonly unknown[]): unknown {
    return this.apply(target, args);
  }

  apply(target: unknown, args: readonly unknown[] | null = null): unknown {
    return service("html").scripts.apply(this, target, args ?? []);
  }
}

const ARRAY_METHODS =
  "join pop push reverse concat shift slice unshift splice sort sortOn indexOf lastIndexOf every filter forEach map some";

/** Stands for an array of a page's scripts, which does all the work. */
export class __HTMLScriptArray {
  static {
    inherit(__HTMLScriptArray, Array);
    for (const name of ARRAY_METHODS.split(" ")) {
      Object.defineProperty(__HTMLScriptArray.prototype, name, {
        configurable: true,
        value(this: __HTMLScriptArray, ...args: readonly unknown[]) {
          return this.callJS(name, args);
        },
      });
    }
    register(__HTMLScriptArray, "zovir.html::__HTMLScriptArray", { dynamic: true, plain: true });
  }

  constructor() {
    service("html").scripts.init(this, outcome);
  }

  get length(): number {
    return uint(service("html").scripts.get(this, "length") as number);
  }
  set length(value: number) {
    service("html").scripts.set(this, "length", uint(value));
  }

  callJS(name: string, args: readonly unknown[]): unknown {
    const { scripts } = service("html");
    return scripts.apply(scripts.get(this, name) as object, this, args);
  }
}

/** Without the constructor: that of functions compiles a text, which pages may forbid. */
function inherit(cls: { prototype: object }, base: { prototype: object }): void {
  Object.setPrototypeOf(cls.prototype, base.prototype);
}

type Collector = (name: unknown) => void;

/** Lets callers ask for the names of a script's object one after the other. */
export class PropertyEnumHelper extends AS3Object {
  private _names: readonly unknown[] = [];

  static {
    register(PropertyEnumHelper, "zovir.html.script::PropertyEnumHelper");
  }

  constructor(
    private readonly _enumerate: (collect: Collector) => void,
    private readonly _get: (name: string) => unknown,
  ) {
    super();
  }

  /** Starts anew at 0, and answers 0 at the end. */
  nextNameIndex(index: int): int {
    if (index === 0) this._names = this._collect();
    const position = index === 0 ? 0 : (index >> 1) + 1;
    return position < this._names.length ? 2 * position + 1 : 0;
  }

  nextName(index: int): string | null {
    const position = index >> 1;
    return position < this._names.length ? String(this._names[position]) : null;
  }

  nextValue(index: int): unknown {
    const name = this.nextName(index);
    return name === null ? undefined : this._get(name);
  }

  private _collect(): unknown[] {
    const names: unknown[] = [];
    try {
      this._enumerate((name) => names.push(name));
      return names;
    } catch {
      // An object that is gone has no names.
      return [];
    }
  }
}
