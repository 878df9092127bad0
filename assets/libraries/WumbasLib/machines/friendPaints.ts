import type { Paints } from "../../../compiler/Art";

const COLORS = {
  big: [0xffff5d47, 0xffd9364f],
  slim: [0xff9a5cf0, 0xff7038c8],
  mini: [0xffffc62e, 0xfff2931f],
} as const;

/**
 * A gate or mushroom and what moves it, in the colour of a friend: for levels with several of them.
 * Wood, brass and caps of mushrooms are painted, iron is not.
 */
export const friendPaints: readonly (readonly [look: string, paints: Paints])[] = Object.entries(
  COLORS,
).map(([friend, [light, shade]]) => [
  friend,
  new Map([
    [0xfff7b867, light],
    [0xffffc62e, light],
    [0xffe0924a, shade],
    [0xfff2931f, shade],
    [0xff7fd05a, light],
    [0xff3fa35c, shade],
  ]),
]);
