export const ButtonState = { UP: "up", OVER: "over", DOWN: "down", HIT: "hit" } as const;

/** By the bits of a button record's flags, from the lowest on. */
export const BUTTON_STATES = [
  ButtonState.UP,
  ButtonState.OVER,
  ButtonState.DOWN,
  ButtonState.HIT,
] as const;
