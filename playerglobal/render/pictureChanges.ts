/** Stays a small integer, however long the game runs. */
const MASK = 0x3fffffff;

/**
 * Counts all that a drawing could show. Whoever changes a display object, a drawing or the pixels of
 * a bitmap says so, be it on the stage or not: while the count stands, the picture does, too.
 */
export const pictureChanges = {
  count: 0,
  /** The last walk met something that does not tell of its changes and must be asked each time. */
  mustAsk: false,
};

export function noteChange(): void {
  pictureChanges.count = (pictureChanges.count + 1) & MASK;
}
