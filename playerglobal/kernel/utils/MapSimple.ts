interface Entry<K, V> {
  readonly k: K;
  v: V;
}

/** A map for few keys, compared as the interface does: the number 1 and the text "1" are one key. */
export class MapSimple<K = unknown, V = unknown> {
  private _entries: Entry<K, V>[] = [];

  get keys(): K[] {
    return this._entries.map((entry) => entry.k);
  }

  get values(): V[] {
    return this._entries.map((entry) => entry.v);
  }

  get(key: K): V | undefined {
    return this._entries[this.indexOf(key)]?.v;
  }

  set(key: K, value: V): V {
    const entry = this._entries[this.indexOf(key)];
    if (entry) entry.v = value;
    else this._entries.push({ k: key, v: value });
    return value;
  }

  delete(key: K): boolean {
    const index = this.indexOf(key);
    if (index >= 0) this._entries.splice(index, 1);
    return index >= 0;
  }

  has(key: K): boolean {
    return this.indexOf(key) >= 0;
  }

  indexOf(key: K): number {
    // biome-ignore lint/suspicious/noDoubleEquals: the keys of the interface are loosely equal
    return this._entries.findIndex((entry) => entry.k == key);
  }

  clear(): void {
    this._entries = [];
  }
}
