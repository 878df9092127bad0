import type { AdManager } from "../core/ads";

/** Shows nothing, and answers at once. */
export class NoAds implements AdManager {
  async initializeAsync(): Promise<void> {}

  showPreroll(done: () => void): void {
    done();
  }

  afterStartStep(done: () => void): void {
    done();
  }

  afterRoundStep(done: () => void): void {
    done();
  }

  afterRoundDone(): void {}

  isAdPending(): boolean {
    return false;
  }

  showMoreGames(): void {}

  openLogoLink(): void {}

  hasPlacement(): boolean {
    return false;
  }

  queryConsent(_answer: (consent: string) => void, failed: () => void): void {
    failed();
  }

  setPersonalizedAds(): void {}

  getCurrentProviderName(): string {
    return "";
  }

  getProviderShowTime(): number {
    return 0;
  }

  getWaterfallTime(): number {
    return 0;
  }
}
