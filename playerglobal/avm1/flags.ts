import type { uint } from "../kernel/numbers";

type Flags<K extends string> = { [key in K]: boolean };

/** Sets fields from the bits of a byte. The last name has the lowest bit. */
export function setFlags<K extends string>(
  target: Flags<K>,
  names: readonly K[],
  byte: uint,
): void {
  for (const [i, name] of names.entries()) {
    target[name] = ((byte >> (names.length - 1 - i)) & 1) === 1;
  }
}

export function flagsOf<K extends string>(source: Flags<K>, names: readonly K[]): uint {
  return names.reduce((byte, name) => (byte << 1) | Number(source[name]), 0);
}
