/** Settings in groups, with those that a page has given in the place of the usual ones. */
export function withDefaults<T extends object>(usual: T, given: unknown): T {
  const chosen = Object.entries(usual).map(([key, value]) => {
    const own: unknown = Object(given)[key];
    const isGroup = typeof value === "object" && typeof own === "object" && own !== null;
    return [key, isGroup ? withDefaults(value, own) : (own ?? value)];
  });
  return Object.fromEntries(chosen) as T;
}

/** As CSS has it, or 0xRRGGBB. */
export type Color = string | number;

export const cssColor = (color: Color): string =>
  typeof color === "number" ? `#${color.toString(16).padStart(6, "0")}` : color;
