import type { DisplayObject, MovieClip, SimpleButton } from "zovir/display";
import { register } from "zovir/model";
import { Capabilities } from "zovir/system";
import { version } from "../package.json";
import type { Counting } from "./branding/counting";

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
  /** Pages on which players tell others of the game. */
  twitterLink?: string;
  facebookLink?: string;
  /** The credits name the studio alone. */
  skipCredits?: boolean;
  /** Of the loading screen. What ends in 2 goes before what does not. */
  loadingUrl?: string;
  loadingLogoFrom?: string;
  logoPreMc?: new () => DisplayObject;
  logoPreX?: number;
  logoPreX2?: number;
  logoPreY?: number;
  logoPreY2?: number;
  percColor?: number;
  playBtnClass?: new () => SimpleButton;
  playBtnDY?: number;
  playBtnDY2?: number;
  skipCopyright?: boolean;
  /** A film before the game, played instead of showing the play button. */
  autoPlayIntro?: boolean;
  intro?: new () => MovieClip;
  introX?: number;
  introY?: number;
  introS?: number;
  introFPS?: number;
  skipIntroClicks?: number;
}

/** As players see it in the menu, and hosts in the list of changes. */
export const VERSION = version;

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
  /** A publisher's client that counts plays. */
  counting: {} as Partial<Counting>,
  sponsorBranding: null as SponsorBranding | null,
  /** Symbol of the loading screen; without one the game starts at once. */
  loadingClass: null as "screen1Loading1" | "screen1Loading2" | null,
  /** Pages that buttons lead to, and where scores go. Empty ones do nothing. */
  addresses: {
    studio: "",
    socialPage: "",
    portal: "",
    sponsorLogo: "",
    draloGames: "",
    scores: "",
  },
  /** Where the clips of publishers lead to, and the domains of their own pages, which need no link. */
  publishers: {
    pelbo: { address: "", domain: "" },
    kelvane: { address: "", domain: "" },
    dranek: { address: "", domain: "" },
  },
  /** Tells a publisher's services which edition this is. */
  draloGamesKey: "",
  hosts: {
    /** May be told who plays, and how well. */
    scores: [] as string[],
    /** Pages with a like button in the loading screen. */
    like: [] as string[],
    /** The publisher's own pages, which have a list of games beside the game. */
    pelbo: [] as string[],
    /** Portals on which the credits name the studio alone. */
    shortCredits: [] as string[],
  },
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
