/*
 * Translates the device's own codes into the numbers that GL calls take. The GL object holds those
 * numbers by name, and the tables lead from a device code to one of them, or to a pair where two
 * settings depend on one code. A code without an entry answers undefined, which lets a caller
 * refuse it; the test must be for undefined and not for a falsy value, since GL.ZERO is 0. The
 * tables written as arrays rely on their codes counting up from 0: ANISOTROPIC4X is 3, and entry 3
 * of ANISOTROPY is 4.
 */
import {
  WContext3DStencilAction as Action,
  WContext3DCompareMode as Compare,
  WContext3DBlendEquation as Equation,
  WContext3DBlendFactor as Factor,
  WContext3DVertexBufferFormat as Format,
  WContext3DWrapMode as Wrap,
} from "./constants";

/** GL values by name: the browser's own constants exist only where there is a browser. */
export const GL = {
  // Blending
  ZERO: 0,
  ONE: 1,
  SRC_COLOR: 0x0300,
  ONE_MINUS_SRC_COLOR: 0x0301,
  SRC_ALPHA: 0x0302,
  ONE_MINUS_SRC_ALPHA: 0x0303,
  DST_ALPHA: 0x0304,
  ONE_MINUS_DST_ALPHA: 0x0305,
  DST_COLOR: 0x0306,
  ONE_MINUS_DST_COLOR: 0x0307,
  FUNC_ADD: 0x8006,
  MIN: 0x8007,
  MAX: 0x8008,
  FUNC_SUBTRACT: 0x800a,
  FUNC_REVERSE_SUBTRACT: 0x800b,
  // Comparisons
  NEVER: 0x0200,
  LESS: 0x0201,
  EQUAL: 0x0202,
  LEQUAL: 0x0203,
  GREATER: 0x0204,
  NOTEQUAL: 0x0205,
  GEQUAL: 0x0206,
  ALWAYS: 0x0207,
  // Stencil actions
  KEEP: 0x1e00,
  REPLACE: 0x1e01,
  INCR: 0x1e02,
  DECR: 0x1e03,
  INVERT: 0x150a,
  INCR_WRAP: 0x8507,
  DECR_WRAP: 0x8508,
  // Switches
  CULL_FACE: 0x0b44,
  DEPTH_TEST: 0x0b71,
  STENCIL_TEST: 0x0b90,
  BLEND: 0x0be2,
  SCISSOR_TEST: 0x0c11,
  // Faces
  FRONT: 0x0404,
  BACK: 0x0405,
  FRONT_AND_BACK: 0x0408,
  CW: 0x0900,
  CCW: 0x0901,
  // Textures
  TEXTURE_2D: 0x0de1,
  TEXTURE_CUBE_MAP: 0x8513,
  TEXTURE_CUBE_MAP_POSITIVE_X: 0x8515,
  TEXTURE_CUBE_MAP_NEGATIVE_Z: 0x851a,
  TEXTURE0: 0x84c0,
  TEXTURE_MAG_FILTER: 0x2800,
  TEXTURE_MIN_FILTER: 0x2801,
  TEXTURE_WRAP_S: 0x2802,
  TEXTURE_WRAP_T: 0x2803,
  TEXTURE_MAX_ANISOTROPY_EXT: 0x84fe,
  NEAREST: 0x2600,
  LINEAR: 0x2601,
  NEAREST_MIPMAP_NEAREST: 0x2700,
  LINEAR_MIPMAP_NEAREST: 0x2701,
  NEAREST_MIPMAP_LINEAR: 0x2702,
  LINEAR_MIPMAP_LINEAR: 0x2703,
  REPEAT: 0x2901,
  CLAMP_TO_EDGE: 0x812f,
  TEXTURE_MAX_LEVEL: 0x813d,
  UNPACK_PREMULTIPLY_ALPHA_WEBGL: 0x9241,
  // Data
  UNSIGNED_BYTE: 0x1401,
  UNSIGNED_SHORT: 0x1403,
  FLOAT: 0x1406,
  FLOAT_VEC2: 0x8b50,
  FLOAT_VEC3: 0x8b51,
  FLOAT_VEC4: 0x8b52,
  FLOAT_MAT2: 0x8b5a,
  FLOAT_MAT3: 0x8b5b,
  FLOAT_MAT4: 0x8b5c,
  RGBA: 0x1908,
  // Buffers
  ARRAY_BUFFER: 0x8892,
  ELEMENT_ARRAY_BUFFER: 0x8893,
  STATIC_DRAW: 0x88e4,
  DYNAMIC_DRAW: 0x88e8,
  TRIANGLES: 4,
  // Targets
  DEPTH_BUFFER_BIT: 0x0100,
  STENCIL_BUFFER_BIT: 0x0400,
  COLOR_BUFFER_BIT: 0x4000,
  FRAMEBUFFER: 0x8d40,
  RENDERBUFFER: 0x8d41,
  COLOR_ATTACHMENT0: 0x8ce0,
  DEPTH_STENCIL_ATTACHMENT: 0x821a,
  DEPTH_STENCIL: 0x84f9,
  FRAMEBUFFER_COMPLETE: 0x8cd5,
} as const;

