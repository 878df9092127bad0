/*
 * Stores values in an insertion-ordered map after translating their keys. In the plain operations
 * a number becomes its text, and in a weak dictionary an object or function is replaced by a
 * handle from the token. The `__F` operations also search the stored keys for a method with the
 * same receiver and body. Functions are bound as they are stored, and the token and the map must
 * be kept in step whenever an entry goes.
 */
import { AS3Object } from "../kernel/AS3Object";
import { bindTo } from "../kernel/binding";
import { lazy, registeredNameOf } from "../kernel/definitions";
import { ObjectPool } from "../kernel/ObjectPool";
import { register } from "../kernel/register";
import type { BoundMethod } from "../kernel/types";
import { type KeyToken, type WeakStorage, WeakToken } from "../kernel/weakKeys";

/** Stands for a key object that a weak dictionary has never held; no map holds it. */
const NEVER_STORED = {};

/**
 * A map that compares its keys by identity; numbers and their texts are the same key. The `__F`
 * operations take methods as keys: two reads of one method address one entry.
 */
export class Dictionary<K = unknown, V = unknown> extends AS3Object implements WeakStorage {
  /** A weak dictionary holds handles in place of its key objects. */
  readonly __mapNative = new Map<unknown, V>();
  /**
   * Null marks a strong dictionary, whose map holds the key objects themselves and so keeps them
   * alive.
   */
  private readonly _weakToken: WeakToken | null;

  static {
    register(this, "zovir.utils::Dictionary", { dynamic: true });
  }

  static get __pool(): ObjectPool<Dictionary> {
    return lazy(Dictionary, "__pool", () => new ObjectPool(() => new Dictionary()));
  }

  constructor(weakKeys: unknown = false) {
    super();
    this._weakToken = weakKeys ? new WeakToken(this) : null;
  }

  get __weakKeys(): boolean {
    return this._weakToken !== null;
  }

  override hasOwnProperty(key: unknown = null): boolean {
    return this.__has(key as K);
  }

  toJSON(_key: unknown): string {
    return "Dictionary";
  }

  /**
   * The text "hasOwnProperty" counts as present even in an empty dictionary, matching `__get`,
   * which answers it with the method.
   */
  __has(key: K): boolean {
    return key === "hasOwnProperty" || this.__mapNative.has(this._storedKey(key));
  }

  __get(key: K): V | undefined {
    if (key === "hasOwnProperty") return this.hasOwnProperty as V;
    return this.__mapNative.get(this._storedKey(key));
  }

  __set(key: K, value: V): V {
    // Binding would replace a class by another function, so classes are stored untouched. The
    // stored value is returned, which for a plain function is the bound one.
    const kept = isClass(value) ? value : this._bound(value);
    this.__mapNative.set(this._newKey(key), kept);
    return kept;
  }

  __delete(key: K): boolean {
    // The handle is looked up while the token still knows the key; the token forgets it only once
    // an entry has really been removed.
    const removed = this.__mapNative.delete(this._storedKey(key));
    if (removed && isObject(key)) this._weakToken?.deleteWeakKey(key);
    return removed;
  }

  __preinc(key: K): number {
    // `_add` answers the old number, so the step is added once more for the result: 5 is stored as
    // 6 and 6 is returned. A missing entry gives NaN.
    return this._add(key, 1) + 1;
  }

  __predec(key: K): number {
    return this._add(key, -1) - 1;
  }

  __postinc(key: K): number {
    return this._add(key, 1);
  }

  __postdec(key: K): number {
    return this._add(key, -1);
  }

  __has__F(key: K): boolean {
    return this.__mapNative.has(this._storedFunction(key));
  }

  __get__F(key: K): V | undefined {
    return this.__mapNative.get(this._storedFunction(key));
  }

  __set__F(key: K, value: V): V {
    const stored = this._storedFunction(key);
    const kept = this._bound(value);
    // In a weak dictionary an unknown key comes back as NEVER_STORED, which must not enter the
    // map, so a new object key gets its own handle. A known method keeps its stored key and its
    // place in the order.
    const isNew = isObject(key) && !this.__mapNative.has(stored);
    this.__mapNative.set(isNew ? this._newKey(key) : stored, kept);
    return kept;
  }

