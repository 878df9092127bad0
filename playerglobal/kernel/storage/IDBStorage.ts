import { logError } from "../log";

/** Texts under keys, kept across runs; read and written at once, like the browser's own. */
export interface TextStorage {
  getItem(key: string): string | null;
  setItem(key: string, value: string): void;
  removeItem(key: string): void;
}

const DATABASE = "__localStoragePolyfill";
const PAIRS = "pairs";
const TEST_KEY = "__storage_test__";
/** In milliseconds. */
const PATIENCE = 3000;
const MISSING_ARGUMENT = "indexedDB Storage Error: at least one argument required";

/** A stored pair. */
interface Pair {
  readonly n: string;
  readonly v: string;
}

/** A pair that was stored, or with null removed. */
interface Change {
  readonly n: string;
  readonly v: string | null;
}

/**
 * Stands in for the browser's local storage: reads come from memory, writes go on to a database and to
 * the memory of other tabs. Without a database it forgets everything at the end of the page.
 */
export class IDBStorage implements TextStorage {
  private readonly _pairs = new Map<string, string>();
  private _database: Promise<IDBDatabase> | null = null;
  /** What the database holds was never read, and must not be written over. */
  private _isUnread = false;
  private _otherTabs: BroadcastChannel | null = null;

  /** Whether the browser's local storage is missing or does not keep what is written. */
  static needToImplement(): boolean {
    try {
      const { localStorage } = globalThis;
      localStorage.setItem(TEST_KEY, "1");
      if (localStorage.getItem(TEST_KEY) !== "1") return true;
      localStorage.removeItem(TEST_KEY);
      return false;
    } catch (error) {
      return !isFull(error);
    }
  }

  /** Calls back once, when the stored pairs can be read. */
  constructor(ready: () => void) {
    this._readInTime()
      .catch((error) => logError(`WARNING: nothing saved could be read: ${error}`))
      .then(ready);
  }

  getItem(key: unknown): string | null {
    if (key === null || key === undefined) return null;
    return this._pairs.get(String(key)) ?? null;
  }

  setItem(key: unknown, value: unknown): void {
    if (key === null || key === undefined) throw MISSING_ARGUMENT;
    const [n, v] = [String(key), String(value)];
    if (this._pairs.get(n) === v) return;
    this._pairs.set(n, v);
    this._write(n, v);
  }

  removeItem(key: unknown): void {
    if (!key) throw MISSING_ARGUMENT;
    this._pairs.delete(String(key));
    this._write(String(key), null);
  }

  /** A database can hang for good; the program then starts without it. */
  private _readInTime(): Promise<void> {
    return new Promise((resolve, reject) => {
      const timer = setTimeout(() => {
        this._isUnread = true;
        reject("the database does not answer");
      }, PATIENCE);
      const done = () => clearTimeout(timer);
      this._readAll().then(resolve, reject).then(done);
    });
  }

  private async _readAll(): Promise<void> {
    if (!globalThis.indexedDB) return;
    this._otherTabs = openChannel(({ n, v }) => {
      if (v === null) this._pairs.delete(n);
      else this._pairs.set(n, v);
    });
    const pairs = (await this._open()).transaction(PAIRS).objectStore(PAIRS);
    const stored = await resultOf<Pair[]>(pairs.getAll());
    if (this._isUnread) return;
    for (const { n, v } of stored) this._pairs.set(n, v);
  }

  /** The connection stays open, so that writes reach the database in their order. */
  private _open(): Promise<IDBDatabase> {
    this._database ??= openDatabase(() => {
      this._database = null;
    });
    return this._database;
  }

  private async _write(n: string, v: string | null): Promise<void> {
    if (!globalThis.indexedDB || this._isUnread) return;
    this._otherTabs?.postMessage({ n, v });
    try {
      const transaction = (await this._open()).transaction(PAIRS, "readwrite");
      // A full disk ends the transaction later.
      transaction.onabort = () => warnOfLoss(transaction.error);
      const pairs = transaction.objectStore(PAIRS);
      if (v === null) pairs.delete(n);
      else pairs.put({ n, v });
      // Else the page may be gone before the browser finds that nothing more is to come.
      transaction.commit?.();
    } catch (error) {
      warnOfLoss(error);
    }
  }
}

/** To and from the page's other tabs. Browsers that refuse storage may refuse it, too. */
function openChannel(take: (change: Change) => void): BroadcastChannel | null {
  try {
    const channel = new BroadcastChannel(DATABASE);
    channel.onmessage = ({ data }) => take(data);
    return channel;
  } catch {
    return null;
  }
}

/** No room for one more entry shows that the entries are kept. */
function isFull(error: unknown): boolean {
  const names = ["QuotaExceededError", "NS_ERROR_DOM_QUOTA_REACHED"];
  return (
    error instanceof DOMException &&
    names.includes(error.name) &&
    globalThis.localStorage.length > 0
  );
}

function warnOfLoss(error: unknown): void {
  logError(`WARNING: saved data will be lost with this page: ${error}`);
}

async function openDatabase(closed: () => void): Promise<IDBDatabase> {
  const request = indexedDB.open(DATABASE, 1);
  request.onupgradeneeded = () => request.result.createObjectStore(PAIRS, { keyPath: "n" });
  try {
    const database = await resultOf(request);
    database.onclose = closed;
    database.onversionchange = () => {
      database.close();
      closed();
    };
    return database;
  } catch (error) {
    closed();
    throw error;
  }
}

function resultOf<T>(request: IDBRequest<T>): Promise<T> {
  return new Promise((resolve, reject) => {
    request.onsuccess = () => resolve(request.result);
    request.onerror = () => reject(request.error);
  });
}
