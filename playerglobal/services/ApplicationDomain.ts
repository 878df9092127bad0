import { AS3Object } from "../kernel/AS3Object";
import { catalog } from "../kernel/catalog";
import { definition } from "../kernel/definitions";
import { domainHook } from "../kernel/domainHook";
import { Error } from "../kernel/errors/Error";
import { ArgumentError } from "../kernel/errors/topLevel";
import { register } from "../kernel/register";
import { as, strict } from "../kernel/typeTests";
import { Vector$String } from "../language/vector/typedVectors";

/**
 * A namespace of definitions. Its own come first, then those of its parents; what the runtime has
 * registered is found last, by the current domain, which is the root of all.
 */
export class ApplicationDomain extends AS3Object {
  static readonly MIN_DOMAIN_MEMORY_LENGTH = 1024;
  static __currentDomain: ApplicationDomain | null = null;

  /** 1 when failed lookups throw; else they answer null. */
  __strictMode = 0;
  __catalogName = catalog.new();
  /** The loaded SWF whose definitions the domain holds. */
  __swfInstanceUID: number | undefined = undefined;
  __parentDomain: ApplicationDomain | null;

  static {
    register(ApplicationDomain, "zovir.system::ApplicationDomain");
    domainHook.current = {
      getDefinition: (name) => ApplicationDomain.currentDomain.getDefinition(name),
    };
  }

  constructor(parentDomain: ApplicationDomain | null = null) {
    super();
    this.__parentDomain = strict(parentDomain, ApplicationDomain);
  }

  static get currentDomain(): ApplicationDomain {
    ApplicationDomain.__currentDomain ??= new ApplicationDomain().__strict();
    return ApplicationDomain.__currentDomain;
  }

  get parentDomain(): ApplicationDomain | null {
    if (this.__parentDomain) return this.__parentDomain;
    const root = ApplicationDomain.currentDomain;
    if (root.__catalogName === this.__catalogName || root.__parentDomain === this) return null;
    this.__parentDomain = root;
    return root;
  }

  domainMemory(): object | null {
    return null;
  }

  getDefinition(name: string): unknown {
    const text = as(name, String);
    if (text === null) return this._fail(1507);
    return this.__getDefinition(text) || this._fail(1065, text);
  }

  hasDefinition(name: string): boolean {
    const text = as(name, String);
    return text !== null && Boolean(this.__getDefinition(text));
  }

  /** Names in this domain alone, in the order in which they came. */
  getQualifiedDefinitionNames(): Vector$String {
    return Vector$String.from([...(catalog.names(this.__catalogName) ?? [])]);
  }

  __getDefinition(name: string): unknown {
    const own = catalog.get(this.__catalogName, name);
    if (own) return own;
    const parent = this.parentDomain;
    return parent ? parent.__getDefinition(name) : definition(name) || null;
  }

  __strict(): this {
    this.__strictMode = 1;
    return this;
  }

  /** Takes over the other's definitions and a copy of its parents. */
  __copyFrom(other: ApplicationDomain | null): this {
    if (other === null) return this;
    this.__catalogName = other.__catalogName;
    if (other.__parentDomain) this.__parentDomain = other.__parentDomain.__clone();
    return this;
  }

  __clone(): ApplicationDomain {
    return new ApplicationDomain().__copyFrom(this);
  }

  private _fail(id: number, ...details: readonly string[]): null {
    if (this.__strictMode) Error.throwError(ArgumentError, id, ...details);
    return null;
  }
}
