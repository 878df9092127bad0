/*
 * Compares the table of accounts in the read-me with the settings, network by network.
 */
import { readFileSync } from "node:fs";
import { expect, test } from "vitest";
import { settings } from "./settings";

test("the accounts that the read-me tells owners to replace are there to be replaced", () => {
  const rows = readFileSync("sdk/README.md", "utf8").match(/(?<=^\| `)\w+` +\| `.*(?=` +\|$)/gm)!;
  expect(rows.length).toBeGreaterThan(0);
  // A row arrives without its outer marks, so "aol` | `key`, `testKey" splits into the network aol
  // and the names key and testKey.
  for (const row of rows) {
    const [network, ...names] = row.split(/` +\| `|`, `/);
    expect(Object.keys(settings.ads.accounts[network] ?? {}), network).toEqual(
      expect.arrayContaining(names),
    );
  }
});
