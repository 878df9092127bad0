/** An element as it was when the level was lost, by its number. */
export interface KeptState {
  readonly number: number;
  readonly x: number;
  readonly y: number;
  readonly rotation: number;
  readonly isDone: boolean;
}

/** What lasts from try to try, until the player leaves the level. */
export class Visit {
  /** When it was begun, in milliseconds of the movie. */
  begun = 0;
  /** So often it was begun anew: after a loss, or by the round arrow. */
  retries = 0;
  /** Hints that have been followed; by the numbers of their elements, which are the same in each try. */
  readonly followed = new Set<number>();
  /** What the next try begins with, besides the level's node. */
  kept: readonly KeptState[] = [];
}
