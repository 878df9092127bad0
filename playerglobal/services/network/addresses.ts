/*
 * Turns written IP addresses with their ports into hexadecimal digits, two for each byte and the
 * highest byte first. Both encoders end with four digits for the port, which GroupSpecifier cuts
 * off when it needs a sender's address alone.
 */
import { ArgumentError, RangeError } from "../../kernel/errors/topLevel";
import { int } from "../../kernel/numbers";

const QUAD = String.raw`(\d+)\.(\d+)\.(\d+)\.(\d+)`;
const IPV6_TOKENS = /::|[:[\]]|\d+\.\d+\.\d+\.\d+|[\da-f]+/gi;
const IPV6_DIGITS = 32;
/** An IPv4 address at the end takes the place of two groups. */
const DIGITS_BEFORE_QUAD = 24;
const LARGEST_WORD = 0xffff;

type Port = string | number | null;

export function hexByte(value: number): string {
  return (value & 0xff).toString(16).padStart(2, "0");
}

const hexBytes = (values: readonly unknown[]): string =>
  values.map((value) => hexByte(Number(value))).join("");

const hexWord = (value: number): string => hexByte(value >> 8) + hexByte(value);

/** An address and port, "10.0.0.1:80" or "[10.0.0.1]:80", in 12 digits. The port may stand apart. */
export function inet_ptohex4(address: string, port: Port = null): string {
  const behind = port === null ? ":(\\d+)" : "";
  const found =
    address.match(`\\[${QUAD}\\]${behind}`) ??
    address.match(QUAD + behind) ??
    invalid("Invalid address");
  return hexBytes(found.slice(1, 5)) + hexWord(int(port ?? found[5]));
}

/** An address and port, "[::1]:80", in 36 digits. The port may stand apart. */
export function inet_ptohex6(address: string, port: Port = null): string {
  let head = "";
  let tail = "";
  let isShortened = false;
  let hasColon = false;
  let isClosed = false;
  let ownPort = port;
  for (const token of address.match(IPV6_TOKENS) ?? invalid()) {
    if (token === "[") continue;
    if (token === "]") isClosed = true;
    else if (token === ":") hasColon = true;
    else if (token === "::") {
      if (isShortened) throw new RangeError();
      isShortened = true;
      hasColon = true;
    } else if (isClosed) {
      // Whatever follows the closed address is its port, so a port that was also given apart is
      // refused.
      if (ownPort) invalid();
      ownPort = token;
    } else if (token.includes(".")) {
      if (!hasColon || !(isShortened || head.length === DIGITS_BEFORE_QUAD)) invalid();
      isClosed = true;
      tail += hexBytes(token.split("."));
    } else {
      const digits = hexWord(inWord(Number.parseInt(token, 16)));
      if (isShortened) tail += digits;
      else head += digits;
    }
  }
  if (!hasColon) invalid();
  if (head.length + tail.length > IPV6_DIGITS) throw new RangeError();
  // The zeros fill the gap that "::" left: "2001:db8::1" has 8 digits before it and 4 behind,
  // which leaves 20.
  const zeros = "0".repeat(IPV6_DIGITS - head.length - tail.length);
  return head + zeros + tail + hexWord(inWord(int(ownPort || invalid())));
}

function inWord(value: number): number {
  if (value < 0 || value > LARGEST_WORD) throw new RangeError();
  return value;
}

function invalid(message = ""): never {
  throw new ArgumentError(message);
}
