import { existsSync, statSync } from "node:fs";
import { join } from "node:path";
import { groups, type Part } from "./parts";
import { filesIn, makeParts } from "./site";

/** Maps are for debuggers. */
const isSeen = (file: string): boolean => !file.endsWith(".map");

/** A site for those who work on it: only what a change may have changed is made anew. */
export class DraftSite {
  private readonly _groups = groups.map((parts) => new Group(parts, this.folder));

  constructor(readonly folder: string) {}

  /** Stays the same as long as pages are. */
  get version(): number {
    const files = existsSync(this.folder) ? filesIn(this.folder) : [];
    const times = files.filter(isSeen).map((file) => statSync(join(this.folder, file)).mtimeMs);
    return Math.max(0, ...times);
  }

  /** What is wrong with the sources of files that are not made anew. */
  get fault(): string {
    const faults = this._groups.map(({ fault }) => fault);
    return faults.filter(Boolean).join("\n\n");
  }

  /** Without sources, of everything. Tells of each group of files when it is made: some take longer. */
  async update(
    sources: ReadonlySet<string> | null,
    tell: (changed: readonly string[], fault: string) => void,
  ): Promise<void> {
    const update = async (group: Group): Promise<void> => {
      if (group.concerns(sources)) tell(await group.make(), group.fault);
    };
    await Promise.all(this._groups.map(update));
  }
}

class Group {
  fault = "";
  private readonly _stale = new Set<Part>();
  private _work: Promise<unknown> = Promise.resolve();

  constructor(
    private readonly _parts: readonly Part[],
    private readonly _folder: string,
  ) {}

  concerns(sources: ReadonlySet<string> | null): boolean {
    const parts = this._parts.filter(
      (part) => sources === null || [...sources].some((file) => part.isMadeOf(file)),
    );
    for (const part of parts) this._stale.add(part);
    return parts.length > 0;
  }

  /** Answers the files that are other ones now. One thing is made after the other. */
  make(): Promise<readonly string[]> {
    const made = this._work.then(() => this._makeStale());
    this._work = made;
    return made;
  }

  private async _makeStale(): Promise<readonly string[]> {
    const parts = this._parts.filter((part) => this._stale.delete(part));
    if (parts.length === 0) return [];
    try {
      const changed = await makeParts(parts, this._folder, true);
      this.fault = "";
      return changed.filter(isSeen);
    } catch (error) {
      for (const part of parts) this._stale.add(part);
      // The way through the builder helps nobody.
      this.fault = (error as Error).message.replace(/\n {4}at .*/g, "");
      return [];
    }
  }
}
