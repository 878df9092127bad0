import type { PortalName } from "./portal";

/**
 * Every address, id and key of the SDK. An empty one switches its service off: whoever needs it
 * answers at once, and no request leaves the page.
 */
export const settings = {
  /** Where a player's document is read on the publisher's own portals; "get/" is added. */
  cloudSave: "",

  /** Origins, beside the page's own, from which `downloadAsync` may run scripts. */
  scriptOrigins: [] as string[],

  portals: {
    /** Which portal a page belongs to, by host name or by registered domain. */
    hosts: {} as Record<string, PortalName>,
    /** The page that opens there in place of other games. */
    shockwaveHome: "",
  },
};

/** How long the SDK waits for others, in milliseconds. A player sees the menu after `splash`. */
export const limits = {
  splash: 10_000,
  startStep: 3_000,
  roundStep: 3_000,
  request: 10_000,
  /** Scripts of a game are large, and a phone's network is slow. */
  download: 120_000,
  /** The longest that an ad keeps a game waiting. */
  ad: 90_000,
};
