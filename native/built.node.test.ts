/*
 * Compares the stored hash of the sources with a fresh one, ignoring white space around the stored
 * text.
 */
import { readFileSync } from "node:fs";
import { expect, test } from "vitest";
import { sourceHash } from "./sourceHash";

test("the built files belong to the sources; `npm run native` renews them", () => {
  const stored = readFileSync(new URL("built/sources.sha256", import.meta.url), "utf8");
  expect(stored.trim()).toBe(sourceHash());
});
