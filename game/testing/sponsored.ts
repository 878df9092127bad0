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
// Tests make it the edition of another publisher.
Object.assign(globalThis, { settings });
