/** All that the SDK knows of advertisements. Each callback comes exactly once. */
export interface AdManager {
  initializeAsync(): Promise<void>;
  /** Players do not wait long for the game: a first ad that is late stays away. */
  showPreroll(done: () => void): void;
  afterStartStep(done: () => void): void;
  afterRoundStep(done: () => void): void;
  afterRoundDone(): void;
  /** Whether an ad is about to interrupt the game. */
  isAdPending(): boolean;
  showMoreGames(): void;
  openLogoLink(): void;
  /** "more_apps" or "logo_url" */
  hasPlacement(type: string): boolean;
  queryConsent(answer: (consent: string) => void, failed: () => void): void;
  setPersonalizedAds(on: boolean): void;
  /** Empty while no ad is on screen. */
  getCurrentProviderName(): string;
  getProviderShowTime(): number;
  getWaterfallTime(): number;
}
