/** A store whose entries end when their key is collected: a weak dictionary, a dispatcher. */
export interface WeakStorage {
  /** Removes every entry kept under the token's `weakKey`. */
  __finalizeToken(token: KeyToken): void;
}

/** What a storage keeps in place of the key itself; one exists per key, shared by all storages. */
export interface WeakKey extends WeakRef<object> {
  readonly id: number;
}

export interface KeyToken {
  readonly weakKey: WeakKey;
  readonly weakStorages: Set<WeakRef<WeakStorage>>;
}

type Bound = { readonly BoundThis?: object };

/** Tokens stand beside their keys, so that frozen objects can be keys too. */
const tokens = new WeakMap<object, KeyToken>();

/**
 * Reading a method gives a new function that nobody but a storage would hold. While such a function
 * is a weak key, the object it is bound to keeps it alive.
 */
const boundFunctions = new WeakMap<object, Set<object>>();

let lastId = 0;

const finalization = new FinalizationRegistry<KeyToken>((token) => {
  for (const storage of token.weakStorages) storage.deref()?.__finalizeToken(token);
  token.weakStorages.clear();
});

/** A storage's access to weak keys. */
export class WeakToken {
  private readonly _storage: WeakRef<WeakStorage>;

  constructor(storage: WeakStorage) {
    this._storage = new WeakRef(storage);
  }

  /** The key's handle, or null when no storage uses the key. */
  getWeakKey(key: object): WeakKey | null {
    return tokens.get(key)?.weakKey ?? null;
  }

  createWeakKey(key: object): WeakKey {
    const token = tokens.get(key) ?? createToken(key);
    token.weakStorages.add(this._storage);
    const owner = (key as Bound).BoundThis;
    if (owner) holdBound(owner, key);
    return token.weakKey;
  }

  /** Ends this storage's use of the key; answers the handle that the key had. */
  deleteWeakKey(key: object): WeakKey | null {
    const token = tokens.get(key);
    if (!token) return null;
    token.weakStorages.delete(this._storage);
    if (token.weakStorages.size === 0) {
      finalization.unregister(token);
      tokens.delete(key);
      const owner = (key as Bound).BoundThis;
      if (owner) boundFunctions.get(owner)?.delete(key);
    }
    return token.weakKey;
  }
}

function createToken(key: object): KeyToken {
  const weakKey = Object.assign(new WeakRef(key), { id: ++lastId });
  const token: KeyToken = { weakKey, weakStorages: new Set() };
  tokens.set(key, token);
  finalization.register(key, token, token);
  return token;
}

function holdBound(owner: object, bound: object): void {
  const held = boundFunctions.get(owner);
  if (held) held.add(bound);
  else boundFunctions.set(owner, new Set([bound]));
}
