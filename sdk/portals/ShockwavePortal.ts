/*
 * Opens a session through the page's SWAGAPI and uses it for scores, the saved document and the
 * score dialog. The session field is filled only after startSession() succeeds; before that, or
 * after a failure, the other methods skip their calls and resolve without a result. Rounds are
 * framed by startGame() and endGame(), with the score posted between them.
 */
import { ServiceProvider } from "../core/portal";
import type { Services } from "../core/Services";
import { rootLayer } from "../core/screen/rootLayer";
import { BasicPortal } from "./BasicPortal";
import { pageConfig } from "./pageConfig";

interface SwagSession {
  startSession(): Promise<unknown>;
  getCurrentEntity(): { memberName?: string } | undefined;
  startGame(): Promise<unknown>;
  endGame(): Promise<unknown>;
  postScore(key: string, score: number, options: { confirmation: boolean }): Promise<unknown>;
  postDatastore(key: string, value: string): Promise<unknown>;
  getUserDatastore(): Promise<readonly { key: string; value: string }[]>;
  showDialog(name: string, options: Record<string, string>): void;
}

interface ShockwavePage {
  SWAGAPI?: { getInstance(options: Record<string, unknown>): SwagSession };
}

const DOCUMENT = "options";
const SCORES = "highscore";

/** Keeps scores and the document of its members, and shows the scores itself. */
export class ShockwavePortal extends BasicPortal {
  private session: SwagSession | undefined;

  constructor(services: Services) {
    super(ServiceProvider.SHOCKWAVE, services);
  }

  override async initializeAsync(): Promise<void> {
    await super.initializeAsync();
    const api = (window as ShockwavePage).SWAGAPI;
    if (!api) throw new Error("The page has no interface of Shockwave");
    const { api_key } = await pageConfig("SWConfig.json");
    const wrapper = rootLayer.getHost();
    const session = api.getInstance({ wrapper, api_key, theme: "shockwave", debug: true });
    await session.startSession();
    // Assigned last, so that a session that failed to start is not used by any method.
    this.session = session;
  }

  override async startGameAsync(): Promise<void> {
    const name = this.session?.getCurrentEntity()?.memberName;
    if (name) this.services.storage.setValue("user.name", name);
  }

  override async startRoundAsync(): Promise<void> {
    await this.session?.startGame();
  }

  override async endRoundAsync(): Promise<void> {
    const score = this.services.storage.getScore();
    // Posted before endGame() is called, but not awaited. Its failure is dropped, while one of
    // endGame() reaches the caller.
    if (score >= 0) this.session?.postScore(SCORES, score, { confirmation: false }).catch(() => {});
    await this.session?.endGame();
  }

  override async loadCloudDataAsync(): Promise<string | undefined> {
    const records = await this.session?.getUserDatastore();
    // The datastore is a list of records, of which this portal reads and writes the one under
    // DOCUMENT. A player without it gets undefined.
    return records?.find(({ key }) => key === DOCUMENT)?.value;
  }

  override saveCloudData(text: string): void {
    // Nobody waits for the save, so a failed one is dropped and leaves no unhandled rejection.
    this.session?.postDatastore(DOCUMENT, text).catch(() => {});
  }

  override showLeaderboard(): void {
    this.session?.showDialog("scores", {
      title: "Best\tScores",
      level_key: SCORES,
      period: "alltime",
      value_formatter: "",
    });
  }

  override isLeaderboardEnabled(): boolean {
    return true;
  }
}
