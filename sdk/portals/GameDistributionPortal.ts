/*
 * Ties the start of the game and the end of each round to the ads of the gdsdk script. Both make a
 * promise through nextStart() and wait for it, and the script's events settle it: SDK_GAME_START
 * calls goOn, as does a failed attempt to show an ad. In between, SDK_GAME_PAUSE puts the game to
 * rest under a timer, whose id also tells isBusy that an ad is running.
 */
import { ServiceProvider } from "../core/portal";
import { setRest } from "../core/rest";
import type { Services } from "../core/Services";
import { limits, settings } from "../core/settings";
import { BasicPortal } from "./BasicPortal";
import { pageConfig } from "./pageConfig";

interface GameDistributionPage {
  GD_OPTIONS?: { gameId: string; onEvent(event: { name: string }): void };
  gdsdk?: { AdType: { Interstitial: string }; showAd(type: string): unknown };
}

const SCRIPT_ID = "gamedistribution-jssdk";
const page = window as GameDistributionPage;

/** Shows ads of its own at the start and after each round, and says when the game goes on. */
export class GameDistributionPortal extends BasicPortal {
  private started = false;
  private adTimer = 0;
  private goOn = () => {};

  constructor(services: Services) {
    super(ServiceProvider.GAMEDISTRIBUTION, services);
  }

  override get isBusy(): boolean {
    return this.adTimer !== 0;
  }

  override async initializeAsync(): Promise<void> {
    await super.initializeAsync();
    const { gameDistributionScript: address } = settings.portals;
    if (!address || page.gdsdk) throw new Error("The script of GameDistribution cannot be loaded");
    const { api_key: gameId } = await pageConfig("GDConfig.json");
    page.GD_OPTIONS = { gameId, onEvent: ({ name }) => this.onEvent(name) };
    // The promise must exist before the script is added, because its events call goOn, which does
    // nothing until nextStart() has replaced it.
    const ready = this.nextStart();
    if (!document.getElementById(SCRIPT_ID)) {
      const script = document.createElement("script");
      script.id = SCRIPT_ID;
      script.src = address;
      document.head.append(script);
    }
    await ready;
    this.started = true;
  }

  override async endRoundAsync(): Promise<void> {
    if (!this.started) return;
    // Made before showAd(), which may fail and call goOn itself.
    const next = this.nextStart();
    this.showAd();
    await next;
  }

  private nextStart(): Promise<void> {
    return new Promise((resolve) => {
      // One waiting promise at a time: a second call replaces the resolver of the first.
      this.goOn = resolve;
    });
  }

  private onEvent(name: string): void {
    // Too late, the game has begun without the portal, and nobody expects an ad within a level.
    if (name === "SDK_READY" && this.services.portal === this) this.showAd();
    if (name === "SDK_GAME_PAUSE") {
      // A repeated pause replaces the timer instead of leaving two, and the rest ends after
      // limits.ad even if no start event comes.
      clearTimeout(this.adTimer);
      this.adTimer = window.setTimeout(() => this.endAd(), limits.ad);
      setRest("portal", true);
    }
    if (name === "SDK_GAME_START") {
      this.endAd();
      this.goOn();
    }
  }

  private endAd(): void {
    clearTimeout(this.adTimer);
    this.adTimer = 0;
    setRest("portal", false);
  }

  /** Without an ad to show the game goes on at once. */
  private async showAd(): Promise<void> {
    try {
      await page.gdsdk?.showAd(page.gdsdk.AdType.Interstitial);
    } catch {
      this.goOn();
    }
  }
}
