/*
 * Speaks to the iConsole object of the page and turns its callback answers into promises. Signing
 * in and reading the document are tracked apart: saveCloudData writes only after the game has
 * started and loadCloudDataAsync has read the document of the current player. Signing out clears
 * both marks, so another read has to come before the next save.
 */
import { ServiceProvider } from "../core/portal";
import type { Services } from "../core/Services";
import { BasicPortal } from "./BasicPortal";

interface Answer<T> {
  result(callback: (value: T) => void): void;
}

/** What the portal's page offers. */
interface IWinConsole {
  game: {
    ready(): void;
    onEvent(name: string, handler: () => void): void;
    loadProgress(report: { progress: number }): void;
    loaded(): void;
    hideConsoleWindow(): void;
    setGameData(text: string): void;
    getGameData(): Answer<string>;
    postHighScore(report: { score: number }): void;
  };
  social: { facebook: { requestLogin(): Answer<unknown> } };
}

/** Keeps the document of players who are signed in, and their best score. */
export class IWinPortal extends BasicPortal {
  private readonly console = (window as { iConsole?: IWinConsole }).iConsole;
  private signedIn = false;
  private started = false;
  /** A player who signs in during the game may have a document there that nobody has read yet. */
  private knowsDocument = false;

  constructor(services: Services) {
    super(ServiceProvider.IWIN, services);
  }

  override async initializeAsync(): Promise<void> {
    await super.initializeAsync();
    if (!this.console) throw new Error("The page has no console of iWin");
    const { game, social } = this.console;
    game.ready();
    game.onEvent("signedIn", () => {
      this.signedIn = true;
    });
    game.onEvent("signedOut", () => {
      this.signedIn = this.knowsDocument = false;
    });
    // A falsy answer means a player who is not signed in. The event handlers are in place before
    // this wait, so they can change the mark later.
    this.signedIn = Boolean(await answerOf(social.facebook.requestLogin()));
  }

  override setLoadingProgress(percent: number): void {
    this.console?.game.loadProgress({ progress: Math.round(percent) });
  }

  override async startGameAsync(): Promise<void> {
    this.console?.game.loaded();
    this.started = true;
  }

  override start(): void {
    this.console?.game.hideConsoleWindow();
  }

  override async startRoundAsync(): Promise<void> {
    this.start();
  }

  override async endRoundAsync(): Promise<void> {
    const score = this.services.storage.getScore();
    // Sent after a start only; 0 is posted, a negative score is not.
    if (this.started && score >= 0) this.console?.game.postHighScore({ score });
  }

  override async loadCloudDataAsync(): Promise<string | undefined> {
    if (!this.console || !this.signedIn) return undefined;
    const text = await answerOf(this.console.game.getGameData());
    // Set once an answer has come, even an empty one, since nothing unread can then be
    // overwritten.
    this.knowsDocument = true;
    return text;
  }

  override saveCloudData(text: string): void {
    if (this.started && this.knowsDocument) this.console?.game.setGameData(text);
  }
}

/**
 * It has no way to reject, and stays pending if the callback is not called, so callers need a time
 * limit of their own. Being a const below the class is fine, as the methods run after the module
 * has been evaluated.
 */
const answerOf = <T>(answer: Answer<T>): Promise<T> =>
  new Promise((resolve) => answer.result(resolve));
