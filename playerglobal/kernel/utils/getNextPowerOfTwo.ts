/** The smallest power of two not below a positive whole number. */
export function getNextPowerOfTwo(value: number): number {
  return 2 ** (32 - Math.clz32(value - 1));
}
