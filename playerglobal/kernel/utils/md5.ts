/**
 * Turns bytes into an MD5 digest: the padded input is cut into blocks of 64 bytes, each block is
 * mixed into a state of four 32-bit words, and the words are written out as 32 hexadecimal digits.
 * Blocks go in order, because `addBlock` changes the state in place and the next block starts from
 * it. Words are read and written little-endian throughout.
 */
const SHIFTS = [7, 12, 17, 22, 5, 9, 14, 20, 4, 11, 16, 23, 6, 10, 15, 21];
const SINES = Array.from({ length: 64 }, (_, i) => Math.floor(2 ** 32 * Math.abs(Math.sin(i + 1))));

type State = [a: number, b: number, c: number, d: number];

/** The MD5 digest in hexadecimal digits. It names things; it protects nothing. */
export function md5(bytes: Uint8Array): string {
  const view = padded(bytes);
  const state: State = [0x67452301, 0xefcdab89, 0x98badcfe, 0x10325476];
  for (let at = 0; at < view.byteLength; at += 64) addBlock(state, view, at);
  const digest = new DataView(new ArrayBuffer(16));
  for (const [i, word] of state.entries()) digest.setUint32(i * 4, word, true);
  const digits = new Uint8Array(digest.buffer);
  return Array.from(digits, (byte) => byte.toString(16).padStart(2, "0")).join("");
}

/** A one, zeros up to a whole block, and the length in bits. */
function padded(bytes: Uint8Array): DataView {
  // Leaves room for the 0x80 byte and the 8-byte length: 55 bytes still fit one block of 64, while
  // 56 need 128.
  const size = (((bytes.length + 8) >> 6) + 1) << 6;
  const message = new Uint8Array(size);
  message.set(bytes);
  message[bytes.length] = 0x80;
  const view = new DataView(message.buffer);
  view.setBigUint64(size - 8, BigInt(bytes.length) * 8n, true);
  return view;
}

function addBlock(state: State, view: DataView, start: number): void {
  let [a, b, c, d] = state;
  for (let i = 0; i < 64; i++) {
    const round = i >> 4;
    const [mixed, word] = step(round, i, b, c, d);
    const sum = (a + mixed + SINES[i] + view.getUint32(start + word * 4, true)) | 0;
    // Each round repeats four shifts of its own: step 21 is in round 1 and takes `SHIFTS[5]`,
    // which is 9.
    const shift = SHIFTS[round * 4 + (i & 3)];
    a = d;
    d = c;
    c = b;
    b = (b + ((sum << shift) | (sum >>> (32 - shift)))) | 0;
  }
  state[0] = (state[0] + a) | 0;
  state[1] = (state[1] + b) | 0;
  state[2] = (state[2] + c) | 0;
  state[3] = (state[3] + d) | 0;
}

/** The function of the round, and which word of the block it takes. */
function step(round: number, i: number, b: number, c: number, d: number): [number, number] {
  if (round === 0) return [(b & c) | (~b & d), i];
  if (round === 1) return [(d & b) | (~d & c), (5 * i + 1) & 15];
  if (round === 2) return [b ^ c ^ d, (3 * i + 5) & 15];
  return [c ^ (b | ~d), (7 * i) & 15];
}
