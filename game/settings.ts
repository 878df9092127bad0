import type { DisplayObject } from "zovir/display";
import { register } from "zovir/model";
import { Capabilities } from "zovir/system";

/** What an edition for a publisher changes. All fields may be left out. */
export interface SponsorBranding {
  /** The publisher's code. */
  sponsor?: string;
  link?: string;
  /** What the menu offers; without it the game is in English. */
  lang?: readonly ("en" | "fr")[];
  logo?: new () => DisplayObject;
  logoSmall?: new () => DisplayObject;
  logoBigS?: number;
  logoBigDX?: number;
  logoBigDY?: number;
  logoSmallS?: number;
  logoSmallDX?: number;
  logoSmallDY?: number;
  /** Of the logo in the credits. */
  logoDownDx?: number;
  logoDownDy?: number;
  moregamesLink?: string;
  moregamesLink2?: string;
  link3wumbas1?: string;
  link3wumbas2?: string;
  skipMoreGames?: boolean;
  walkthroughLink?: string;
}

/** How this build of the game was set up. Tests change it, the game only reads it. */
export const settings = {
  /** The part of the game that this page plays: "?part=2" in its address opens the second. */
  partNo: partOf(globalThis.location?.search ?? ""),
  isSponsor: false,
  /** Opens the levels at once, each with its editor: see `develop.ts`. */
  isDevelop: false,
  /** Level buttons on a page of the map: three rows of three. */
  K_LEVEL_BTNS: 9,
  /** Levels that are passed over at the start. */
  startLevel: 0,
  /** Levels before the map's first. */
  prevLevels: 0,
  skipTracking: true,
  sponsorBranding: null as SponsorBranding | null,
  /** Symbol of the loading screen; without one the game starts at once. */
  loadingClass: null as string | null,
};

function partOf(search: string): 1 | 2 {
  return new URLSearchParams(search).get("part") === "2" ? 2 : 1;
}

/** The application and the device that it runs on. */
export class Partner {
  /** Saved games are stored under it: another one loses them. */
  static readonly bundleID = "studio.wumbas.game";

  static {
    register(Partner, "Partner");
  }

  static get isMobile(): boolean {
    return Capabilities.isMobile;
  }
}
