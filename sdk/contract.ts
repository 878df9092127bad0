/**
 * What games and the publishing SDK know of each other. Types only: neither side loads code of the
 * other. The SDK's object stands on the page as `Varnok` before the game starts.
 */
export interface PublishingSDK {
  readonly user: SDKUser;
  readonly ui: SDKInterface;
  readonly game: SDKGame;
  /**
   * An advertisement covers the game. Games give up on an answer that takes too long; the time while
   * this is true does not count.
   */
  isPrerollShowed?: boolean;
  /** An ad has silenced the game: coming back to the app meanwhile does not bring the sound back. */
  isMuted?: boolean;
  /** Scripts that came while an advertisement was on screen, and run after it. */
  evalArray?: string[];

  /** Each switch is on only when it is exactly true. */
  setDevelop(log: unknown, verbose: unknown, noRemote?: unknown): PublishingSDK;
  /** The element that the SDK shows its own things in. */
  setRoot(element: HTMLElement): PublishingSDK | undefined;
  initializeAsync(bundleId: string): Promise<void>;
  startGameAsync(): Promise<void>;
  downloadAsync(addresses: unknown, sizes?: unknown, bundleId?: string): Promise<void>;
  setLoadingProgress(percent: number): void;
  getLocale(): string;
  /** The name of the portal that the page stands on; null before it is known. */
  getServiceProvider(): string | null;
  getDevicePlatform(): string;
  getSDKVersion(): string;
  /** Handlers get one argument: the list of the event's values. */
  on(event: string, handler: EventHandler): void;
  getLeaderboard(count: number): readonly LeaderboardEntry[];
  disableLeaderboard(): boolean;
  moreGames(): void;
}

export type EventHandler = (values: readonly unknown[]) => void;

export interface SDKUser {
  getID(): string;
  getName(): string;
  getPhoto(): string;
  /** What the game stored last; empty when there is nothing. */
  getData(): string;
  /**
   * What is set before `initializeAsync` has resolved counts only where neither the device nor the
   * player's account has a copy. So read again then, and keep the further progress of the two.
   */
  setData(data: string): void;
  /**
   * Set by the game before `initializeAsync`: makes one text of two that were stored on different
   * devices. Without it one of them is lost.
   */
  joinData?: DataJoiner;
}

export type DataJoiner = (data: string, other: string) => string;

/** Elements are "moregames", "logo" and "leaderboards". */
export interface SDKInterface {
  openElement(name?: string): void;
  isElementAvailable(name?: string): boolean;
  isElementInteractive(name?: string): boolean;
  setTheme(theme?: string, alpha?: number, color?: string): void;
  getStyle(): SDKStyle;
  /**
   * Asks for the loader to shrink into the rectangle when the game starts. `step` hears the progress
   * from 0 to 1, and at the end true as its second argument.
   */
  animateTo(target: SDKRectangle, step: AnimationStep): void;
  updateAnimationRect(target: SDKRectangle): void;
}

export interface SDKGame {
  /** The portal or an advertisement may pause the game on its own. */
  readonly pauseIsExpected: boolean;
  start(): void;
  startAsync(): Promise<void>;
  /** Always settles: the next level waits for it. */
  endAsync(result: string, score?: number, level?: number): Promise<void>;
  abandon(score?: number, level?: number): void;
  pause(): void;
  resume(): void;
  getState(): string;
}

export interface LeaderboardEntry {
  readonly rank: number;
  readonly score: number;
  readonly player: { readonly id: string; readonly name: string; readonly photo: string };
}

export interface SDKStyle {
  readonly theme: string;
  readonly alpha: number;
  readonly color: string;
  /** The colour behind the loader, if it has one of its own. */
  readonly preloaderBgColor?: number;
}

/** In pixels of the stage, which are those of the device. */
export interface SDKRectangle {
  readonly x: number;
  readonly y: number;
  readonly width: number;
  readonly height: number;
}

export type AnimationStep = (progress: number, isDone?: boolean) => void;

declare global {
  interface Window {
    Varnok?: PublishingSDK;
  }
}
