import "../start";
import { settings } from "../settings";
import { symbolClass } from "../symbols/create";

/* The game as an edition for a publisher, for tests. */

settings.isSponsor = true;
settings.loadingClass = "screen1Loading1";
settings.hosts.scores.push("scores.test");
settings.sponsorBranding = {
  sponsor: "jubo",
  loadingLogoFrom: "logo.png",
  lang: ["en", "fr"],
  /** Its library comes later than this script. */
  get logo() {
    return symbolClass("logoFostik");
  },
  logoPreX: 325,
  logoPreY: 200,
};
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
