/*
 * Tries the live pages with a real server and browser, and the watcher with real files, all in one
 * temporary folder. Neither answers at once, so the tests wait or poll for what should come.
 */
import { mkdirSync, mkdtempSync, renameSync, rmSync, writeFileSync } from "node:fs";
import { tmpdir } from "node:os";
import { join } from "node:path";
import { afterAll, expect, test } from "vitest";
import { LivePages } from "./live";
import { addressOf, serveSite } from "./serve";
import { closePages, testBrowser } from "./testBrowser";
import { watchFolders } from "./watch";

const folder = mkdtempSync(join(tmpdir(), "live-"));

afterAll(async () => {
  await closePages();
  rmSync(folder, { recursive: true });
});

test("a page comes anew with a new site alone, and says what is wrong until it is mended", async () => {
  // LivePages holds this very object, so a change to it reaches the page with the next tell().
  const site = { folder, version: 1, fault: "" };
  const live = new LivePages(site);
  const server = await serveSite("localhost", 0, {}, folder, [live.plugin]);
  const page = await (await testBrowser()).newPage();
  // As in a browser that people use.
  await page.addInitScript("Object.defineProperty(navigator, 'webdriver', { value: false })");
  let loads = 0;
  page.on("domcontentloaded", () => loads++);
  // Waits for the page's connection too: a tell() before that would find no page to write to. The
  // wait starts along with goto(), so a quick answer is not missed.
  await Promise.all([page.waitForResponse(/\/live$/), page.goto(addressOf(server))]);

  site.fault = "a drawing is damaged";
  live.tell();
  const note = page.getByText("a drawing is damaged");
  await note.waitFor();
  site.fault = "";
  live.tell();
  await note.waitFor({ state: "detached" });
  // A fault came and went within the same page, without a reload.
  expect(loads).toBe(1);

  site.version = 2;
  live.tell();
  await expect.poll(() => loads).toBe(2);
  await server.close();
});

test("files are told of wherever they are saved, in new folders and in place of others too", async () => {
  const root = join(folder, "sources");
  mkdirSync(root);
  const told: string[] = [];
  watchFolders([root], (files) => {
    told.push(...[...files].map((file) => file.slice(root.length + 1)));
  });
  // The file gets its name by renaming, so it appears complete and may take the place of another.
  const save = (name: string): void => {
    writeFileSync(join(root, `${name}~`), "");
    renameSync(join(root, `${name}~`), join(root, name));
  };
  // The second round makes the same folders again after their removal, and they have to be watched
  // anew.
  for (const round of [1, 2]) {
    mkdirSync(join(root, "part/inner"), { recursive: true });
    save(`part/inner/level${round}.xml`);
    await expect.poll(() => told).toContain(`part/inner/level${round}.xml`);
    save(`part/later${round}.xml`);
    await expect.poll(() => told).toContain(`part/later${round}.xml`);
    rmSync(join(root, "part"), { recursive: true });
  }
  expect(told.join()).not.toContain("~");
});
