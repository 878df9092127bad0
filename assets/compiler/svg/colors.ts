/** The names that drawing programs write; others are told as numbers. */
const NAMES: Readonly<Record<string, string>> = {
  black: "#000000",
  white: "#ffffff",
  red: "#ff0000",
  lime: "#00ff00",
  green: "#008000",
  blue: "#0000ff",
  yellow: "#ffff00",
  gray: "#808080",
};

/** RGB; null for what is no colour. */
export function parseColor(text: string): number | null {
  // Names are matched in lower case; a text that is no name goes on with its own case, which the
  // patterns below ignore.
  const value = NAMES[text.trim().toLowerCase()] ?? text.trim();
  const short = /^#([\da-f])([\da-f])([\da-f])$/i.exec(value);
  // Every digit is doubled, so "#f80" is read as ff8800.
  if (short)
    return Number.parseInt(
      short
        .slice(1)
        .flatMap((digit) => [digit, digit])
        .join(""),
      16,
    );
  if (/^#[\da-f]{6}$/i.test(value)) return Number.parseInt(value.slice(1), 16);
  const parts = /^rgb\(\s*(\d+)[\s,]+(\d+)[\s,]+(\d+)\s*\)$/i.exec(value);
  return parts ? (Number(parts[1]) << 16) | (Number(parts[2]) << 8) | Number(parts[3]) : null;
}

/** A number or a percentage. */
export function parseShare(text: string | undefined, usual: number): number {
  if (text === undefined) return usual;
  // "50%" becomes 0.5, just as "0.5" does.
  const value = text.endsWith("%") ? Number(text.slice(0, -1)) / 100 : Number(text);
  if (Number.isNaN(value)) throw new Error(`"${text}" is no number.`);
  return value;
}

export function withAlpha(rgb: number, alpha: number): number {
  // An alpha outside 0 to 1 is moved to the nearer end; 0.5 gives 127.5, which rounds to 128.
  const share = Math.round(Math.min(1, Math.max(0, alpha)) * 255);
  // An alpha of 128 or more sets the sign bit; the unsigned shift by 0 turns the negative result
  // into 0x80000000 and above.
  return ((share << 24) | rgb) >>> 0;
}
