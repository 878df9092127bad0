export { BitmapFilter } from "../../filters/BitmapFilter";
export { BlurFilter } from "../../filters/BlurFilter";
export { BitmapFilterQuality, BitmapFilterType } from "../../filters/constants";
export { DropShadowFilter } from "../../filters/DropShadowFilter";
export { GlowFilter } from "../../filters/GlowFilter";
