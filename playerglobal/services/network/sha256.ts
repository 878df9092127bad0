/**
 * Hashes bytes by SHA-256. The constants are derived from the first 64 primes when the module
 * loads; then the message is padded to whole blocks, and mix takes them in order, each starting
 * from the state that the last one left. START survives between calls because mix returns a new
 * array.
 */
const WORDS = 16;
const BLOCK = 4 * WORDS;
const ROUNDS = 64;

/** The first 32 binary places behind the point. */
const placesOf = (value: number): number => ((value % 1) * 2 ** 32) | 0;
const turn = (word: number, by: number): number => (word >>> by) | (word << (32 - by));

const primes: number[] = [];
for (let n = 2; primes.length < ROUNDS; n++) if (primes.every((prime) => n % prime)) primes.push(n);
const START = primes.slice(0, 8).map((prime) => placesOf(Math.sqrt(prime)));
const KEYS = primes.map((prime) => placesOf(Math.cbrt(prime)));

/** At once; the browser's own digests come later. */
export function sha256(message: Uint8Array): Uint8Array {
  // The 9 extra bytes are the mark 0x80 and the eight-byte length, so 55 bytes of message still
  // fit in one block.
  const padded = new Uint8Array(Math.ceil((message.length + 9) / BLOCK) * BLOCK);
  padded.set(message);
  padded[message.length] = 0x80;
  const view = new DataView(padded.buffer);
  // The length counts bits, not bytes, and is written highest byte first, as setBigUint64 does by
  // default.
  view.setBigUint64(padded.length - 8, BigInt(message.length) * 8n);
  let state = START;
  for (let at = 0; at < padded.length; at += BLOCK) state = mix(state, view, at);
  const digest = new DataView(new ArrayBuffer(4 * state.length));
  for (const [i, word] of state.entries()) digest.setInt32(4 * i, word);
  return new Uint8Array(digest.buffer);
}

function mix(state: readonly number[], view: DataView, at: number): number[] {
  const words = Array.from({ length: WORDS }, (_, i) => view.getInt32(at + 4 * i));
  let [a, b, c, d, e, f, g, h] = state;
  for (let i = 0; i < ROUNDS; i++) {
    if (i >= WORDS) {
      const [early, late] = [words[i - 15], words[i - 2]];
      const fromEarly = turn(early, 7) ^ turn(early, 18) ^ (early >>> 3);
      const fromLate = turn(late, 17) ^ turn(late, 19) ^ (late >>> 10);
      // Cutting to 32 bits keeps each word an integer of the size that the shifts expect; sums of
      // a few such words stay exact until then.
      words.push((words[i - 16] + fromEarly + words[i - 7] + fromLate) | 0);
    }
    const chosen = (e & f) ^ (~e & g);
    const first = h + (turn(e, 6) ^ turn(e, 11) ^ turn(e, 25)) + chosen + KEYS[i] + words[i];
    const most = (a & b) ^ (a & c) ^ (b & c);
    const second = (turn(a, 2) ^ turn(a, 13) ^ turn(a, 22)) + most;
    [a, b, c, d, e, f, g, h] = [(first + second) | 0, a, b, c, (d + first) | 0, e, f, g];
  }
  return [a, b, c, d, e, f, g, h].map((word, i) => (word + state[i]) | 0);
}
