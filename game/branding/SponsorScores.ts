import type { Saver } from "../progress/Saver";
import { settings } from "../settings";
import { FostikApi } from "./FostikApi";
import { sendScores } from "./sendScores";

/** By the level's number in saved games. */
type Scores = Record<string, number>;

/** Publishers who keep a score for each level: where it is saved, and whether all attempts add up. */
const BOOKS: Readonly<Record<string, { readonly key: string; readonly addsUp: boolean }>> = {
  plinkar: { key: "plinkarScores", addsUp: false },
  Brelmoor: { key: "BrelmoorScores", addsUp: true },
};
/** Ends the name under which the scores are saved. */
const BY_LEVEL = "ByLevel";
const FASTEST = 700;
const LEAST = 300;
const FOR_AN_ACTION = 10;

/** How far the player is, for the publisher's records. */
export interface Standing {
  readonly levelFrame: number;
  readonly level: number;
  readonly levelsDone: number;
  readonly shownLevel: number;
}

/** The scores that some publishers want. In the plain edition nobody keeps any. */
export class SponsorScores {
  /** `levelAt` answers the number of the level with that background. */
  constructor(
    private readonly _saver: Saver,
    private readonly _levelAt: (frame: number) => number,
  ) {}

  onWin(seconds: number, standing: Standing): void {
    const score = Math.max(LEAST, FASTEST - seconds);
    if (sponsor() === "fostik") FostikApi.saveState(score, standing.level);
    this._enter(score, standing, "won");
  }

  /** Only publishers whose scores add up count what the player does. */
  onAction(count: number, standing: Standing): void {
    if (BOOKS[sponsor()]?.addsUp) this._enter(FOR_AN_ACTION * count, standing, "playing");
  }

  onEnd(standing: Standing): void {
    const book = BOOKS[sponsor()];
    if (book) this._send(this._read(book.key), standing, "ended");
  }

  private _enter(score: number, standing: Standing, event: string): void {
    const book = BOOKS[sponsor()];
    if (!book) return;
    const scores = this._read(book.key);
    const before = book.addsUp ? Number(scores[standing.level]) || 0 : 0;
    scores[standing.level] = before + score;
    this._saver.setData(book.key + BY_LEVEL, scores);
    this._send(scores, standing, event);
  }

  /** Saved games from before levels could share a background have the scores by that. */
  private _read(key: string): Scores {
    const former = Object.entries(this._saver.getData<Scores>(key, {}));
    const byLevel = former.map(([frame, score]) => [this._levelAt(Number(frame)), score]);
    const own = this._saver.getData<Scores>(key + BY_LEVEL, {});
    return { ...Object.fromEntries(byLevel), ...own };
  }

  private _send(scores: Scores, standing: Standing, event: string): void {
    sendScores(settings.addresses.scores, { event, scores, ...standing });
  }
}

function sponsor(): string {
  return settings.sponsorBranding?.sponsor ?? "";
}
