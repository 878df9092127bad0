import type { EventHandler, PublishingSDK, SDKGame, SDKInterface, SDKUser } from "../contract";
import type { AdManager } from "./ads";
import { bus } from "./emitter";
import { DevicePlatform, environment } from "./environment";
import { PublicEvent, SdkEvent } from "./events";
import { log } from "./log";
import { inPhoneShell } from "./phoneShell";
import { type PortalAdapter, ServiceProvider } from "./portal";
import { downloadScripts, runScript } from "./requests/download";
import { loadNewerSdk, update } from "./requests/update";
import { jsonResource } from "./resources";
import type { Services } from "./Services";
import { GameState, runHeldScripts, Session } from "./Session";
import { LoaderAnimation } from "./screen/LoaderAnimation";
import { rootLayer } from "./screen/rootLayer";
import { Theme, UIElements, Ui } from "./screen/Ui";
import { limits } from "./settings";
import { report, settled, trouble } from "./trouble";
import { User } from "./User";
import { within } from "./within";

interface Makers {
  ads(): AdManager;
  /** Takes the place of a portal that fails. */
  plainPortal(name: PortalAdapter["name"]): PortalAdapter;
}

/** What a newer SDK answers in place of this one. */
const HANDED_OVER = [
  "setRoot",
  "setLoadingProgress",
  "startGameAsync",
  "getLocale",
  "getServiceProvider",
  "on",
  "getLeaderboard",
  "disableLeaderboard",
  "moreGames",
] as const;

/** The page's `Varnok`. A service that fails or keeps silent is left behind; the game goes on. */
export class Sdk implements PublishingSDK {
  readonly Event = PublicEvent;
  readonly GameState = GameState;
  readonly ServiceProvider = ServiceProvider;
  readonly DevicePlatform = DevicePlatform;
  readonly Theme = Theme;
  readonly UIElements = UIElements;
  user: SDKUser;
  game: SDKGame;
  ui: SDKInterface;
  isPrerollShowed = false;
  isMuted = false;
  /** Scripts that came while an ad was on screen. */
  evalArray: string[] = [];
  newRoot: HTMLElement | null = null;

  private readonly animation = new LoaderAnimation();
  private readonly session: Session;
  private start: Promise<void> | undefined;
  /** A download has started the SDK; the game's own call then only waits for it. */
  private startedByDownload = false;
  /** Meanwhile the SDK keeps its place on the page. */
  private keepsRoot = false;

  constructor(
    private readonly services: Services,
    private readonly make: Makers,
  ) {
    this.session = new Session(services);
    this.user = new User(services.storage);
    this.game = this.session;
    this.ui = new Ui(services, this.animation);
    log.isGlobal = () => window.Varnok === this;
    log.banner(this.getSDKVersion());
  }

  setDevelop(logs?: unknown, verbose?: unknown, noRemote?: unknown): this {
    log.logEnabled = logs === true;
    log.verboseEnabled = verbose === true;
    log.noRemote = noRemote === true;
    return this;
  }

  setRoot(host: HTMLElement): this | undefined {
    if (this.keepsRoot) {
      this.newRoot = host;
      return undefined;
    }
    rootLayer.setHost(host);
    return this;
  }

  isStandalone(): boolean {
    return inPhoneShell();
  }

  async downloadAsync(addresses: unknown, sizes: unknown = [], appId = ""): Promise<void> {
    const list = typeof addresses === "string" ? [addresses] : addresses;
    if (!Array.isArray(list) || !list.every((each) => each && typeof each === "string")) {
      throw new Error("A download needs addresses of scripts");
    }
    if (list.length === 0) return;
    if (appId && !this.start) {
      // The first ad is on its way, and scripts that are faster wait for it.
      this.isPrerollShowed = true;
      this.start = this.startUp(appId);
      this.startedByDownload = this.keepsRoot = true;
      this.start.finally(() => this.endDownloadedStart()).catch(report);
    }
    trouble.source = list.join(",");
    await downloadScripts(list, Array.isArray(sizes) ? sizes : [sizes], (script) => {
      if (this.isPrerollShowed) this.evalArray.push(script);
      else runScript(script);
    });
  }

