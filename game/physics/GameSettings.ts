/** Which bodies may touch: a category is a bit, a mask the categories that it meets. */
export const GameSettings = {
  BITS_MAIN: 1,
  BITS_WATER: 2,
  BITS_CHAR: 4,
  BITS_WATER2: 8,
  BITS_BORDER: 22,
  BITS_ALL: 65535,
  BITS_NOT_WATER_MASK: 65533,
  BITS_CHAR_MASK: 65529,
  BITS_BORDER_MASK: 4,
  /** Shows the circles and boxes from which bodies are built. */
  VISIBLE_SHAPES: false,
  /** Read by nothing here: `rising.ts` has how far friends jump. */
  EASY_JUMP: true,
  WORLD_STANDARD: "standard",
  WORLD_HIGH: "high",
  WORLD_LONG_RIGHT: "right",
} as const;

/** Pixels a metre. */
export const SCALE = 32;

/** Two steps a movie frame are real time; other numbers make driven platforms sink. */
export const STEPS = { perFrame: 2, seconds: 1 / 48, iterations: 10 } as const;

export const MATERIAL = { density: 1, friction: 0.5 } as const;
