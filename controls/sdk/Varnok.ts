import { Stage } from "zovir/display";
import { int, register } from "zovir/model";
import { navigateToURL, URLRequest } from "zovir/net";
import { Capabilities } from "zovir/system";
import type { EventHandler, LeaderboardEntry } from "../../sdk/contract";
import { Game } from "./Game";
import { restoreSound, silence } from "./masterSound";
import { DevicePlatforms, Events, Providers, States, Themes, UIElementsEnum } from "./names";
import { ask, askText, pageSDK, placeRoot } from "./pageSDK";
import { SDKPromise } from "./SDKPromise";
import { UI } from "./UI";
import { User } from "./User";

/**
 * The game's road to the publishing SDK. Without one on the page, or with one that fails, it answers
 * for itself, so that the game runs the same.
 */
export class Varnok {
  static readonly Event = Events;
  static readonly GameState = States;
  static readonly ServiceProvider = Providers;
  static readonly DevicePlatform = DevicePlatforms;
  static readonly UIElements = UIElementsEnum;
  static readonly Theme = Themes;
  static readonly user = new User();
  static readonly game = new Game();
  static readonly ui = new UI();

  /** The publisher's page of games, for when there is no SDK to show them. Empty: there is none. */
  static gamesPage = "";
  /** The game follows "mute" and "unmute" itself. */
  private static _gameMutes = false;

  static {
    register(Varnok, "com.varnokware::Varnok");
  }

  static initializeAsync(id: string): SDKPromise {
    ask((sdk) => {
      sdk.on(Events.MUTE, Varnok._mute);
      sdk.on(Events.UNMUTE, Varnok._unmute);
      sdk.on(Events.PAUSE, () => Stage.sCurrent?.__rest(true));
      sdk.on(Events.RESUME, () => Stage.sCurrent?.__rest(false));
    }, null);
    placeRoot();
    return new SDKPromise(ask((sdk) => sdk.initializeAsync(String(id)), null));
  }

  static startGameAsync(): SDKPromise {
    return new SDKPromise(ask((sdk) => sdk.startGameAsync(), null));
  }

  /** Scripts may take as long as they need: this is the SDK's own promise, failures included. */
  static downloadAsync(addresses: unknown): PromiseLike<void> | SDKPromise {
    return ask((sdk) => sdk.downloadAsync(addresses), null) ?? new SDKPromise();
  }

  static setLoadingProgress(percent: number): void {
    ask((sdk) => sdk.setLoadingProgress(int(percent)), null);
  }

  static getLocale(): string | null {
    return askText((sdk) => sdk.getLocale(), Capabilities.language);
  }

  static getServiceProvider(): string | null {
    return askText((sdk) => sdk.getServiceProvider(), Providers.OTHER);
  }

  static getDevicePlatform(): string | null {
    return askText((sdk) => sdk.getDevicePlatform(), DevicePlatforms.UNKNOWN);
  }

  static getSDKVersion(): string | null {
    return askText((sdk) => sdk.getSDKVersion(), "1.2");
  }

  static on(name: string, handler: EventHandler): void {
    ask((sdk) => {
      if (name === Events.MUTE || name === Events.UNMUTE) Varnok._leaveMuting();
      sdk.on(name, handler);
    }, null);
  }

  static getLeaderboard(count: number): readonly LeaderboardEntry[] {
    const entries = ask((sdk) => sdk.getLeaderboard(int(count)), []);
    return Array.isArray(entries) ? entries : [];
  }

  static disableLeaderboard(): boolean {
    return Boolean(ask((sdk) => sdk.disableLeaderboard(), true));
  }

  static moreGames(): void {
    if (pageSDK()) ask((sdk) => sdk.moreGames(), null);
    else if (Varnok.gamesPage !== "") navigateToURL(new URLRequest(Varnok.gamesPage), "_blank");
  }

  /** What the game does on "mute" from now on is its own affair, so it gets its sound back first. */
  private static _leaveMuting(): void {
    if (!Varnok._gameMutes) restoreSound();
    Varnok._gameMutes = true;
  }

  private static _mute(): void {
    if (!Varnok._gameMutes) silence();
  }

  private static _unmute(): void {
    if (!Varnok._gameMutes) restoreSound();
  }
}
