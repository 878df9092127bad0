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
  private database: Promise<IDBDatabase> | undefined;
  /** Before that nothing is written: it would replace records that nobody has seen. */
  private isRead = false;

  constructor(private readonly name: string) {}

  /** Nobody waits long for a slow database; `late` is called when its records come after that. */
  async openAsync(late: () => void): Promise<void> {
    const reading = this.readAll();
    await within(limits.startStep, "The database", () => reading).catch(() => {
      reading.then(late, () => {});
    });
  }

  getItem(key: string): string | undefined {
    return this.texts.get(key);
  }

  setItem(key: string, value: string): void {
    if (this.texts.get(key) === value) return;
    this.texts.set(key, value);
    if (!this.isRead) return;
    this.write({ key, value }).catch(() => {
      // A full disk or a closed page: the game goes on from memory.
    });
  }

  private async readAll(): Promise<void> {
    const records = (await this.open()).transaction(RECORDS).objectStore(RECORDS).getAll();
    for (const { key, value } of await outcome<Record[]>(records)) this.texts.set(key, value);
    this.isRead = true;
  }

  private async write(record: Record): Promise<void> {
    const transaction = (await this.open()).transaction(RECORDS, "readwrite");
    transaction.objectStore(RECORDS).put(record);
    // Else the page may be gone before the browser finds that nothing more is to come.
    transaction.commit?.();
  }

  /** The connection stays open: who leaves the page does not wait for another one. */
  private open(): Promise<IDBDatabase> {
    this.database ??= openDatabase(this.name, () => {
      this.database = undefined;
    });
    return this.database;
  }
}

async function openDatabase(name: string, closed: () => void): Promise<IDBDatabase> {
  try {
    const opening = indexedDB.open(name, 1);
    opening.onupgradeneeded = () => {
      opening.result.createObjectStore(RECORDS, { keyPath: "key" });
    };
    const database = await outcome(opening);
    database.onclose = closed;
    // Another tab wants to delete it, or a newer game to change it.
    database.onversionchange = () => {
      database.close();
      closed();
    };
    return database;
  } catch (reason) {
    closed();
    throw reason;
  }
}

function outcome<T>(request: IDBRequest<T>): Promise<T> {
  return new Promise((resolve, reject) => {
    request.onsuccess = () => resolve(request.result);
    request.onerror = () => reject(request.error);
  });
}
