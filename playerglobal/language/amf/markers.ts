/** First byte of every value. */
export const Amf0 = {
  NUMBER: 0,
  BOOLEAN: 1,
  STRING: 2,
  OBJECT: 3,
  NULL: 5,
  UNDEFINED: 6,
  ECMA_ARRAY: 8,
  OBJECT_END: 9,
  STRICT_ARRAY: 10,
  /** An AMF3 value follows. */
  AVMCORE: 17,
} as const;

export const Amf3 = {
  UNDEFINED: 0,
  NULL: 1,
  FALSE: 2,
  TRUE: 3,
  INTEGER: 4,
  DOUBLE: 5,
  STRING: 6,
  DATE: 8,
  ARRAY: 9,
  OBJECT: 10,
  XML: 11,
  BYTEARRAY: 12,
  VECTOR_INT: 13,
  VECTOR_OBJECT: 16,
  DICTIONARY: 17,
} as const;

/** Lowest bit of a length or header: clear when a reference to an earlier item stands instead. */
export const INLINE = 1;

/** Bits of an object's header above `INLINE`. */
export const INLINE_TRAITS = 2;
export const DYNAMIC = 8;
export const NAME_COUNT_SHIFT = 4;
