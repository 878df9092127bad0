export const ServiceProvider = {
  VARNOK: "varnok",
  QUENMAR: "quenmar",
  DORVALE: "dorvale",
  FACEBOOK_INSTANT: "fbinstant",
  MSN: "msn",
  AOL: "aol",
  GAME_HOUSE: "gamehouse",
  ZYLOM: "zylom",
  IWIN: "iwin",
  IPLAY: "iplay",
  WILD_TANGENT: "wildtangent",
  HYVES_GAMES: "hyvesgames",
  YANDEX: "yandex",
  SHOCKWAVE: "shockwave",
  GAMEDISTRIBUTION: "gamedistribution",
  OTHER: "other",
} as const;

export type PortalName = (typeof ServiceProvider)[keyof typeof ServiceProvider];

/** What the SDK asks of the portal that a page stands on, in the order of a session. */
export interface PortalAdapter {
  readonly name: PortalName;
  /**
   * The player looks at an ad or a leaderboard of the portal. The game waits for as long as this is
   * true, so an ad that never ends must not hold it: `limits.ad`.
   */
  readonly isBusy: boolean;
  /** None when the portal does not know the player's language. */
  getLocale(): string | undefined;
  /** Gives the storage the id under which the player's document is kept. */
  initializeAsync(): Promise<void>;
  /** The document that `saveCloudData` was given last, on whatever device. */
  loadCloudDataAsync(): Promise<string | undefined>;
  saveCloudData(text: string): void;
  setLoadingProgress(percent: number): void;
  startGameAsync(): Promise<void>;
  start(): void;
  startRoundAsync(): Promise<void>;
  /** Score and level are in the storage by then. */
  endRoundAsync(reason: string): Promise<void>;
  showLeaderboard(): void;
  /** 0 offers the leaderboard, 1 does not. Answers whether the portal lets the game choose. */
  setLeaderboardMode(mode: number): boolean;
  /** Whether the end of a round may wait until the player has seen the leaderboard. */
  isLeaderboardEnabled(): boolean;
}
