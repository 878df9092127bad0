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

type Texts<K extends string> = Readonly<Record<K, string>>;

/** Texts that programs use for the codes of the device. */
function enumeration<K extends string, const T extends Texts<K>>(
  name: string,
  codes: Readonly<Record<K, number>>,
  texts: T,
) {
  const byText = new Map(
    Object.entries<string>(texts).map(([key, text]) => [text, codes[key as K]]),
  );
  const toNative = (value: unknown): number => {
    const code = byText.get(value as string);
    if (code === undefined) throw new IllegalOperationError();
    return code;
  };
  return Object.assign(constants(`zovir.display3D::${name}`, texts), { toNative });
}

export const Context3DBlendFactor = enumeration("Context3DBlendFactor", WContext3DBlendFactor, {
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
});

export const Context3DBlendEquation = enumeration(
  "Context3DBlendEquation",
  WContext3DBlendEquation,
  {
    ADD: "add",
    SUBTRACT: "subtract",
    REVERSE_SUBTRACT: "reverseSubtract",
    MIN: "min",
    MAX: "max",
  },
);

export const Context3DBufferUsage = enumeration("Context3DBufferUsage", WContext3DBufferUsage, {
  STATIC_DRAW: "staticDraw",
  DYNAMIC_DRAW: "dynamicDraw",
});

export const Context3DCompareMode = enumeration("Context3DCompareMode", WContext3DCompareMode, {
  ALWAYS: "always",
  NEVER: "never",
  LESS: "less",
  LESS_EQUAL: "lessEqual",
  EQUAL: "equal",
  GREATER_EQUAL: "greaterEqual",
  GREATER: "greater",
  NOT_EQUAL: "notEqual",
});

export const Context3DMipFilter = enumeration("Context3DMipFilter", WContext3DMipFilter, {
  MIPNONE: "mipnone",
  MIPNEAREST: "mipnearest",
  MIPLINEAR: "miplinear",
});

export const Context3DProfile = enumeration("Context3DProfile", WContext3DProfile, {
  BASELINE: "baseline",
  BASELINE_CONSTRAINED: "baselineConstrained",
  BASELINE_EXTENDED: "baselineExtended",
  STANDARD: "standard",
  STANDARD_CONSTRAINED: "standardConstrained",
  STANDARD_EXTENDED: "standardExtended",
});

export const Context3DProgramType = enumeration("Context3DProgramType", WContext3DProgramType, {
  VERTEX: "vertex",
  FRAGMENT: "fragment",
});

export const Context3DStencilAction = enumeration(
  "Context3DStencilAction",
  WContext3DStencilAction,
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
);

export const Context3DTextureFilter = enumeration(
  "Context3DTextureFilter",
  WContext3DTextureFilter,
  {
    NEAREST: "nearest",
    LINEAR: "linear",
    ANISOTROPIC2X: "anisotropic2x",
    ANISOTROPIC4X: "anisotropic4x",
    ANISOTROPIC8X: "anisotropic8x",
    ANISOTROPIC16X: "anisotropic16x",
  },
);

export const Context3DTextureFormat = enumeration(
  "Context3DTextureFormat",
  WContext3DTextureFormat,
  {
    BGRA: "bgra",
    RGBA_HALF_FLOAT: "rgbaHalfFloat",
    COMPRESSED: "compressed",
    COMPRESSED_ALPHA: "compressedAlpha",
    BGR_PACKED: "bgrPacked565",
    BGRA_PACKED: "bgraPacked4444",
  },
);

export const Context3DTriangleFace = enumeration("Context3DTriangleFace", WContext3DTriangleFace, {
  NONE: "none",
  BACK: "back",
  FRONT: "front",
  FRONT_AND_BACK: "frontAndBack",
});

export const Context3DVertexBufferFormat = enumeration(
  "Context3DVertexBufferFormat",
  WContext3DVertexBufferFormat,
  {
    BYTES_4: "bytes4",
    FLOAT_1: "float1",
    FLOAT_2: "float2",
    FLOAT_3: "float3",
    FLOAT_4: "float4",
  },
);

export const Context3DWrapMode = enumeration("Context3DWrapMode", WContext3DWrapMode, {
  CLAMP: "clamp",
  REPEAT: "repeat",
  CLAMP_U_REPEAT_V: "clamp_u_repeat_v",
  REPEAT_U_CLAMP_V: "repeat_u_clamp_v",
});
