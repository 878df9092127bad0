/*
 * Joins the game to the page's FBInstant object. Its initialization begins while the portal is
 * being constructed, and initializeAsync later waits for that same promise. Once the object has
 * started the game, startGameAsync makes the leaderboard panel, and from then on the panel's
 * existence is the sign that the game runs through this portal: the locale, posted scores and
 * cloud saves all depend on it. Side calls such as posting, saving and inviting drop their
 * failures, so they do not hold up a round.
 */
import { bus } from "../core/emitter";
import { PublicEvent } from "../core/events";
import { ServiceProvider } from "../core/portal";
import type { Services } from "../core/Services";
import { report } from "../core/trouble";
import { LeaderboardPanel } from "../windows/LeaderboardPanel";
import { BasicPortal } from "./BasicPortal";
import { pageConfig } from "./pageConfig";

interface FbPlayer {
  getID(): string;
  getName(): string;
  getPhoto(): string;
}

interface FbEntry {
  getRank(): number;
  getScore(): number;
  getFormattedScore(): string;
  getPlayer(): FbPlayer;
}

interface FbLeaderboard {
  setScoreAsync(score: number, extra: string): Promise<unknown>;
  getEntriesAsync(count: number, from: number): Promise<readonly FbEntry[]>;
}

interface FbInstant {
  player: FbPlayer & {
    getDataAsync(keys: readonly string[]): Promise<{ options?: string }>;
    setDataAsync(data: { options: string }): Promise<unknown>;
    getConnectedPlayersAsync(): Promise<readonly FbPlayer[]>;
  };
  context: { chooseAsync(): Promise<unknown>; createAsync(player: string): Promise<unknown> };
  payments: { onReady(callback: () => void): void };
  initializeAsync(): Promise<unknown>;
  startGameAsync(): Promise<unknown>;
  setLoadingProgress(percent: number): void;
  getLocale(): string;
  getSupportedAPIs(): readonly string[];
  getLeaderboardAsync(name: string): Promise<FbLeaderboard>;
  updateAsync(message: Record<string, unknown>): Promise<unknown>;
  switchGameAsync(game: string): Promise<unknown>;
}

/** The loader shows that something happens until the game tells its own progress. */
const OWN_PROGRESS = 50;
/**
 * In milliseconds for each percent, so the climb from 0 to 50 takes about five seconds.
 */
const PROGRESS_STEP = 100;
const ENTRIES = 25;

const ignore = () => {};
const asPlayer = (player: FbPlayer) => ({
  id: player.getID(),
  name: player.getName(),
  photo: player.getPhoto(),
});

/** Keeps document, scores and friends of its players, and hides the game until it is started. */
export class FbInstantPortal extends BasicPortal {
  private readonly api = (window as { FBInstant?: FbInstant }).FBInstant;
  /**
   * Field initializers run in order, so this one must stay below api. Without FBInstant it is
   * undefined, and the constructor then attaches nothing.
   */
  private readonly ready = this.api?.initializeAsync();
  private panel: LeaderboardPanel | undefined;
  private invitation: Record<string, string> | undefined;
  private leaderboardMode = 0;
  private progress = 0;

  constructor(services: Services) {
    super(ServiceProvider.FACEBOOK_INSTANT, services);
    // A rejection is reported here and also reaches the caller of initializeAsync, which awaits
    // the same promise.
    this.ready?.then(() => this.onReady(), report);
  }

  private onReady(): void {
    // Too late for the SDK, which went on without the portal. The game is still behind its loader.
    if (this.services.portal !== this) {
      this.api?.startGameAsync().catch(report);
      return;
    }
    // The timer stops itself at the first tick that finds 50 or more, whoever set it: when the
    // game tells 60 while the count is at 12, the next tick ends it.
    const timer = setInterval(() => {
      if (this.progress < OWN_PROGRESS) this.setLoadingProgress(this.progress + 1);
      else clearInterval(timer);
    }, PROGRESS_STEP);
  }

  override async initializeAsync(): Promise<void> {
    const { api } = this;
    if (!api) throw new Error("The page has no interface of Instant Games");
    await this.ready;
    this.services.storage.setUserId(api.player.getID() || "default");
    // Not awaited, so a slow file does not delay the start. If it fails, invitation stays
    // undefined and invite() does nothing.
    pageConfig("instFB.json").then((found) => {
      this.invitation = found;
    }, ignore);
    if (api.getSupportedAPIs().includes("payments.purchaseAsync")) {
      api.payments.onReady(() => bus.emit(PublicEvent.STORE_READY));
    }
  }

