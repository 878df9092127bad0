import { type FSWatcher, readdirSync, statSync, watch } from "node:fs";

/** What is in no page, and what editors keep for themselves. */
const OTHERS = /(^|\/)\.|[~#]$|\.(md|sw\w|tmp)$|\.test\.ts$|\/testing\//;
/** Editors and version control write many files one after the other. */
const QUIET = 50;

/** Tells which files have changed, by their paths. */
export function watchFolders(
  folders: readonly string[],
  tell: (files: ReadonlySet<string>) => void,
): void {
  const watchers = new Map<string, FSWatcher>();
  let changed = new Set<string>();
  let timer: NodeJS.Timeout | undefined;

  const deliver = (): void => {
    const files = changed;
    changed = new Set();
    tell(files);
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
      // The file has come, maybe in place of another one.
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
}
