import type { LeaderboardEntry } from "../contract";
import type { AdManager } from "./ads";
import type { PortalAdapter } from "./portal";
import { Storage } from "./saves/Storage";

/** What the SDK's parts share. */
export class Services {
  /** When the SDK came to the page. */
  readonly openedAt = Date.now();
  readonly storage = new Storage(this);
  leaderboard: readonly LeaderboardEntry[] = [];
  /** A portal that fails at the start gives way to a plain one of the same name. */
  portal: PortalAdapter;
  /** None until the start of the SDK has begun. */
  ads: AdManager | undefined;

  constructor(choosePortal: (services: Services) => PortalAdapter) {
    this.portal = choosePortal(this);
  }
}
