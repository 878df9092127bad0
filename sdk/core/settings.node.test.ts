import { readFileSync } from "node:fs";
import { expect, test } from "vitest";
import { settings } from "./settings";

test("the read-me names every account that is not the publisher's own", () => {
  const listed = readFileSync("sdk/README.md", "utf8").match(/(?<=^\| `)\w+` +\| `.*(?=` +\|$)/gm);
  const builtIn = Object.entries(settings.ads.accounts).map(([network, account]) => {
    const names = Object.keys(account!).filter((name) => account![name]);
    return [network, names.join("`, `")];
  });
  const rows = listed?.map((row) => row.split(/` +\| `/));
  expect(rows).toEqual(builtIn.filter(([, names]) => names));
});
