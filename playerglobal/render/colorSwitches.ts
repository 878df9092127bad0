import type { ColorTransform } from "../display/geometry/ColorTransform";

/** What a colour transform asks of a program; alpha alone is the cheapest. */
export const ColorSwitch = { OFFSET: 1, MULTIPLIER: 2, ALPHA_ONLY: 4 } as const;

export function colorSwitchesOf(color: ColorTransform): number {
  const offset = color.__getIsOffset() ? ColorSwitch.OFFSET : 0;
  if (!color.__getIsMultiplier()) return offset;
  if (offset === 0 && color.__getIsAlphaOnlyMultiplier()) return ColorSwitch.ALPHA_ONLY;
  return offset | ColorSwitch.MULTIPLIER;
}
