import type { uint } from "../kernel/numbers";

interface Entry {
  readonly name: string;
}

/** Names of characters, found by either side. Of several entries with one key the first counts. */
export class LinkageList<T extends Entry> {
  readonly entries: T[] = [];
  private readonly _byId = new Map<uint, T>();
  private readonly _byName = new Map<string, T>();

  add(characterId: uint, entry: T): void {
    this.entries.push(entry);
    if (!this._byId.has(characterId)) this._byId.set(characterId, entry);
    if (!this._byName.has(entry.name)) this._byName.set(entry.name, entry);
  }

  /** Names may have the form "package::Class". */
  find(key: string | uint): T | null {
    const found =
      typeof key === "string" ? this._byName.get(key.replace("::", ".")) : this._byId.get(key);
    return found ?? null;
  }
}
