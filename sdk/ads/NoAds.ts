/*
 * Fulfils the AdManager contract for a game without ads. Each step calls `done` before it returns,
 * so the game never waits, and the questions get the answers of an idle manager. Only
 * initializeAsync does any work: it tells the statistics which game runs where.
 */
import type { AdManager } from "../core/ads";
import { topHost } from "../core/page";
import { ServiceProvider } from "../core/portal";
import type { Services } from "../core/Services";
import { statistics } from "../core/statistics";

/** These portals let nobody else count their players. */
const COUNT_THEMSELVES: readonly string[] = [ServiceProvider.MSN, ServiceProvider.SHOCKWAVE];

/** Shows nothing, and answers at once. */
export class NoAds implements AdManager {
  constructor(private readonly services: Services) {}

  async initializeAsync(): Promise<void> {
    const { storage, portal } = this.services;
    if (COUNT_THEMSELVES.includes(portal.name)) return;
    const device = /Mobile|Android|iP(ad|od|hone)/.test(navigator.appVersion)
      ? "mobile"
      : "desktop";
    // A stored project bundle wins. Otherwise the name is built: appId "demo" on an iPad gives
    // "demo.mobile.dv", on a page without a match "demo.desktop.dv".
    const bundle = storage.projectBundle || `${storage.appId}.${device}.dv`;
    statistics.init(topHost(), bundle, storage.getNumLaunches());
  }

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
    // Callers must get one of the two callbacks, and there is no consent to report.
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
