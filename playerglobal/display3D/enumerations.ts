/*
 * Pairs the texts that programs pass as constants with the numeric codes of the device. One helper
 * builds each table from a name, the texts and the device's own constants, which share their keys.
 * The result serves in two directions: its members give programs the texts, and its toNative gives
 * the device the code for a text. A value that is not among the texts is refused there with an
 * error.
 */
import {
  WContext3DBlendEquation,
  WContext3DBlendFactor,
  WContext3DBufferUsage,
  WContext3DCompareMode,
  WContext3DMipFilter,
  WContext3DProfile,
  WContext3DProgramType,
  WContext3DStencilAction,
  WContext3DTextureFilter,
  WContext3DTextureFormat,
  WContext3DTriangleFace,
  WContext3DVertexBufferFormat,
  WContext3DWrapMode,
} from "../gpu/constants";
import { constants } from "../kernel/constants";
import { IllegalOperationError } from "../kernel/errors/IllegalOperationError";

/**
 * K ties the two tables of an enumeration together: each of its keys needs a text here and a code
 * there.
 */
type Texts<K extends string> = Readonly<Record<K, string>>;

/** Texts that programs use for the codes of the device. */
function enumeration<K extends string, const T extends Texts<K>>(
  name: string,
  texts: T,
  codes: Readonly<Record<K, number>>,
) {
  // Goes from text to code through the common key: "sourceAlpha" has the key SOURCE_ALPHA, which
  // finds the code. Two equal texts in one table would leave only the later code.
  const byText = new Map(
    Object.entries<string>(texts).map(([key, text]) => [text, codes[key as K]]),
  );
  // The value is looked up as it is, without conversion. Only the exact text is found, so null, a
  // number or the key "ONE" instead of "one" is refused.
  const toNative = (value: unknown): number => {
    const code = byText.get(value as string);
    // Compared with undefined because 0 would be a valid code, which a plain test for truth would
    // refuse.
    if (code === undefined) throw new IllegalOperationError();
    return code;
  };
  // The method is added to the object with the texts, so that callers need a single import for
  // both uses.
  return Object.assign(constants(name, texts), { toNative });
}

/**
 * For example, toNative("one") returns WContext3DBlendFactor.ONE.
 */
export const Context3DBlendFactor = enumeration(
  "zovir.display3D::Context3DBlendFactor",
  {
    ONE: "one",
    ZERO: "zero",
    SOURCE_ALPHA: "sourceAlpha",
    SOURCE_COLOR: "sourceColor",
    ONE_MINUS_SOURCE_ALPHA: "oneMinusSourceAlpha",
    ONE_MINUS_SOURCE_COLOR: "oneMinusSourceColor",
    DESTINATION_ALPHA: "destinationAlpha",
    DESTINATION_COLOR: "destinationColor",
    ONE_MINUS_DESTINATION_ALPHA: "oneMinusDestinationAlpha",
    ONE_MINUS_DESTINATION_COLOR: "oneMinusDestinationColor",
  },
  WContext3DBlendFactor,
);

export const Context3DBlendEquation = enumeration(
  "zovir.display3D::Context3DBlendEquation",
  {
    ADD: "add",
    SUBTRACT: "subtract",
    REVERSE_SUBTRACT: "reverseSubtract",
    MIN: "min",
    MAX: "max",
  },
  WContext3DBlendEquation,
);

export const Context3DBufferUsage = enumeration(
  "zovir.display3D::Context3DBufferUsage",
  {
    STATIC_DRAW: "staticDraw",
    DYNAMIC_DRAW: "dynamicDraw",
  },
  WContext3DBufferUsage,
);

/**
 * Texts are in camel case while keys have underscores: "lessEqual" is found, "LESS_EQUAL" is not.
 */
export const Context3DCompareMode = enumeration(
  "zovir.display3D::Context3DCompareMode",
  {
    ALWAYS: "always",
    NEVER: "never",
    LESS: "less",
    LESS_EQUAL: "lessEqual",
    EQUAL: "equal",
    GREATER_EQUAL: "greaterEqual",
    GREATER: "greater",
    NOT_EQUAL: "notEqual",
  },
  WContext3DCompareMode,
);