/** From a device code to its GL value; other codes answer undefined. */
export type CodeTable = Readonly<Record<number, number | undefined>>;

/**
 * The two numberings overlap without agreeing: device code 1 is ONE and stays 1, but device code 2
 * is ZERO and becomes 0. A code passed on untranslated could therefore be accepted by GL and blend
 * wrongly. Code 0, the absent alpha part, has no entry here.
 */
export const BLEND_FACTORS: CodeTable = {
  [Factor.ONE]: GL.ONE,
  [Factor.ZERO]: GL.ZERO,
  [Factor.SOURCE_COLOR]: GL.SRC_COLOR,
  [Factor.SOURCE_ALPHA]: GL.SRC_ALPHA,
  [Factor.DESTINATION_COLOR]: GL.DST_COLOR,
  [Factor.DESTINATION_ALPHA]: GL.DST_ALPHA,
  [Factor.ONE_MINUS_SOURCE_COLOR]: GL.ONE_MINUS_SRC_COLOR,
  [Factor.ONE_MINUS_SOURCE_ALPHA]: GL.ONE_MINUS_SRC_ALPHA,
  [Factor.ONE_MINUS_DESTINATION_COLOR]: GL.ONE_MINUS_DST_COLOR,
  [Factor.ONE_MINUS_DESTINATION_ALPHA]: GL.ONE_MINUS_DST_ALPHA,
};

/**
 * WebGL 1 has MIN and MAX only through the extension EXT_blend_minmax, which uses the same two
 * values, so one table can serve both versions. As with the factors, code 0 finds nothing.
 */
export const BLEND_EQUATIONS: CodeTable = {
  [Equation.ADD]: GL.FUNC_ADD,
  [Equation.SUBTRACT]: GL.FUNC_SUBTRACT,
  [Equation.REVERSE_SUBTRACT]: GL.FUNC_REVERSE_SUBTRACT,
  [Equation.MIN]: GL.MIN,
  [Equation.MAX]: GL.MAX,
};

/**
 * Adding 0x0200 to a code would not do, because the orders differ: ALWAYS is 0 here but 0x0207 in
 * GL, and GREATER_EQUAL comes before GREATER here but after it there. Code 0 is a real mode in
 * this table.
 */
export const COMPARE_MODES: CodeTable = {
  [Compare.ALWAYS]: GL.ALWAYS,
  [Compare.NEVER]: GL.NEVER,
  [Compare.LESS]: GL.LESS,
  [Compare.LESS_EQUAL]: GL.LEQUAL,
  [Compare.EQUAL]: GL.EQUAL,
  [Compare.GREATER_EQUAL]: GL.GEQUAL,
  [Compare.GREATER]: GL.GREATER,
  [Compare.NOT_EQUAL]: GL.NOTEQUAL,
};

/**
 * SET writes the stencil reference value, which GL calls REPLACE. The saturating actions stop at
 * the ends of the range, while the wrapping ones go round: with 8 stencil bits, 255 plus one stays
 * 255 or becomes 0. ZERO translates to 0, a valid answer.
 */
export const STENCIL_ACTIONS: CodeTable = {
  [Action.KEEP]: GL.KEEP,
  [Action.ZERO]: GL.ZERO,
  [Action.SET]: GL.REPLACE,
  [Action.INCREMENT_SATURATE]: GL.INCR,
  [Action.DECREMENT_SATURATE]: GL.DECR,
  [Action.INCREMENT_WRAP]: GL.INCR_WRAP,
  [Action.DECREMENT_WRAP]: GL.DECR_WRAP,
  [Action.INVERT]: GL.INVERT,
};

/** Wrap values across and down. */
export const WRAP_MODES: Readonly<Record<number, readonly [number, number] | undefined>> = {
  [Wrap.CLAMP]: [GL.CLAMP_TO_EDGE, GL.CLAMP_TO_EDGE],
  [Wrap.REPEAT]: [GL.REPEAT, GL.REPEAT],
  [Wrap.CLAMP_U_REPEAT_V]: [GL.CLAMP_TO_EDGE, GL.REPEAT],
  [Wrap.REPEAT_U_CLAMP_V]: [GL.REPEAT, GL.CLAMP_TO_EDGE],
};

/** Minifying filter by mip filter: for nearest sampling, and for all others. */
export const MIN_FILTERS: Readonly<Record<number, readonly [number, number] | undefined>> = [
  [GL.NEAREST, GL.LINEAR],
  [GL.NEAREST_MIPMAP_NEAREST, GL.LINEAR_MIPMAP_NEAREST],
  [GL.NEAREST_MIPMAP_LINEAR, GL.LINEAR_MIPMAP_LINEAR],
];

/** Anisotropy that a texture filter asks for; 1 is none. */
export const ANISOTROPY: CodeTable = [1, 1, 2, 4, 8, 16];

/** Components of a vertex attribute. */
export const FORMAT_SIZES: CodeTable = {
  [Format.BYTES_4]: 4,
  [Format.FLOAT_1]: 1,
  [Format.FLOAT_2]: 2,
  [Format.FLOAT_3]: 3,
  [Format.FLOAT_4]: 4,
};
