import { limits } from "../settings";
import { within } from "../within";

const RECORDS = "users";

interface Record {
  readonly key: string;
  readonly value: string;
}

/**
 * Texts by key, in a database of the browser. All of them are in memory, so reading never waits;
 * without a database, or with one that fails, they last as long as the page.
 */
export class RecordStore {
  private readonly texts = new Map<string, string>();
  private available = true;

  constructor(private readonly database: string) {}

  async openAsync(): Promise<void> {
    try {
      const records = await within(limits.startStep, "The database", () =>
        this.run("readonly", (store) => store.getAll()),
      );
      for (const { key, value } of records as Record[]) this.texts.set(key, value);
    } catch {
      // Nor is anything written then: it would replace records that nobody has seen.
      this.available = false;
    }
  }

  getItem(key: string): string | undefined {
    return this.texts.get(key);
  }

  setItem(key: string, value: string): void {
    if (this.texts.get(key) === value) return;
    this.texts.set(key, value);
    if (!this.available) return;
    this.run("readwrite", (store) => store.put({ key, value })).catch(() => {
      // A full disk or a closed page: the game goes on from memory.
    });
  }

  /** Connections last for one step only, so that no tab keeps another one from the database. */
  private async run<T>(
    mode: IDBTransactionMode,
    step: (store: IDBObjectStore) => IDBRequest<T>,
  ): Promise<T> {
    const opening = indexedDB.open(this.database, 1);
    opening.onupgradeneeded = () => {
      opening.result.createObjectStore(RECORDS, { keyPath: "key" });
    };
    const database = await outcome(opening);
    try {
      return await outcome(step(database.transaction(RECORDS, mode).objectStore(RECORDS)));
    } finally {
      database.close();
    }
  }
}

function outcome<T>(request: IDBRequest<T>): Promise<T> {
  return new Promise((resolve, reject) => {
    request.onsuccess = () => resolve(request.result);
    request.onerror = () => reject(request.error);
  });
}
