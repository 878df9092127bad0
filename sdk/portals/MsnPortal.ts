/*
 * Installs handlers on the page's msnAdWrapper and reports the course of the game to it. Ads and
 * pause requests both go through pause(), which keeps the paused mark, the ad timer and the game's
 * rest in step. Each round's end stores its score and tells the level, but the score itself is
 * sent from end(), when the portal quits the game.
 */
import { bus } from "../core/emitter";
import { PublicEvent } from "../core/events";
import { ServiceProvider } from "../core/portal";
import { setRest } from "../core/rest";
import type { Services } from "../core/Services";
import { limits } from "../core/settings";
import { BasicPortal } from "./BasicPortal";

/** The object that the portal's page makes on demand, with the handlers that it calls. */
interface MsnWrapper {
  onReceivingPlayAd(): void;
  onAdPlaybackCompleted(): void;
  onQuitGame(): void;
  onReceivingMuteGame(): void;
  onReceivingPauseGame(): void;
  readyForComm(): void;
  startAdPlayback(): void;
  gameStarted(): void;
  gamePaused(paused: 0 | 1): void;
  completedLevel(level: number): void;
  gameEnded(): void;
  submitScore(score: number): void;
}

interface MsnPage {
  ZoneAdWrapper?: unknown;
  InitMsnAdWrapper?(): void;
  msnAdWrapper?: MsnWrapper;
}

/** The portal pauses and quits the game; the score goes to it once, at the very end. */
export class MsnPortal extends BasicPortal {
  private wrapper: MsnWrapper | undefined;
  private started = false;
  private paused = false;
  private adTimer = 0;
  private quit = false;
  /** Of this visit: earlier ones were told at their own end. */
  private score = 0;

  constructor(services: Services) {
    super(ServiceProvider.MSN, services);
  }

  override async initializeAsync(): Promise<void> {
    await super.initializeAsync();
    const page = window as MsnPage;
    if (typeof page.ZoneAdWrapper !== "function") throw new Error("The page has no wrapper of MSN");
    page.InitMsnAdWrapper?.();
    const wrapper = page.msnAdWrapper!;
    // The handlers are set before readyForComm() tells the page that it may call them.
    Object.assign(wrapper, {
      onReceivingPlayAd: () => {
        this.pause(true);
        // Must follow pause(true), which clears adTimer and would cancel a timer set earlier. When
        // no completion comes, the game resumes after limits.ad.
        this.adTimer = window.setTimeout(() => this.pause(false), limits.ad);
        wrapper.startAdPlayback();
      },
      onAdPlaybackCompleted: () => this.pause(false),
      onReceivingMuteGame: () => {},
      onReceivingPauseGame: () => {
        // One handler serves both directions: a first call pauses and answers 1, the next resumes
        // and answers 0.
        this.pause(!this.paused);
        wrapper.gamePaused(this.paused ? 1 : 0);
      },
      onQuitGame: () => this.end(),
    });
    wrapper.readyForComm();
    this.wrapper = wrapper;
  }

  override async startGameAsync(): Promise<void> {
    this.wrapper?.gameStarted();
    this.started = true;
  }

  override async endRoundAsync(): Promise<void> {
    const { storage } = this.services;
    // A later round replaces the value, and a negative score becomes 0.
    this.score = Math.max(storage.getScore(), 0);
    const level = storage.getLevel();
    if (this.started && level >= 0) this.wrapper?.completedLevel(level);
  }

  private pause(paused: boolean): void {
    clearTimeout(this.adTimer);
    this.paused = paused;
    setRest("portal", paused);
  }

  private end(): void {
    // A second quit request must not submit the score or emit QUIT again. A game that has not
    // started emits QUIT alone.
    if (this.quit) return;
    this.quit = true;
    if (this.started) {
      this.wrapper?.gameEnded();
      this.wrapper?.submitScore(this.score);
    }
    bus.emit(PublicEvent.QUIT);
  }
}
