/**
 * Codes of the GPU device. They belong to no GL version; the devices translate them.
 * Blend factors and equations start at 1, because 0 stands for an absent alpha part.
 */

export const WContext3DBlendFactor = {
  ONE: 1,
  ZERO: 2,
  SOURCE_COLOR: 3,
  SOURCE_ALPHA: 4,
  DESTINATION_COLOR: 5,
  DESTINATION_ALPHA: 6,
  ONE_MINUS_SOURCE_COLOR: 7,
  ONE_MINUS_SOURCE_ALPHA: 8,
  ONE_MINUS_DESTINATION_COLOR: 9,
  ONE_MINUS_DESTINATION_ALPHA: 10,
} as const;

export const WContext3DBlendEquation = {
  ADD: 1,
  SUBTRACT: 2,
  REVERSE_SUBTRACT: 3,
  MIN: 4,
  MAX: 5,
} as const;

export const WContext3DBufferUsage = { STATIC_DRAW: 0, DYNAMIC_DRAW: 1 } as const;

/** Bits of the mask that `clear` takes. */
export const WContext3DClearMask = { COLOR: 1, DEPTH: 2, STENCIL: 4 } as const;

export const WContext3DCompareMode = {
  ALWAYS: 0,
  NEVER: 1,
  LESS: 2,
  LESS_EQUAL: 3,
  EQUAL: 4,
  GREATER_EQUAL: 5,
  GREATER: 6,
  NOT_EQUAL: 7,
} as const;

export const WContext3DStencilAction = {
  KEEP: 0,
  ZERO: 1,
  SET: 2,
  INCREMENT_SATURATE: 3,
  DECREMENT_SATURATE: 4,
  INCREMENT_WRAP: 5,
  DECREMENT_WRAP: 6,
  INVERT: 7,
} as const;

export const WContext3DTriangleFace = { NONE: 0, FRONT: 1, BACK: 2, FRONT_AND_BACK: 3 } as const;

export const WContext3DVertexBufferFormat = {
  BYTES_4: 0,
  FLOAT_1: 1,
  FLOAT_2: 2,
  FLOAT_3: 3,
  FLOAT_4: 4,
} as const;

export const WContext3DProgramType = { VERTEX: 0, FRAGMENT: 1 } as const;

/** Filter, mip filter and wrap mode together key a sampler object: the last two stay below 16. */
export const WContext3DTextureFilter = {
  NEAREST: 0,
  LINEAR: 1,
  ANISOTROPIC2X: 2,
  ANISOTROPIC4X: 3,
  ANISOTROPIC8X: 4,
  ANISOTROPIC16X: 5,
} as const;

export const WContext3DMipFilter = { MIPNONE: 0, MIPNEAREST: 1, MIPLINEAR: 2 } as const;

export const WContext3DWrapMode = {
  CLAMP: 0,
  REPEAT: 1,
  CLAMP_U_REPEAT_V: 2,
  REPEAT_U_CLAMP_V: 3,
} as const;

export const WContext3DTextureFormat = {
  BGRA: 0,
  BGR_PACKED: 1,
  BGRA_PACKED: 2,
  RGBA_HALF_FLOAT: 3,
  COMPRESSED: 4,
  COMPRESSED_ALPHA: 5,
} as const;

export const WContext3DProfile = {
  BASELINE: 0,
  BASELINE_CONSTRAINED: 1,
  BASELINE_EXTENDED: 2,
  STANDARD: 3,
  STANDARD_CONSTRAINED: 4,
  STANDARD_EXTENDED: 5,
} as const;

/** Samplers name their unit with one decimal digit, so there can be no more than ten. */
export const MAX_SAMPLERS = 8;
export const MAX_ATTRIBUTES = 8;
/** What every vertex stage has; an array over the registers leaves one to the position scale. */
export const MAX_PROGRAM_REGISTERS = 128;
