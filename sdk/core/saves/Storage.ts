import type { DataJoiner } from "../../contract";
import { bus } from "../emitter";
import { SdkEvent } from "../events";
import { inPhoneShell } from "../phoneShell";
import { ServiceProvider } from "../portal";
import { requestBytes } from "../requests/request";
import { textResource } from "../resources";
import type { Services } from "../Services";
import { limits, settings } from "../settings";
import { report } from "../trouble";
import { within } from "../within";
import { RecordStore } from "./recordStore";
import {
  isMembers,
  type Members,
  parseMembers,
  readMember,
  StoredDocument,
  writeMember,
} from "./storedDocument";

const OWN_PORTALS: readonly string[] = [
  ServiceProvider.DORVALE,
  ServiceProvider.QUENMAR,
  ServiceProvider.VARNOK,
];

const DATA = "user.data";
/** They only grow, on whatever device. */
const GROWING = ["stats.install.playTime", "stats.install.level"];
/** So long, in milliseconds, nobody else is taken to write into the player's account. */
const ACCOUNT_STAYS = 10_000;
const NEVER = Number.NEGATIVE_INFINITY;

/** The player's document in one game: on the device, and wherever the portal keeps a copy. */
export class Storage extends StoredDocument {
  appId = "";
  /** Names the bundle for the services; phone shells may have another one than the game. */
  projectBundle = "";
  adConfigType = "";
  /** What the player looks at, for crash reports: "logo", "game", or a placement. */
  screen = "logo";
  /** Makes one of the game's data from two copies. */
  joinData: DataJoiner | undefined;
  private userId = "";
  private loaded = false;
  /** What the portal keeps, as it was known at that time. */
  private account: Members | undefined;
  private accountKnownAt = NEVER;
  private isReadingAccount = false;
  private earlierPlayTime = 0;
  private playingSince = 0;

  constructor(private readonly services: Pick<Services, "portal">) {
    super();
  }

  async initializeAsync(appId: string): Promise<void> {
    this.appId = appId;
    this.store = new RecordStore(`VarnokSDK/${this.services.portal.name}/${appId}`);
    await this.store.openAsync(this.takeInLate);
    this.saveWhenLeaving();
    bus.on(SdkEvent.SDK_INITED, () => {
      this.playingSince = Date.now();
      this.write("stats.session.loadDate", this.playingSince);
      this.saveNow();
    });
  }

  getUserId(): string {
    return this.userId;
  }

  /** Only the first id counts. */
  setUserId(id: string): void {
    this.userId ||= id;
  }

  /** The newest copy counts; what was set before it came only fills gaps. */
  async loadUserDataAsync(): Promise<void> {
    if (!this.appId) throw new Error("APP_ID not configured");
    if (!this.userId) throw new Error("USER_ID not configured");
    this.takeIn(await Promise.all([this.publisherCopy(), this.readAccount()]));
    this.loaded = true;
    this.beginVisit();
  }

  private takeIn(copies: readonly (Members | undefined)[]): void {
    const found = [...copies, parseMembers(this.store?.getItem(this.userId))].filter(isMembers);
    found.sort((a, b) => Number(isNewer(b, a)) - Number(isNewer(a, b)));
    const data = this.dataOf(found);
    this.members = filled(found[0] ?? {}, this.members);
    if (data) this.write(DATA, data);
  }

  /** The game may be under way when the device's copy comes. */
  private readonly takeInLate = (): void => {
    if (!this.loaded) return;
    const { members } = this;
    this.takeIn([members]);
    if (this.members !== members) this.beginVisit();
  };

  private beginVisit(): void {
    this.earlierPlayTime = this.getIntValue("stats.install.playTime");
    this.countLaunch();
  }

  /** What the game has stored in all of them, or in the first when nobody can join them. */
  private dataOf(copies: readonly Members[]): string {
    const [first = "", ...others] = copies.map((copy) => readMember(copy, DATA)).filter(isFilled);
    try {
      return others.reduce((data, other) => this.joinData?.(data, other) ?? data, first);
    } catch (reason) {
      report(reason);
      return first;
    }
  }

  private async readAccount(): Promise<Members | undefined> {
    this.isReadingAccount = true;
    try {
      const text = await within(limits.startStep, "The portal's storage", () =>
        this.services.portal.loadCloudDataAsync(),
      );
      this.account = parseMembers(text);
      this.accountKnownAt = Date.now();
      return this.account;
    } catch (reason) {
      report(reason);
      return undefined;
    } finally {
      this.isReadingAccount = false;
    }
  }

