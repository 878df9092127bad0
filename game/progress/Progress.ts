import type { Saver } from "./Saver";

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
    this._takeOver();
    const level = Math.max(first, this.levelOf(number));
    const passed = this._sorted.filter((one) => one <= distance).length;
    return { level, furthest: Math.max(1, passed, this.levelOf(distance), level) };
  }

  save(level: number, furthest: number): void {
    // Older versions of the game say that a level is won only by taking this mark away.
    if (!this.isWon(level)) this._miss(level);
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
    this._takeOver();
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

  /** What was won with an older version of the game gets its mark. */
  private _takeOver(): void {
    const { so } = this._saver;
    const won = this._levels.flatMap((_, i) =>
      !this.isWon(i + 1) && this._wasWon(i + 1) ? i + 1 : [],
    );
    if (won.length === 0) return;
    for (const level of won) so.data[`won${this.numberOf(level)}`] = true;
    so.flush();
  }

  private _wasWon(level: number): boolean {
    const number = this.numberOf(level);
    const { data } = this._saver.so;
    const isMissed = data[`missed${number}`];
    if (isMissed === false) return true;
    // Two levels have changed places: those pages forgot the first one's win when they were opened again.
    const isForgotten = this._sorted.indexOf(number) >= level;
    if (isMissed && (!isForgotten || this._has("skipped", level))) return false;
    const distance = Number(data.doneLevels);
    if (number !== distance) return number < distance;
    const isPassed = isForgotten || this._levels[level - 1].isComic;
    return isPassed && number !== Number(data.numberLevel);
  }
}
