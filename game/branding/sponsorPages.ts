import { type SponsorBranding, settings } from "../settings";
import { DraloGamesServices } from "./DraloGamesServices";

const WALKTHROUGH = {
  1: "/walkthrough/859/3-Wumbas.html",
  2: "/walkthrough/930/3-Wumbas-2-Walkthrough.html",
} as const;
const BEST_PUZZLES = "/category/puzzle-games/1/top-rated.html";

/** The publisher's page. */
export function sponsorPage(): string {
  const { sponsorBranding: brand } = settings;
  return brand ? linkOf(brand) : portalPage(BEST_PUZZLES);
}

/** Where the publisher's button for more games leads, or for one of the two parts of this one. */
export function gamesPage(brand: SponsorBranding, kind: string | null): string {
  const { moregamesLink, moregamesLink2, link3wumbas1, link3wumbas2 } = brand;
  // This one has all its games on one page.
  if (brand.sponsor === "plinkar") return moregamesLink || linkOf(brand);
  const games = (settings.partNo === 2 && moregamesLink2) || moregamesLink;
  const links = new Map([
    ["moregames", games],
    ["3wumbas1", link3wumbas1],
    ["3wumbas2", link3wumbas2],
  ]);
  return links.get(kind ?? "") || linkOf(brand);
}

/** How each level is won. Only editions for publishers have such a page. */
export function walkthroughPage(): string {
  const { isSponsor, sponsorBranding: brand, partNo } = settings;
  if (brand) return brand.walkthroughLink ?? "";
  return isSponsor ? portalPage(WALKTHROUGH[partNo]) : "";
}

function linkOf({ sponsor, link = "" }: SponsorBranding): string {
  return (
    (sponsor === "dralogames" && DraloGamesServices.iAm.brandingManager.getMoreGamesLink()) || link
  );
}

/** The portal counts the visitors that the game brings. */
function portalPage(path: string): string {
  const { portal } = settings.addresses;
  if (!portal) return "";
  const query = new URLSearchParams({
    utm_medium: "brandedgames_external",
    utm_campaign: settings.partNo === 1 ? "3-wumbas" : "3-wumbas-2",
    utm_source: "ingame",
    utm_content: "ingame",
  });
  return new URL(`${path}?${query}`, portal).href;
}
