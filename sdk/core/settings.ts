import type { PortalName } from "./portal";

/**
 * Every address, id and key of the SDK. An empty one switches its service off: whoever needs it
 * answers at once, and no request leaves the page.
 */
export const settings = {
  /** Where a player's document is read on the publisher's own portals; "get/" is added. */
  cloudSave: "",

  /** Sessions, and what happens to ads; "get-country/" and "set/…" are added. */
  statistics: "",

  /** Errors on players' devices; "functions/…" is added. */
  crashReports: { address: "", applicationId: "", key: "" },

  /**
   * A newer SDK that takes over from this one. "[ver]" in the address stands for the version of this
   * one; without the script's hash ("sha384-…") it never runs.
   */
  update: { script: "", integrity: "" },

  /** Origins, beside the page's own, from which `downloadAsync` may run scripts. */
  scriptOrigins: [] as string[],

  /**
   * Whether players have agreed to be told apart before the page opens. Where they have not, reports
   * wait for the consent that the app asks for, and on the web they are never sent.
   */
  consentGiven: false,

  portals: {
    /** Which portal a page belongs to, by host name or by registered domain. */
    hosts: {} as Record<string, PortalName>,
    /** The page that opens there in place of other games. */
    shockwaveHome: "",
    /** The domain under which that portal's pages are known; theirs change. */
    yandexDomain: "",
    /** The portal's own script, which its pages do not bring. */
    gameDistributionScript: "",
  },

  ads: {
    /**
     * Where the networks and placements of a game are read, by portal; "other" for those without an
     * entry, "app" for apps. "[appID]" stands for the game's bundle, "[platform]" for the app's store.
     */
    configuration: {} as Partial<Record<PortalName | "app", string>>,
    /** The publisher's own offers for apps; that service listens on port 8443. */
    crossPromotion: "",
    /** The publisher's page of other games, and its list of stores. */
    moreGames: "",
    /** The page that opens when there is no such offer. */
    moreGamesPage: "",
    /** Where the logo's link is asked for, and the link for portals that are not asked. */
    logoLink: "",
    logoPage: "",
    /** Google's script that plays video ads. */
    videoPlayer: "",
    /** The server of each network, by the name that its row has under `host`. */
    networks: {} as Record<string, string>,
    /**
     * The publisher's accounts, for networks whose configuration brings none. A network is not asked
     * while it needs one that is empty.
     */
    accounts: {
      Pelvort: { publisherId: "", avChannelId: "e25b7f0a9c3d16e48b0f7a21" },
      adcolony: { appId: "app9c02d4f6b83e5a17c0d2f9" },
      adsense: { client: "jg-hdgnv-osu-9357485522020346", channel: "2830917463" },
      adsterra: { idzone: "b07e2c1f95d84a3e6f02c7b9e14d5a8c" },
      aniview: { publisherid: "", channelid: "" },
      aol: {
        key: "Qw7RtzPa3LxK9vbNc2HdYe5UgFs0Mj4Ti8oWkE1nBh6=",
        testKey: "",
        testPublisher: "",
      },
      applixir: { zoneId: "4862" },
      cpmstar: { poolid: "41326" },
      cpmstar_ima: { poolid: "41326", subpoolid: "1" },
      exoclick: { idzone: "9168432" },
      harrenmedia: { iu: "" },
      harrenmediabanner: { iu: "" },
      hyprmx: { site: "DuzarArozuDadovarAze", distributorid: "4283516" },
      lifestreet: { slot_id: "6059312", adkey: "4q8" },
      lifestreet_html5: { slot_id: "6059312", adkey: "4q8", site_id: "931587" },
      mintegral: { unitid: "570394" },
      netlink: { iu: "" },
      selectmedia: { publisherId: "", channelId: "" },
      smartadserver: { siteid: "894150", pgid: "62907358" },
      streamrail: { playerId: "a93e1b06d4c7f25e8b1d03c9", apiKey: "7e1c04f3a52b9d6e08c3f17a" },
      velismedia: { iu: "" },
    } as Record<string, Record<string, string> | undefined>,
    /** The page that test ads of that network are asked for. */
    testPage: "",
    /** What the law asks to be told of players; each "0" or "1", empty while unknown. */
    childDirected: "",
    saleRefused: "",
  },
};

/** How long the SDK waits for others, in milliseconds. A player sees the menu after `splash`. */
export const limits = {
  splash: 10_000,
  /** So long the splash may cover a game that is ready, unless a first ad is awaited. */
  readyGame: 700,
  /** A first ad that is not on screen by then stays away, whether there is a splash or not. */
  firstAd: 10_000,
  startStep: 3_000,
  portalStart: 5_000,
  roundStep: 3_000,
  request: 10_000,
  /** Scripts of a game are large, and a phone's network is slow. */
  download: 120_000,
  /** The longest that an ad keeps a game waiting. */
  ad: 90_000,
  adConfiguration: 4_000,
  /** Ads read their configuration, and are ready a moment later. */
  adStart: 5_000,
  /** A network that shows nothing gives way to the next one; all together have `adSearch`. */
  adSilence: 20_000,
  adSearch: 40_000,
  /** Whatever the network does, players can close an ad after this time. */
  adCloseButton: 60_000,
};