  __delete__F(key: K): boolean {
    const stored = this._storedFunction(key);
    // The caller may hold another read of the method, so the token has to be told of the function
    // that was actually stored.
    const live = this._liveKey(stored);
    const removed = this.__mapNative.delete(stored);
    if (removed && isObject(live)) this._weakToken?.deleteWeakKey(live);
    return removed;
  }

  __preinc__F(key: K): number {
    return this._addToFunction(key, 1) + 1;
  }

  __predec__F(key: K): number {
    return this._addToFunction(key, -1) - 1;
  }

  __postinc__F(key: K): number {
    return this._addToFunction(key, 1);
  }

  __postdec__F(key: K): number {
    return this._addToFunction(key, -1);
  }

  /** Values or keys in order of insertion; keys that have been collected are left out. */
  *__iterator(values: boolean): Generator<unknown, void> {
    if (values) {
      // Unlike keys, values are not filtered: one whose key has been collected still appears until
      // its entry is removed.
      yield* this.__mapNative.values();
      return;
    }
    for (const stored of this.__mapNative.keys()) {
      const key = this._liveKey(stored);
      // Undefined can be a key in its own right, so it is left out only when it comes from an
      // emptied handle.
      if (key !== undefined || stored === undefined) yield key;
    }
  }

  __clear(): void {
    // The token forgets its keys before the map is cleared, because the handles that lead to them
    // are found only in the map. A strong dictionary has nothing to forget.
    for (const stored of this._weakToken ? this.__mapNative.keys() : []) {
      const key = this._liveKey(stored);
      if (isObject(key)) this._weakToken?.deleteWeakKey(key);
    }
    this.__mapNative.clear();
  }

  __finalizeToken(token: KeyToken): void {
    // The object is no longer needed here: the map is keyed by the handle, which the token still
    // carries.
    this.__mapNative.delete(token.weakKey);
  }

  /** Adds to the number under a key; answers what it was before. */
  private _add(key: K, step: number): number {
    const before = Number(this.__get(key));
    this.__set(key, (before + step) as V);
    return before;
  }

  private _addToFunction(key: K, step: number): number {
    const before = Number(this.__get__F(key));
    this.__set__F(key, (before + step) as V);
    return before;
  }

  private _storedKey(key: unknown): unknown {
    if (typeof key === "number") return String(key);
    if (this._weakToken === null || !isObject(key)) return key;
    // Falling back to undefined would find an entry stored under the key undefined; this object
    // matches nothing.
    return this._weakToken.getWeakKey(key) ?? NEVER_STORED;
  }

  /**
   * For writing only, as it may issue a handle; lookups use `_storedKey`, which creates none.
   */
  private _newKey(key: unknown): unknown {
    if (this._weakToken === null || !isObject(key)) return this._storedKey(key);
    return this._weakToken.createWeakKey(key);
  }

  private _liveKey(stored: unknown): unknown {
    // A strong dictionary leaves a WeakRef alone, since there it can only be a key that the caller
    // supplied.
    return this._weakToken && stored instanceof WeakRef ? stored.deref() : stored;
  }

  /** The key under which a method is stored, which may be another read of the same method. */
  private _storedFunction(key: unknown): unknown {
    const own = typeof key === "number" ? key : this._storedKey(key);
    if (this.__mapNative.has(own) || typeof key !== "function") return own;
    // A function without binding counts as its own body with this dictionary as receiver, so it
    // matches a stored key that is bound that way.
    const { BoundTargetFunction: body = key, BoundThis: self = this } = key as BoundMethod;
    // Reached only when the direct lookup fails; it walks the entries, so a miss costs time in
    // proportion to their number.
    for (const stored of this.__mapNative.keys()) {
      const known = this._liveKey(stored) as BoundMethod;
      if (typeof known !== "function" || known.BoundThis !== self) continue;
      if (known.BoundTargetFunction === body) return stored;
    }
    return own;
  }

  /** A plain function runs with the dictionary as its receiver. */
  private _bound(value: V): V {
    // A function that already has a receiver keeps it, and its identity too.
    if (typeof value !== "function" || "BoundThis" in value) return value;
    return bindTo(this, value as unknown as BoundMethod) as V;
  }
}

function isObject(key: unknown): key is object {
  // The null test is needed because typeof null is "object".
  return (typeof key === "object" && key !== null) || typeof key === "function";
}

function isClass(value: unknown): boolean {
  return (
    typeof value === "function" && ("__className" in value || registeredNameOf(value) !== null)
  );
}