/**
 * Doing without mip levels is a choice with its own text: "mipnone" must be passed, as null is
 * refused.
 */
export const Context3DMipFilter = enumeration(
  "zovir.display3D::Context3DMipFilter",
  {
    MIPNONE: "mipnone",
    MIPNEAREST: "mipnearest",
    MIPLINEAR: "miplinear",
  },
  WContext3DMipFilter,
);

export const Context3DProfile = enumeration(
  "zovir.display3D::Context3DProfile",
  {
    BASELINE: "baseline",
    BASELINE_CONSTRAINED: "baselineConstrained",
    BASELINE_EXTENDED: "baselineExtended",
    STANDARD: "standard",
    STANDARD_CONSTRAINED: "standardConstrained",
    STANDARD_EXTENDED: "standardExtended",
  },
  WContext3DProfile,
);

export const Context3DProgramType = enumeration(
  "zovir.display3D::Context3DProgramType",
  {
    VERTEX: "vertex",
    FRAGMENT: "fragment",
  },
  WContext3DProgramType,
);

/**
 * Two pairs differ only in their ending, Saturate or Wrap. A bare "increment" or "decrement" is
 * therefore no valid text.
 */
export const Context3DStencilAction = enumeration(
  "zovir.display3D::Context3DStencilAction",
  {
    KEEP: "keep",
    ZERO: "zero",
    INCREMENT_SATURATE: "incrementSaturate",
    DECREMENT_SATURATE: "decrementSaturate",
    INVERT: "invert",
    INCREMENT_WRAP: "incrementWrap",
    DECREMENT_WRAP: "decrementWrap",
    SET: "set",
  },
  WContext3DStencilAction,
);

export const Context3DTextureFilter = enumeration(
  "zovir.display3D::Context3DTextureFilter",
  {
    NEAREST: "nearest",
    LINEAR: "linear",
    ANISOTROPIC2X: "anisotropic2x",
    ANISOTROPIC4X: "anisotropic4x",
    ANISOTROPIC8X: "anisotropic8x",
    ANISOTROPIC16X: "anisotropic16x",
  },
  WContext3DTextureFilter,
);

/**
 * The packed formats carry their bit counts in the text but not in the key: BGR_PACKED is
 * "bgrPacked565" and BGRA_PACKED is "bgraPacked4444". The text without the digits is refused.
 */
export const Context3DTextureFormat = enumeration(
  "zovir.display3D::Context3DTextureFormat",
  {
    BGRA: "bgra",
    RGBA_HALF_FLOAT: "rgbaHalfFloat",
    COMPRESSED: "compressed",
    COMPRESSED_ALPHA: "compressedAlpha",
    BGR_PACKED: "bgrPacked565",
    BGRA_PACKED: "bgraPacked4444",
  },
  WContext3DTextureFormat,
);

/**
 * "none" is a member like the others and has a code, so it has to be given as a text and not as
 * null.
 */
export const Context3DTriangleFace = enumeration(
  "zovir.display3D::Context3DTriangleFace",
  {
    NONE: "none",
    BACK: "back",
    FRONT: "front",
    FRONT_AND_BACK: "frontAndBack",
  },
  WContext3DTriangleFace,
);

/**
 * The underscore of the keys is absent from the texts: FLOAT_2 stands for "float2".
 */
export const Context3DVertexBufferFormat = enumeration(
  "zovir.display3D::Context3DVertexBufferFormat",
  {
    BYTES_4: "bytes4",
    FLOAT_1: "float1",
    FLOAT_2: "float2",
    FLOAT_3: "float3",
    FLOAT_4: "float4",
  },
  WContext3DVertexBufferFormat,
);

/**
 * Unlike the other tables, the mixed modes keep underscores in their texts. "clampURepeatV" would
 * not be found.
 */
export const Context3DWrapMode = enumeration(
  "zovir.display3D::Context3DWrapMode",
  {
    CLAMP: "clamp",
    REPEAT: "repeat",
    CLAMP_U_REPEAT_V: "clamp_u_repeat_v",
    REPEAT_U_CLAMP_V: "repeat_u_clamp_v",
  },
  WContext3DWrapMode,
);
