let state = (Math.random() * 2 ** 32) >>> 0;

/** From now on all chance in the game takes the same course for the same number. */
export function seed(n: number): void {
  state = n >>> 0;
}

/** A number from 0 up to 1, 1 excluded. The game takes all its chance from here (mulberry32). */
export function random(): number {
  state = (state + 0x6d2b79f5) >>> 0;
  let mixed = Math.imul(state ^ (state >>> 15), state | 1);
  mixed ^= mixed + Math.imul(mixed ^ (mixed >>> 7), mixed | 61);
  return ((mixed ^ (mixed >>> 14)) >>> 0) / 2 ** 32;
}
