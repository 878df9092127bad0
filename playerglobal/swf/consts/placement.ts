/** The first flag byte of a placement. */
export const Place = {
  MOVE: 0x01,
  CHARACTER: 0x02,
  MATRIX: 0x04,
  COLOR_TRANSFORM: 0x08,
  RATIO: 0x10,
  NAME: 0x20,
  CLIP_DEPTH: 0x40,
  CLIP_ACTIONS: 0x80,
} as const;

/** The second flag byte, which the third and fourth kind have. */
export const Place2 = {
  FILTERS: 0x01,
  BLEND_MODE: 0x02,
  BITMAP_CACHE: 0x04,
  CLASS_NAME: 0x08,
  IMAGE: 0x10,
  VISIBLE: 0x20,
  BACKGROUND: 0x40,
} as const;
