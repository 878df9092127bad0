import type { SWFButtonRecord } from "../data/SWFButtonRecord";

export const ButtonState = { UP: "up", OVER: "over", DOWN: "down", HIT: "hit" } as const;

/** The flags of button records, in the order of their bits. */
const STATES = [ButtonState.UP, ButtonState.OVER, ButtonState.DOWN, ButtonState.HIT];

export type StateLists = ReadonlyMap<string, SWFButtonRecord[]>;

/** What a button shows in each state, from the lowest depth up. */
export function listStates(records: readonly SWFButtonRecord[]): StateLists {
  const byDepth = [...records].sort((a, b) => a.placeDepth - b.placeDepth);
  return new Map(
    STATES.map((state, bit) => [state, byDepth.filter(({ flags }) => (flags >> bit) & 1)]),
  );
}
