import { existsSync, mkdirSync, mkdtempSync, rmSync, writeFileSync } from "node:fs";
import { tmpdir } from "node:os";
import { join } from "node:path";
import { Maker } from "../assets/compiler/Maker";

/**
 * Answers a folder with what several files of tests need. They run side by side; in a run of them all,
 * the first one makes it.
 */
export async function builtOnce(
  name: string,
  make: (folder: string) => Promise<unknown>,
): Promise<string> {
  const run = process.env.TEST_RUN;
  if (!run) {
    const folder = mkdtempSync(join(tmpdir(), "game-"));
    process.on("exit", () => rmSync(folder, { recursive: true, force: true }));
    await make(folder);
    return folder;
  }
  const folder = join(run, name);
  const isMade = `${folder}-made`;
  const isFirst = mkdirSync(folder, { recursive: true }) !== undefined;
  try {
    if (isFirst) await make(folder);
  } finally {
    if (isFirst) writeFileSync(isMade, "");
  }
  while (!existsSync(isMade)) await new Promise((resolve) => setTimeout(resolve, 100));
  return folder;
}

/** The folder with the game's libraries. */
export const builtAssets = (): Promise<string> =>
  builtOnce("assets", (folder) => new Maker().make({ folder, isDraft: false }));
