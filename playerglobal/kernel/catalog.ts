import { scope } from "./definitions";

interface Store {
  readonly values: Map<string, unknown>;
  readonly names: string[];
  readonly roots: Set<object>;
}

const stores = new Map<string, Store>();
let lastKey = 0;

/** Names of the definitions that a bundle brings, by the global record that holds them. */
export const catalogInfo: Record<string, string[]> = {};

/** Definitions of loaded content, in one store for each application domain. */
export const catalog = {
  /** The key of a new store. */
  new(): string {
    return String(++lastKey);
  },

  names(key: string): readonly string[] | undefined {
    return stores.get(key)?.names;
  },

  get(key: string, name: string): unknown {
    return stores.get(key)?.values.get(name);
  },

  /** Records what the bundle lists for a global record. A later record's definitions win. */
  map(key: string, rootName: string): void {
    const names = catalogInfo[rootName];
    const root = scope(rootName).value as Record<string, unknown> | null | undefined;
    if (!key || !names || !root) return;
    const store: Store = stores.get(key) ?? { values: new Map(), names: [], roots: new Set() };
    stores.set(key, store);
    if (store.roots.has(root)) return;
    const known = new Set(store.names);
    for (const name of names) {
      store.values.set(name, root[name]);
      if (!known.has(name)) store.names.push(name);
    }
    store.roots.add(root);
  },
};
