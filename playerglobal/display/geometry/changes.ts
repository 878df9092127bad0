/** Bits of `_dirty`: what has changed since the object was last drawn. */
export const Dirty = {
  /** Colour, visibility or smoothing; the geometry stays. */
  LOOK: 1,
  /** Transforms must be computed anew. */
  TRANSFORM: 2,
  /** The local matrix changed: feeds the movement counter. */
  MOVED: 4,
  /** The content must be drawn anew. */
  CONTENT: 8,
  PARENT: 16,
  /** The bitmap cache is out of date. */
  CACHE: 32,
} as const;

/** Bits of `__edited`: what program code has set, so that the timeline leaves it alone. */
export const Edited = { VISIBLE: 2, FILTERS: 4, BLEND: 8, COLOR: 16, MATRIX: 32 } as const;

/** Bits of `__drawable`; exactly 1 means "looked at, nothing to draw". */
export const Drawable = { EVALUATED: 1, GRAPHICS: 2, CONTENT: 4, SHADER_BLEND: 8 } as const;
