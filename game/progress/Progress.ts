import type { Saver } from "./Saver";
import { SharedObjectProxy, type Slot } from "./SharedObjectProxy";

/** A level as saved games know it. */
export interface SavedLevel {
  /** It stays with the level, wherever that stands. */
  readonly number: number;
  readonly isComic: boolean;
}

/**
 * How far the player is, in the saved game. Each win has a mark of its own, and nothing takes it away: no
 * other order of the levels, no copy from elsewhere. The numbers and the marks of what is missed are also
 * read and written by pages before this one, which may be open on another device.
 */
export class Progress {
  private readonly _numbers: readonly number[];
  /** By size: a player's number says how many levels are behind him, whatever their order. */
  private readonly _sorted: readonly number[];

  /** With the levels as they are played. */
  constructor(
    private readonly _saver: Saver,
    private readonly _levels: readonly SavedLevel[],
  ) {
    this._numbers = _levels.map(({ number }) => number);
    this._sorted = [...this._numbers].sort((a, b) => a - b);
    const { projectName, myName } = _saver;
    SharedObjectProxy.completeBy(`${projectName}_${myName}`, (copy) => markWins(copy, _levels));
  }

  numberOf(level: number): number {
    return this._numbers[level - 1] ?? level;
  }

  /** Saved for a player who has come so far: the larger of two copies is the further one. */
  distanceOf(level: number): number {
    return this._sorted[level - 1] ?? level;
  }

  /** Where the level with this number stands. One that is not known any more was as far as this; 0 without a number. */
  levelOf(number: unknown): number {
    const place = 1 + this._numbers.indexOf(Number(number));
    return place || this._sorted.filter((one) => one <= Number(number)).length;
  }

  /** Where the player is, and how far he has been. */
  read(first: number): { level: number; furthest: number } {
    const number = this._saver.getData("numberLevel", this.numberOf(first));
    const distance = this._saver.getData("doneLevels", this.distanceOf(1));
    markWins(this._saver.so.data, this._levels);
    this._saver.so.flush();
    const level = Math.max(first, this.levelOf(number));
    const passed = this._sorted.filter((one) => one <= distance).length;
    return { level, furthest: Math.max(1, passed, this.levelOf(distance), level) };
  }

  save(level: number, furthest: number): void {
    // Older versions of the game say that a level is won only by taking this mark away.
    if (!this.isWon(level)) this._miss(level);
    this._saver.so.data.markedTo = this.distanceOf(furthest);
    this._store(level, furthest);
  }

  /** Others say how far the player is: what comes before that counts as won. */
  believe(level: number): void {
    this._store(level, level);
  }

  private _store(level: number, furthest: number): void {
    this._saver.setData("doneLevels", this.distanceOf(furthest));
    this._saver.setData("numberLevel", this.numberOf(level));
  }

  isWon(level: number): boolean {
    return this._has("won", level);
  }

  win(level: number): void {
    if (!this.isWon(level)) this._saver.setData(`won${this.numberOf(level)}`, true);
    if (this._has("missed", level)) this._saver.setData(`missed${this.numberOf(level)}`, false);
  }

  /** Whoever goes on to this level without having won all before it has skipped the others. */
  skipTo(level: number): void {
    const isOpen = (one: number): boolean => !this.isWon(one) && !this._has("skipped", one);
    const before = Array.from({ length: level - 1 }, (_, i) => i + 1);
    if (!before.some(isOpen)) return;
    // The levels may have been won on another page since.
    this._saver.so.flush();
    for (const one of before.filter(isOpen)) {
      this._miss(one);
      this._saver.setData(`skipped${this.numberOf(one)}`, true);
    }
  }

  private _has(mark: string, level: number): boolean {
    return this._saver.so.data[mark + this.numberOf(level)] === true;
  }

  private _miss(level: number): void {
    const key = `missed${this.numberOf(level)}`;
    if (this._saver.so.data[key] === undefined) this._saver.setData(key, true);
  }
}

/**
 * What was won with an older version of the game gets its mark. Those only counted levels, and some of them
 * marked what was missed.
 */
export function markWins(data: Slot, levels: readonly SavedLevel[]): void {
  const sorted = levels.map(({ number }) => number).sort((a, b) => a - b);
  levels.forEach((level, i) => {
    const mark = `won${level.number}`;
    // In its place by number, or only now so early.
    const wasLater = sorted.indexOf(level.number) > i;
    const isLast = i === levels.length - 1;
    if (data[mark] !== true && wasWon(data, level, wasLater, isLast)) data[mark] = true;
  });
  if (data.doneLevels !== undefined) data.markedTo = data.doneLevels;
}

function wasWon(
  data: Slot,
  { number, isComic }: SavedLevel,
  wasLater: boolean,
  isLast: boolean,
): boolean {
  const isMissed = data[`missed${number}`];
  if (isMissed === false) return true;
  const [distance, markedTo] = [Number(data.doneLevels), Number(data.markedTo)];
  // Where the marks end an older version may have gone on.
  if (number <= markedTo) return number === markedTo && number < distance;
  // Two levels have changed places: older versions forgot the first one's win when they were opened again.
  if (isMissed && (!wasLater || data[`skipped${number}`])) return false;
  if (number !== distance) return number < distance;
  // Who is there now may have come back to it. After the last comic nobody gets any further.
  if ((wasLater && isMissed === undefined) || (isLast && isComic)) return true;
  return (wasLater || isComic) && number !== Number(data.numberLevel);
}
