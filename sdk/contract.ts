/** What a page finds as `window.Varnok`. Types only: the game and the SDK share no module. */

/** Names that `on` takes. A handler gets one argument, the list of the event's values. */
export interface PublicEvents {
  readonly PAUSE: "pause";
  readonly RESUME: "resume";
  readonly MUTE: "mute";
  readonly UNMUTE: "unmute";
  readonly QUIT: "quit";
  readonly SIGNED_IN: "signed.in";
  readonly SIGNED_OUT: "signed.out";
  readonly STORE_READY: "store.ready";
}

export type EventHandler = (values: readonly unknown[]) => void;

export interface Rect {
  readonly x: number;
  readonly y: number;
  readonly width: number;
  readonly height: number;
}

export interface LeaderboardPlayer {
  readonly id: string;
  readonly name: string;
  readonly photo: string;
}

export interface LeaderboardEntry {
  /** From 1. */
  readonly rank: number;
  readonly score: number;
  readonly player: LeaderboardPlayer;
}

/**
 * The player and the game's own data. `getData` answers "" until `initializeAsync` has resolved;
 * then it answers the newest copy that this device or the player's account holds. What `setData`
 * was given before that moment counts only where neither has a copy: a game reads once more when
 * `initializeAsync` resolves, and keeps the further progress of the two.
 */
export interface UserApi {
  getID(): string;
  getName(): string;
  getPhoto(): string;
  getData(): string;
  setData(data: string): void;
}

export interface GameApi {
  start(): void;
  startAsync(): Promise<void>;
  /** Resolves when the game may go on, whatever portals and ads do. */
  endAsync(reason: string, score?: number, level?: number): Promise<void>;
  abandon(score?: number, level?: number): void;
  pause(): void;
  resume(): void;
  getState(): string;
  readonly pauseIsExpected: boolean;
}

export interface UiStyle {
  theme: string;
  alpha: number;
  color: string;
}

/** Gets the progress from 0 to 1, and `true` with the last call. */
export type AnimationCallback = (progress: number, ended?: true) => void;

export interface UiApi {
  openElement(name?: string): void;
  isElementAvailable(name?: string): boolean;
  isElementInteractive(name?: string): boolean;
  setTheme(theme?: string, alpha?: number, color?: string): void;
  getStyle(): UiStyle;
  /** The rectangle is in device pixels. */
  animateTo(rect: Rect, callback?: AnimationCallback): void;
  updateAnimationRect(rect: Rect): void;
}

export interface VarnokSdk {
  readonly Event: PublicEvents;
  readonly GameState: Readonly<Record<"LOAD" | "IDLE" | "PLAY" | "PAUSE", string>>;
  readonly ServiceProvider: Readonly<Record<string, string>>;
  readonly DevicePlatform: Readonly<Record<string, string>>;
  readonly Theme: Readonly<Record<"DARK" | "LIGHT", string>>;
  readonly UIElements: Readonly<Record<"MORE_GAMES" | "LOGO" | "LEADERBOARDS", string>>;
  setDevelop(log?: boolean, verbose?: boolean, noRemote?: boolean): VarnokSdk;
  setRoot(host: HTMLElement): VarnokSdk | undefined;
  isStandalone(): boolean;
  downloadAsync(
    addresses: string | readonly string[],
    sizes?: number | readonly number[],
    appId?: string,
  ): Promise<void>;
  /** Resolves also when a portal or a service fails: the game then runs without it. */
  initializeAsync(appId: string): Promise<void>;
  setLoadingProgress(percent: number): void;
  startGameAsync(): Promise<void>;
  getLocale(): string;
  getServiceProvider(): string | null;
  getDevicePlatform(): string;
  getSDKVersion(): string;
  logEvent(...values: unknown[]): void;
  on(name: string, handler: EventHandler): void;
  getLeaderboard(count: number): LeaderboardEntry[];
  disableLeaderboard(): boolean;
  moreGames(): void;
  readonly user: UserApi;
  readonly game: GameApi;
  readonly ui: UiApi;
  /** While a preroll is on screen, downloaded scripts wait in `evalArray`. */
  isPrerollShowed: boolean;
  evalArray: string[];
  newRoot: HTMLElement | null;
  isMuted?: boolean;
}

declare global {
  interface Window {
    Varnok?: VarnokSdk;
  }
}
