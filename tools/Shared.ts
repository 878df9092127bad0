import { onTestFailed } from "vitest";

/** What several tests of a file use. Each leaves it as it was, or fails: then the next one gets it new. */
export class Shared<T> {
  private readonly _made = new Map<string, Promise<T>>();

  get(kind: string, make: () => Promise<T>): Promise<T> {
    const made = this._made.get(kind) ?? make();
    this._made.set(kind, made);
    onTestFailed(() => void this._made.delete(kind));
    return made;
  }
}