  override get isBusy(): boolean {
    return this.panel?.isOpen ?? false;
  }

  override getLocale(): string | undefined {
    // Undefined until startGameAsync has made the panel, even when the API could already answer.
    return this.panel && this.api?.getLocale();
  }

  override setLoadingProgress(percent: number): void {
    // Progress does not go backwards: at 50, a report of 49.4 rounds to 49 and is dropped, while
    // 49.6 rounds to 50 and is passed on.
    const progress = Math.round(percent);
    if (progress < this.progress) return;
    this.progress = progress;
    this.api?.setLoadingProgress(progress);
  }

  override async startGameAsync(): Promise<void> {
    const { api } = this;
    if (!api) return;
    // If this rejects, no panel is made, and everything that asks for the panel stays off.
    await api.startGameAsync();
    const name = api.player.getName();
    if (name) this.services.storage.setValue("user.name", name);
    this.panel = new LeaderboardPanel(this.services, {
      refresh: () => this.refresh().catch(ignore),
      openGame: (game) => api.switchGameAsync(game).catch(ignore),
      invite: (friend) => this.invite(friend).catch(ignore),
    });
    this.panel.loadOtherGames();
  }

  override start(): void {
    this.panel?.close();
  }

  override async startRoundAsync(): Promise<void> {
    this.start();
  }

  override async endRoundAsync(reason: string): Promise<void> {
    const score = this.services.storage.getScore();
    // The score is posted without waiting, whatever the leaderboard mode. Zero counts as a score;
    // a negative one is not sent.
    if (this.panel && score >= 0) this.postScore(score).catch(ignore);
    if (this.leaderboardMode === 0 && reason !== "abandon") await this.panel?.open("Play now");
  }

  private async postScore(score: number): Promise<void> {
    // The assertion on api holds because endRoundAsync calls this only with a panel, which exists
    // only where api does.
    const leaderboard = await this.api!.getLeaderboardAsync("leaderboard");
    await leaderboard.setScoreAsync(score, "{ }");
  }

  override async loadCloudDataAsync(): Promise<string | undefined> {
    return (await this.api?.player.getDataAsync(["options"]))?.options;
  }

  override saveCloudData(text: string): void {
    if (this.panel) this.api?.player.setDataAsync({ options: text }).catch(ignore);
  }

  override showLeaderboard(): void {
    // Mode 0 is the one in which the panel opens; any other number keeps it closed.
    if (this.leaderboardMode === 0) this.panel?.open("Close");
  }

  override setLeaderboardMode(mode: number): boolean {
    this.leaderboardMode = mode;
    return true;
  }

  override isLeaderboardEnabled(): boolean {
    return this.leaderboardMode === 0;
  }

  private async refresh(): Promise<void> {
    const api = this.api!;
    // Friends load beside the scores, so their failure or delay does not keep the scores from
    // showing.
    api.player
      .getConnectedPlayersAsync()
      .then((players) => this.panel?.showFriends(players.map(asPlayer)), ignore);
    const leaderboard = await api.getLeaderboardAsync("leaderboard");
    const entries = (await leaderboard.getEntriesAsync(ENTRIES, 0))
      .filter((each) => each.getFormattedScore())
      .map((each) => ({
        rank: each.getRank(),
        score: each.getScore(),
        player: asPlayer(each.getPlayer()),
      }))
      .filter(({ rank, player }) => rank && player.photo && player.name);
    // An empty result leaves the earlier entries in place, and the panel is told to show scores
    // either way. Entries without a rank, photo or name were filtered out before, so a full answer
    // can still end up empty here.
    if (entries.length > 0) this.services.leaderboard = entries;
    this.panel?.showScores();
  }

  private async invite(friend?: string): Promise<void> {
    if (!this.invitation) return;
    const { cta, image, text } = this.invitation;
    const { context } = this.api!;
    // Without a friend the player chooses the context. The message goes out only after this step
    // succeeds; a rejection skips it.
    await (friend === undefined ? context.chooseAsync() : context.createAsync(friend));
    await this.api!.updateAsync({
      action: "CUSTOM",
      cta,
      image,
      text,
      template: "GAME_TEMPLATE",
      strategy: "IMMEDIATE",
      notification: "NO_PUSH",
    });
  }
}