  private endDownloadedStart(): void {
    // A start that fails has shown no ad.
    runHeldScripts();
    this.keepsRoot = false;
    if (this.newRoot) this.setRoot(this.newRoot);
    this.newRoot = null;
  }

  async initializeAsync(appId: string): Promise<void> {
    if (this.start && !this.startedByDownload) throw new Error("The SDK has been started already");
    bus.emit(SdkEvent.GAME_READY);
    this.start ??= this.startUp(appId);
    await this.start;
  }

  private async startUp(appId: string): Promise<void> {
    if (!appId) throw new Error("The SDK needs the id of the application");
    const newer = await this.findNewer();
    await (newer ? newer.initializeAsync(appId) : this.startServices(appId));
  }

  private async findNewer(): Promise<PublishingSDK | undefined> {
    if (log.noRemote || window.Varnok !== this) return undefined;
    try {
      const newer = await loadNewerSdk(this.getSDKVersion(), this.services.portal.name);
      if (newer) this.handOver(newer);
      return newer;
    } catch (reason) {
      report(reason);
      return undefined;
    }
  }

  /** The game keeps the object that it knows; what it asks of it goes to the newer SDK. */
  private handOver(newer: PublishingSDK): void {
    newer.setDevelop(log.logEnabled, log.verboseEnabled, true);
    newer.user.joinData = this.user.joinData;
    const host = rootLayer.getHost();
    if (host) newer.setRoot(host);
    const { requested, target, callback } = this.animation;
    if (requested && target) newer.ui.animateTo(target, callback ?? (() => {}));
    for (const name of Object.values(PublicEvent)) {
      for (const handler of bus.handlersOf(name)) newer.on(name, handler);
    }
    rootLayer.detachFromHost();
    for (const name of HANDED_OVER) {
      Object.assign(this, { [name]: (newer[name] as () => unknown).bind(newer) });
    }
    this.setDevelop = (logs, verbose) => {
      newer.setDevelop(logs, verbose, true);
      return this;
    };
    Object.assign(this, { user: newer.user, game: newer.game, ui: newer.ui });
    update.newer = newer;
  }

  private async startServices(appId: string): Promise<void> {
    const { services } = this;
    const ads = this.make.ads();
    services.ads = ads;
    await Promise.all([services.storage.initializeAsync(appId), this.startPortal()]);
    await services.storage.loadUserDataAsync();
    await settled(limits.adStart, () => ads.initializeAsync());
    await this.session.runPreroll();
    bus.emit(SdkEvent.SDK_INITED);
  }

  private async startPortal(): Promise<void> {
    const { portal } = this.services;
    try {
      await within(
        limits.portalStart,
        `The portal ${portal.name}`,
        () => portal.initializeAsync(),
        () => portal.isBusy,
      );
    } catch (reason) {
      report(reason);
      this.services.portal = this.make.plainPortal(portal.name);
      await this.services.portal.initializeAsync();
    }
  }

  setLoadingProgress(percent: number): void {
    this.services.portal.setLoadingProgress(percent);
  }

  async startGameAsync(): Promise<void> {
    await settled(limits.startStep, () => this.services.portal.startGameAsync());
    if (this.animation.requested) await settled(limits.startStep, () => this.animation.play());
    bus.emit(SdkEvent.SDK_GAME_STARTED);
    this.session.runAfterStart();
  }

  getLocale(): string {
    return this.services.portal.getLocale() || environment.language;
  }

  getServiceProvider(): string {
    return this.services.portal.name;
  }

  getDevicePlatform(): string {
    return environment.platform;
  }

  getSDKVersion(): string {
    return String(jsonResource("config.json").version ?? "1.2");
  }

  logEvent(): void {}

  on(event: string, handler: EventHandler): void {
    bus.on(event, handler);
  }

  getLeaderboard(count: number) {
    return this.services.leaderboard.slice(0, count);
  }

  disableLeaderboard(): boolean {
    return !this.services.ads && this.services.portal.setLeaderboardMode(1);
  }

  moreGames(): void {
    this.services.ads?.showMoreGames();
  }
}
