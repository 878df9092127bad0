import { register, trace } from "zovir/model";
import { SharedObjectProxy } from "./SharedObjectProxy";

/** Reads and writes what a slot holds; every write is stored at once. */
export class Saver {
  readonly so: SharedObjectProxy;
  /** Writes go into the slot. */
  onSaving = true;

  static {
    register(Saver, "VurArev.GameTemplate::Saver");
  }

  constructor(
    readonly projectName: string,
    readonly myName: string,
  ) {
    this.so = SharedObjectProxy.getLocal(`${projectName}_${myName}`);
  }

  /** A missing value is stored with its default, which gives way to any that the player has set. */
  getData<T>(key: string, defaultValue: T): T {
    const value = this.so.data[key] ?? null;
    if (value !== null || defaultValue === null) return value as T;
    trace(`${key} is null`);
    if (this.onSaving) this.so.data[key] = defaultValue;
    this.so.flush();
    return defaultValue;
  }

  setData(key: string, value: unknown): void {
    if (this.onSaving) this.so.set(key, value);
    else this.so.flush();
  }

  removeMe(): void {
    this.so.clear();
  }
}
