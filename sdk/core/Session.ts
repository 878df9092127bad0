import type { SDKGame } from "../contract";
import type { AdManager } from "./ads";
import { bus } from "./emitter";
import { PublicEvent, SdkEvent } from "./events";
import { inPhoneShell } from "./phoneShell";
import { ServiceProvider } from "./portal";
import { giveConsent } from "./requests/consent";
import { runScript } from "./requests/download";
import type { Services } from "./Services";
import { limits } from "./settings";
import { settled } from "./trouble";

export const GameState = { LOAD: "load", IDLE: "idle", PLAY: "play", PAUSE: "pause" } as const;

/** How play goes. Neither a portal nor an ad keeps the game from going on. */
export class Session implements SDKGame {
  private state = "not_initialized";
  private stateBefore: string = GameState.PLAY;

  constructor(private readonly services: Services) {
    const follow = (event: string, state: string) => bus.on(event, () => this.setState(state));
    follow(SdkEvent.SDK_INITED, GameState.LOAD);
    follow(SdkEvent.SDK_GAME_STARTED, GameState.IDLE);
    bus.on(PublicEvent.PAUSE, () => {
      this.stateBefore = this.state;
      this.setState(GameState.PAUSE);
    });
    bus.on(PublicEvent.RESUME, () => {
      if (this.state === GameState.PAUSE) this.setState(this.stateBefore);
    });
  }

  start(): void {
    this.services.portal.start();
    this.setState(GameState.PLAY);
  }

  async startAsync(): Promise<void> {
    await settled(limits.roundStep, () => this.services.portal.startRoundAsync());
    this.setState(GameState.PLAY);
  }

  async endAsync(reason: string, score = 0, level = -1): Promise<void> {
    const { portal, ads } = this.services;
    this.keep(score, level);
    await whileCovered(async () => {
      await settled(
        limits.roundStep,
        () => portal.endRoundAsync(reason),
        () => portal.isBusy,
      );
      this.setState(GameState.IDLE);
      if (ads) await this.showAd(ads, (done) => ads.afterRoundStep(done));
    });
    ads?.afterRoundDone();
  }

  abandon(score = 0, level = -1): void {
    this.keep(score, level);
    settled(limits.roundStep, () => this.services.portal.endRoundAsync("abandon"));
    this.setState(GameState.IDLE);
  }

  pause(): void {
    this.setState(GameState.PAUSE);
  }

  resume(): void {
    this.setState(GameState.PLAY);
  }

  getState(): string {
    return this.state;
  }

  get pauseIsExpected(): boolean {
    const { portal, ads } = this.services;
    if (portal.name === ServiceProvider.MSN || portal.isLeaderboardEnabled()) return true;
    return ads?.isAdPending() ?? false;
  }

  async runPreroll(): Promise<void> {
    const { ads } = this.services;
    if (!ads) return;
    await whileCovered(() => this.showAd(ads, (done) => ads.showPreroll(done)));
  }

  runAfterStart(): void {
    const { ads } = this.services;
    if (!ads) return;
    ads.afterStartStep(() => {});
    if (!inPhoneShell()) return;
    ads.queryConsent(
      (answer) => {
        ads.setPersonalizedAds(answer === "PERSONALIZED");
        if (answer === "PERSONALIZED") giveConsent();
      },
      () => {},
    );
  }

  private showAd(ads: AdManager, show: (done: () => void) => void): Promise<void> {
    const isBusy = () => ads.isAdPending() || ads.getCurrentProviderName() !== "";
    return settled(limits.roundStep, () => new Promise<void>(show), isBusy);
  }

  /** A game that once ends a round without a level leaves the counting to the SDK, for good. */
  private keep(score: number, level: number): void {
    const { storage } = this.services;
    if (score >= 0) storage.setValue("stats.install.score", score);
    if (level < 0) storage.setValue("stats.install.level_auto_increment", true);
    const counts = storage.getValue("stats.install.level_auto_increment", false);
    if (counts) storage.setValue("stats.install.level", storage.getLevel() + 1);
    else storage.setValue("stats.install.level", level);
  }

  private setState(state: string): void {
    this.state = state;
    bus.emit(SdkEvent.GAME_STATE_CHANGED);
  }
}

/** The game waits for as long as a portal or an ad has the player's attention. */
async function whileCovered(step: () => Promise<void>): Promise<void> {
  if (window.Varnok) window.Varnok.isPrerollShowed = true;
  await step();
  runHeldScripts();
}

/** Scripts that come while an ad covers the game run after it. */
export function runHeldScripts(): void {
  const page = window.Varnok;
  if (page) page.isPrerollShowed = false;
  for (const script of page?.evalArray?.splice(0) ?? []) runScript(script);
}
