/** A random id of version 4 as 32 digits. Unlike the browser's own it is there on plain http too. */
export function uuid(): string {
  return "10000000100040008000100000000000".replace(/[018]/g, (digit) => {
    const random = crypto.getRandomValues(new Uint8Array(1))[0] & 15;
    return (digit === "8" ? (random & 3) | 8 : random).toString(16);
  });
}
