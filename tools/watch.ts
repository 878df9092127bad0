import { type FSWatcher, readdirSync, statSync, watch } from "node:fs";

/** What is in no page, and what editors keep for themselves. */
const OTHERS = /(^|\/)\.|[~#]$|\.(md|sw\w|tmp)$|\.test\.ts$|\/testing\//;
/** Editors and version control write many files one after the other. */
const QUIET = 50;

/**
 * Tells once of nothing, then which files have changed, by their paths. What changes meanwhile is told when
 * that has been dealt with.
 */
export async function watchFolders(
  folders: readonly string[],
  tell: (files: ReadonlySet<string>) => Promise<void>,
): Promise<void> {
  const watchers = new Map<string, FSWatcher>();
  let changed = new Set<string>();
  let timer: NodeJS.Timeout | undefined;
  let isBusy = false;

  const deliver = async (): Promise<void> => {
    if (isBusy) return;
    isBusy = true;
    do {
      const files = changed;
      changed = new Set();
      await tell(files);
    } while (changed.size > 0);
    isBusy = false;
  };
  const note = (path: string): void => {
    if (OTHERS.test(path)) return;
    changed.add(path);
    clearTimeout(timer);
    timer = setTimeout(deliver, QUIET);
  };
  const enter = (folder: string, isNew: boolean): void => {
    watchers.get(folder)?.close();
    const watcher = watch(folder, (event, name) => {
      const path = `${folder}/${name}`;
      if (!statSync(path, { throwIfNoEntry: false })?.isDirectory()) note(path);
      // It has come, maybe in place of another one.
      else if (event === "rename") enter(path, true);
    });
    watchers.set(folder, watcher);
    for (const entry of readdirSync(folder, { withFileTypes: true })) {
      const path = `${folder}/${entry.name}`;
      if (entry.isDirectory()) enter(path, isNew);
      else if (isNew) note(path);
    }
  };
  for (const folder of folders) enter(folder, false);
  await deliver();
}
