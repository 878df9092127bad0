import { IDBStorage, type TextStorage } from "./IDBStorage";

let replacement: IDBStorage | null = null;

/** Resolves when `getLocalStorage` may be used; puts a replacement in place where one is needed. */
export function prepareLocalStorage(): Promise<void> {
  if (replacement !== null || !IDBStorage.needToImplement()) return Promise.resolve();
  return new Promise((ready) => {
    replacement = new IDBStorage(ready);
  });
}

/** The store of saved games and settings: the browser's own, or what stands in for it. */
export function getLocalStorage(): TextStorage {
  return replacement ?? globalThis.localStorage;
}
