import "../start";
import { settings } from "../settings";
import { editions } from "./editions";

/* The game as an edition for a publisher, for tests: "?edition=trusk" names one of them. */

const name = new URLSearchParams(location.search).get("edition") ?? "jubo";
const link = "https://publisher.test/";
const record = editions[name];

settings.isSponsor = true;
settings.loadingClass = settings.partNo === 1 ? "screen1Loading1" : "screen1Loading2";
settings.hosts.scores.push("scores.test");
settings.sponsorBranding = record && { link, ...record };
for (const publisher of Object.values(settings.publishers)) publisher.address = link;

/** What the publisher's client has counted, one call each. */
const counted: string[] = [];
settings.skipTracking = false;
settings.counting = new Proxy(
  {},
  {
    get:
      (_, name) =>
      (...details: unknown[]) =>
        counted.push([name, ...details].join(" ")),
  },
);
// Tests make it the edition of another publisher.
Object.assign(globalThis, { settings, counted });
