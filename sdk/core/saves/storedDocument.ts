import type { RecordStore } from "./recordStore";
import { uuid } from "./uuid";

export type Members = Record<string, unknown>;

/** At most one save in this time: the first change goes at once, later ones together. */
const SAVE_WINDOW = 3000;

/** A JSON document in memory, addressed by dotted keys, and kept as one record of a store. */
export abstract class StoredDocument {
  protected members: Members = {};
  protected store: RecordStore | undefined;
  private saveTimer = 0;
  private dirty = false;

  /** What is not on its way at once when the page ends is lost. */
  protected abstract saveNow(isLeaving?: boolean): void;

  getValue<T>(key: string, otherwise: T): T {
    return (this.read(key) as T) || otherwise;
  }

  /** A stored 0 counts, unlike one that is missing. */
  getIntValue(key: string, otherwise = 0): number {
    const value = Number.parseInt(String(this.read(key)), 10);
    return Number.isNaN(value) ? otherwise : value;
  }

  setValue(key: string, value: unknown): void {
    this.write(key, value);
    this.scheduleSave();
  }

  /** A device's own id; it exists once somebody asks for it. */
  getUid(): string {
    const known = this.getValue("user.uid", "");
    if (known) return known;
    const made = uuid() + Date.now();
    this.setValue("user.uid", made);
    return made;
  }

  toJson(): string {
    try {
      return JSON.stringify(this.members);
    } catch {
      return "{}";
    }
  }

  protected write(key: string, value: unknown): void {
    writeMember(this.members, key, value);
  }

  protected countLaunch(): void {
    this.setValue("stats.numLaunches", Math.max(this.getIntValue("stats.numLaunches"), 0) + 1);
  }

  protected readonly scheduleSave = (): void => {
    if (this.saveTimer) {
      this.dirty = true;
      return;
    }
    this.dirty = false;
    this.saveTimer = window.setTimeout(() => {
      this.saveTimer = 0;
      if (this.dirty) this.scheduleSave();
    }, SAVE_WINDOW);
    this.saveNow();
  };

  /** Phones end a page without a word, so its last sure moment is when it gets out of sight. */
  protected saveWhenLeaving(): void {
    window.addEventListener("blur", this.scheduleSave);
    window.addEventListener("pagehide", () => this.saveNow(true));
    document.addEventListener("visibilitychange", () => {
      if (document.hidden) this.saveNow(true);
    });
  }

  private read(key: string): unknown {
    return readMember(this.members, key);
  }
}

export function readMember(members: Members | undefined, key: string): unknown {
  let at: unknown = members;
  for (const name of key.split(".")) at = isMembers(at) ? at[name] : undefined;
  return at;
}

export function writeMember(members: Members, key: string, value: unknown): void {
  const names = key.split(".");
  const last = names.pop()!;
  let at = members;
  for (const name of names) {
    if (!isMembers(at[name])) at[name] = {};
    at = at[name] as Members;
  }
  at[last] = value;
}

export function isMembers(value: unknown): value is Members {
  return typeof value === "object" && value !== null;
}

/** The document in a text, or none when the text holds something else. */
export function parseMembers(text: unknown): Members | undefined {
  if (typeof text !== "string" || text === "") return undefined;
  try {
    const value = JSON.parse(text);
    return isMembers(value) ? value : undefined;
  } catch {
    return undefined;
  }
}
