/** What lasts from try to try, until the player leaves the level. */
export class Visit {
  /** When it was begun, in milliseconds of the movie. */
  begun = 0;
  /** How often the level was begun anew: after a loss, or by the round arrow. */
  retries = 0;
  /** Hints that have been followed; by the numbers of their elements, which are the same in each try. */
  readonly followed = new Set<number>();
  /** Elements of which a friend has thought, to remind the player of them. */
  readonly remembered = new Set<number>();
  /** All that has happened, by its name. */
  readonly seen = new Set<string>();
  /** In seconds: so long nothing new has happened. What was tried in vain counts as more. */
  stuck = 0;
}