  /** On the publisher's portals the page's address names the player, with a proof of it. */
  private async publisherCopy(): Promise<Members | undefined> {
    const query = new URLSearchParams(location.search);
    const [id, token] = [query.get("user_id"), query.get("user_token")];
    const own = OWN_PORTALS.includes(this.services.portal.name) && !inPhoneShell();
    if (!settings.cloudSave || !own || !id || !token) return undefined;
    try {
      const answer = await requestBytes({
        url: new URL("get/", settings.cloudSave).href,
        method: "POST",
        contentType: "application/x-www-form-urlencoded",
        data: new URLSearchParams({ user_id: id, user_token: token }).toString(),
        timeLimit: limits.startStep,
      });
      const reply = parseMembers(new TextDecoder().decode(answer));
      const found = reply?.result === "ok" ? reply.user_data : undefined;
      return isMembers(found) ? found : undefined;
    } catch (reason) {
      report(reason);
      return undefined;
    }
  }

  protected override countLaunch(): void {
    const now = Date.now();
    if (!this.getIntValue("stats.install.date")) this.write("stats.install.date", now);
    this.write("stats.session.date", now);
    super.countLaunch();
  }

  saveNow(isLeaving = false): void {
    if (!this.loaded) return;
    this.write("stats.install.playTime", this.getPlayTime());
    this.store?.setItem(this.userId, this.toJson());
    this.saveToAccount().catch(report);
    if (isLeaving) this.saveNewsToAccount();
  }

  /** Other devices write there, too: their progress is read first, and stays. */
  private async saveToAccount(): Promise<void> {
    if (this.isReadingAccount) return;
    if (!this.knowsAccount) await this.readAccount();
    if (this.knowsAccount) this.sendToAccount(this.joinedWithAccount());
  }

  /**
   * A player who has just won may close the page before the account is read: his progress is joined with
   * what the account had the last time. A page that was only left open has nothing to add.
   */
  private saveNewsToAccount(): void {
    if (this.accountKnownAt === NEVER) return;
    const document = this.joinedWithAccount();
    if (readMember(document, DATA) !== readMember(this.account, DATA)) this.sendToAccount(document);
  }

  private sendToAccount(document: Members): void {
    this.account = document;
    this.accountKnownAt = Date.now();
    this.services.portal.saveCloudData(JSON.stringify(document));
  }

  private get knowsAccount(): boolean {
    return Date.now() - this.accountKnownAt < ACCOUNT_STAYS;
  }

  private joinedWithAccount(): Members {
    const document = JSON.parse(this.toJson());
    if (!this.account) return document;
    for (const key of GROWING) {
      const theirs = Number(readMember(this.account, key));
      if (theirs > (Number(readMember(document, key)) || 0)) writeMember(document, key, theirs);
    }
    const data = this.dataOf([document, this.account]);
    if (data) writeMember(document, DATA, data);
    return document;
  }

  get isReady(): boolean {
    return this.playingSince > 0;
  }

  /** Milliseconds since this start of the game was ready. */
  getSessionTime(): number {
    return this.playingSince ? Date.now() - this.playingSince : 0;
  }

  getPlayTime(): number {
    return this.earlierPlayTime + this.getSessionTime();
  }

  getNumLaunches(): number {
    return this.getIntValue("stats.numLaunches");
  }

  /** -1 when no round has ended yet. */
  getScore(): number {
    return this.getIntValue("stats.install.score", -1);
  }

  /** -1 when no round has ended yet. */
  getLevel(): number {
    return this.getIntValue("stats.install.level", -1);
  }

  /** The configuration that came last, else the one that came with the SDK. */
  getAdConfig(): string {
    return (
      this.getValue("cache.ad.config", "") ||
      textResource(`ad/config/${this.services.portal.name}.json`) ||
      textResource("ad/config/default.json")!
    );
  }
}

const isFilled = (value: unknown): value is string => typeof value === "string" && value !== "";

/** Play time only grows, on whatever device; the clocks of two devices may differ. */
function isNewer(copy: Members | undefined, than: Members | undefined): boolean {
  if (!copy || !than) return copy !== undefined;
  const [a, b] = [ageOf(copy), ageOf(than)];
  return a.playTime === b.playTime ? a.date > b.date : a.playTime > b.playTime;
}

function ageOf(copy: Members): { playTime: number; date: number } {
  const stats = (copy.stats ?? {}) as Record<"install" | "session", Members | undefined>;
  return {
    playTime: Number(stats.install?.playTime) || 0,
    date: Number(stats.session?.date) || 0,
  };
}

/** A document with the members that only another one has. */
function filled(document: Members, other: Members): Members {
  for (const [name, value] of Object.entries(other)) {
    const own = document[name];
    if (isMembers(own) && isMembers(value)) filled(own, value);
    else document[name] = own || value;
  }
  return document;
}
