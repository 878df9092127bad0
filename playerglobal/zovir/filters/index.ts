export { BitmapFilter } from "../../filters/BitmapFilter";
export { BlurFilter } from "../../filters/BlurFilter";
export { BitmapFilterQuality, BitmapFilterType } from "../../filters/constants";
export { DropShadowFilter } from "../../filters/DropShadowFilter";
export { GlowFilter } from "../../filters/GlowFilter";
export { ShaderFilter } from "../../filters/kernels/ShaderFilter";
export { NoiseFilter } from "../../filters/NoiseFilter";
export { ColorMatrixFilter } from "../../filters/pixels/ColorMatrixFilter";
export { ConvolutionFilter } from "../../filters/pixels/ConvolutionFilter";
export {
  DisplacementMapFilter,
  DisplacementMapFilterMode,
} from "../../filters/pixels/DisplacementMapFilter";
export { BevelFilter } from "../../filters/rims/BevelFilter";
export { GradientBevelFilter } from "../../filters/rims/GradientBevelFilter";
export { GradientGlowFilter } from "../../filters/rims/GradientGlowFilter";
