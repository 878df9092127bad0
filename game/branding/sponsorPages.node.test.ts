/*
 * Checks which address the page functions choose for a given branding record and for none. The
 * cases write to the one shared settings object, so it is put back after each of them.
 */
import { afterEach, expect, test } from "vitest";
import { type SponsorBranding, settings } from "../settings";
import { DraloGamesServices } from "./DraloGamesServices";
import { gamesPage, sponsorPage, walkthroughPage } from "./sponsorPages";

/**
 * The addresses are copied by themselves, because a spread is shallow: a test that sets one would
 * change the saved values, too.
 */
const usual = { ...settings, addresses: { ...settings.addresses } };

afterEach(() => {
  Object.assign(settings, usual, { addresses: { ...usual.addresses } });
});

const link = "https://publisher.test/";
const moregamesLink = `${link}games`;
const link3wumbas1 = `${link}first`;

// Record, kind, expected page. A kind without a link of its own falls back to the general link,
// while "plinkar" ignores the kind.
test.each<[SponsorBranding, string | null, string]>([
  [{ link, moregamesLink }, null, link],
  [{ link, moregamesLink }, "moregames", moregamesLink],
  [{ link, link3wumbas1 }, "3wumbas1", link3wumbas1],
  [{ link, link3wumbas1 }, "3wumbas2", link],
  [{ link, link3wumbas1, moregamesLink, sponsor: "plinkar" }, "3wumbas1", moregamesLink],
  [{ link, sponsor: "dralogames" }, "moregames", "https://dralo.test/?key=edition"],
])("the edition %j leads by %j to %s", (brand, kind, page) => {
  settings.addresses.draloGames = "https://dralo.test/";
  DraloGamesServices.iAm.connect("edition");
  expect(gamesPage(brand, kind)).toBe(page);
});

test("without a record the pages are those of the portal, which counts its visitors", () => {
  settings.isSponsor = true;
  expect([sponsorPage(), walkthroughPage()]).toEqual(["", ""]);
  settings.addresses.portal = "https://portal.test";
  settings.partNo = 2;
  expect(walkthroughPage()).toBe(
    "https://portal.test/walkthrough/930/3-Wumbas-2-Walkthrough.html" +
      "?utm_medium=brandedgames_external&utm_campaign=3-wumbas-2&utm_source=ingame&utm_content=ingame",
  );
});
