/*
 * Defines the named values that programs pass to and read from the display classes, with a few
 * sets for the desktop and data packages. Nearly all are built by `constants` from a qualified
 * name and a table of values; the last is a class written out by hand, because its constructor has
 * to throw. The modules hold no state, but loading this one registers that class. The values
 * themselves are what gets compared and stored, so changing the spelling of one breaks whoever
 * uses the plain string or number.
 */
import { AS3Object } from "../kernel/AS3Object";
import { constants } from "../kernel/constants";
import { Error } from "../kernel/errors/Error";
import { register } from "../kernel/register";

export const ActionScriptVersion = constants("zovir.display::ActionScriptVersion", {
  ACTIONSCRIPT2: 2,
  ACTIONSCRIPT3: 3,
});

/**
 * Each channel is a bit of its own, so channels can be joined in one number: RED | BLUE is 5, and
 * 5 & GREEN is 0.
 */
export const BitmapDataChannel = constants("zovir.display::BitmapDataChannel", {
  RED: 1,
  GREEN: 2,
  BLUE: 4,
  ALPHA: 8,
});

export const BitmapEncodingColorSpace = constants("zovir.display::BitmapEncodingColorSpace", {
  COLORSPACE_4_2_0: "4:2:0",
  COLORSPACE_4_2_2: "4:2:2",
  COLORSPACE_4_4_4: "4:4:4",
  COLORSPACE_AUTO: "auto",
});

/**
 * The values follow the names in camel case, so ALPHA_RGB is "alphaRgb", with a small "gb".
 * `InterpolationMethod` spells it differently.
 */
export const BlendMode = constants("zovir.display::BlendMode", {
  NORMAL: "normal",
  LAYER: "layer",
  MULTIPLY: "multiply",
  SCREEN: "screen",
  LIGHTEN: "lighten",
  DARKEN: "darken",
  ADD: "add",
  SUBTRACT: "subtract",
  DIFFERENCE: "difference",
  INVERT: "invert",
  OVERLAY: "overlay",
  HARDLIGHT: "hardlight",
  ALPHA: "alpha",
  ERASE: "erase",
  SHADER: "shader",
  DISABLED: "disabled",
  INTERSECT_INTERCHANGE: "intersectInterchange",
  ALPHA_RGB: "alphaRgb",
  ERASE_RGB: "eraseRgb",
  XOR: "xor",
});

/**
 * NONE is the string "none", not null, so a test for a missing value does not catch it.
 */
export const CapsStyle = constants("zovir.display::CapsStyle", {
  ROUND: "round",
  NONE: "none",
  SQUARE: "square",
});

export const ColorCorrection = constants("zovir.display::ColorCorrection", {
  DEFAULT: "default",
  ON: "on",
  OFF: "off",
});

/**
 * These answers are not values of `ColorCorrection`: "defaultOn" is not equal to "on", and the two
 * sets can't be compared directly.
 */
export const ColorCorrectionSupport = constants("zovir.display::ColorCorrectionSupport", {
  UNSUPPORTED: "unsupported",
  DEFAULT_ON: "defaultOn",
  DEFAULT_OFF: "defaultOff",
});

export const FocusDirection = constants("zovir.display::FocusDirection", {
  TOP: "top",
  BOTTOM: "bottom",
  NONE: "none",
});

export const GradientType = constants("zovir.display::GradientType", {
  LINEAR: "linear",
  RADIAL: "radial",
});

/**
 * The second value ends in capitals, "linearRGB". Deriving it from the name in camel case would
 * give a string that does not match.
 */
export const InterpolationMethod = constants("zovir.display::InterpolationMethod", {
  RGB: "rgb",
  LINEAR_RGB: "linearRGB",
});

export const JointStyle = constants("zovir.display::JointStyle", {
  ROUND: "round",
  BEVEL: "bevel",
  MITER: "miter",
});

export const LineScaleMode = constants("zovir.display::LineScaleMode", {
  NORMAL: "normal",
  NONE: "none",
  HORIZONTAL: "horizontal",
  VERTICAL: "vertical",
});

/**
 * The value "normal" also occurs in `NativeWindowType`, `StageDisplayState` and other sets. The
 * string alone does not tell which set it came from.
 */
export const NativeWindowDisplayState = constants("zovir.display::NativeWindowDisplayState", {
  NORMAL: "normal",
  MAXIMIZED: "maximized",
  MINIMIZED: "minimized",
});

export const NativeWindowRenderMode = constants("zovir.display::NativeWindowRenderMode", {
  AUTO: "auto",
  CPU: "cpu",
  DIRECT: "direct",
  GPU: "gpu",
});

/**
 * Corners join the letters of two edges, the vertical one first: TOP_LEFT is "TL", never "LT".
 */
export const NativeWindowResize = constants("zovir.display::NativeWindowResize", {
  TOP: "T",
  LEFT: "L",
  BOTTOM: "B",
  RIGHT: "R",
  TOP_LEFT: "TL",
  TOP_RIGHT: "TR",
  BOTTOM_LEFT: "BL",
  BOTTOM_RIGHT: "BR",
  NONE: "",
});

export const NativeWindowSystemChrome = constants("zovir.display::NativeWindowSystemChrome", {
  NONE: "none",
  STANDARD: "standard",
  ALTERNATE: "alternate",
});

export const NativeWindowType = constants("zovir.display::NativeWindowType", {
  NORMAL: "normal",
  LIGHTWEIGHT: "lightweight",
  UTILITY: "utility",
});

export const PixelSnapping = constants("zovir.display::PixelSnapping", {
  ALWAYS: "always",
  AUTO: "auto",
  NEVER: "never",
});

export const RenderingMode = constants("zovir.display::RenderingMode", {
  AUTO: "auto",
  SPEED: "speed",
  QUALITY: "quality",
});

/**
 * The strings for edges and corners equal those of `NativeWindowResize`, but this set has no NONE.
 */
export const StageAlign = constants("zovir.display::StageAlign", {
  TOP: "T",
  LEFT: "L",
  BOTTOM: "B",
  RIGHT: "R",
  TOP_LEFT: "TL",
  TOP_RIGHT: "TR",
  BOTTOM_LEFT: "BL",
  BOTTOM_RIGHT: "BR",
});

/**
 * The first two values equal those of `StageOrientation`; "any" exists here alone and is no
 * orientation.
 */
export const StageAspectRatio = constants("zovir.display::StageAspectRatio", {
  PORTRAIT: "portrait",
  LANDSCAPE: "landscape",
  ANY: "any",
});

export const StageBatch = constants("zovir.display::StageBatch", {
  DISABLE: "disable",
  LOW: "low",
  MEDIUM: "medium",
  HIGH: "high",
  BEST: "best",
});

/** When the page is kept from scrolling: never, where the program uses the input, or always. */
export const StageBrowserScroll = constants("zovir.display::StageBrowserScroll", {
  NORMAL: "normal",
  INTERACTIVE_ONLY: "interactiveOnly",
  DISABLED: "disabled",
});

export const StageDisplayState = constants("zovir.display::StageDisplayState", {
  FULL_SCREEN: "fullScreen",
  FULL_SCREEN_INTERACTIVE: "fullScreenInteractive",
  NORMAL: "normal",
});

export const StageOrientation = constants("zovir.display::StageOrientation", {
  LANDSCAPE: "landscape",
  PORTRAIT: "portrait",
});

/**
 * The names of the finer levels do not lead to their values: HIGH_8X8 is "8x8", without "high".
 * Look a value up here instead of building it from the name.
 */
export const StageQuality = constants("zovir.display::StageQuality", {
  LOW: "low",
  MEDIUM: "medium",
  HIGH: "high",
  BEST: "best",
  HIGH_8X8: "8x8",
  HIGH_8X8_LINEAR: "8x8linear",
  HIGH_16X16: "16x16",
  HIGH_16X16_LINEAR: "16x16linear",
});

export const StageScaleMode = constants("zovir.display::StageScaleMode", {
  SHOW_ALL: "showAll",
  EXACT_FIT: "exactFit",
  NO_BORDER: "noBorder",
  NO_SCALE: "noScale",
  /** One unit of the stage is one pixel of the page. */
  AUTO_SCALE: "autoScale",
});

/**
 * Each value is the number in its name, so versions can be compared by size: ZOVIR9 < ZOVIR10
 * holds, which it would not for the strings "9" and "10".
 */
export const SWFVersion = constants("zovir.display::SWFVersion", {
  ZOVIR1: 1,
  ZOVIR2: 2,
  ZOVIR3: 3,
  ZOVIR4: 4,
  ZOVIR5: 5,
  ZOVIR6: 6,
  ZOVIR7: 7,
  ZOVIR8: 8,
  ZOVIR9: 9,
  ZOVIR10: 10,
  ZOVIR11: 11,
  ZOVIR12: 12,
});

export const TriangleCulling = constants("zovir.display::TriangleCulling", {
  NONE: "none",
  POSITIVE: "positive",
  NEGATIVE: "negative",
});

/**
 * From here on the qualified names leave the display package. The name given to `constants`
 * decides the package, not the folder of the file.
 */
export const ClipboardFormats = constants("zovir.desktop::ClipboardFormats", {
  BITMAP_FORMAT: "air:bitmap",
  FILE_LIST_FORMAT: "air:file list",
  FILE_PROMISE_LIST_FORMAT: "air:file promise list",
  HTML_FORMAT: "air:html",
  RICH_TEXT_FORMAT: "air:rtf",
  TEXT_FORMAT: "air:text",
  URL_FORMAT: "air:url",
});

export const SQLCollationType = constants("zovir.data::SQLCollationType", {
  BINARY: "binary",
  NO_CASE: "noCase",
});

export const SQLColumnNameStyle = constants("zovir.data::SQLColumnNameStyle", {
  DEFAULT: "default",
  LONG: "long",
  SHORT: "short",
});

/** The only one of these classes that refuses to be constructed. */
export class ClipboardTransferMode extends AS3Object {
  /**
   * The values are static, so they can be read although no instance can be made.
   */
  static readonly CLONE_ONLY = "cloneOnly";
  static readonly CLONE_PREFERRED = "clonePreferred";
  static readonly ORIGINAL_ONLY = "originalOnly";
  static readonly ORIGINAL_PREFERRED = "originalPreferred";

  /**
   * Runs as soon as the class is defined, so the class is registered without anyone constructing
   * it.
   */
  static {
    register(ClipboardTransferMode, "zovir.desktop::ClipboardTransferMode");
  }

  constructor() {
    // TypeScript demands this call in a derived class, even though the constructor always ends in
    // the throw.
    super();
    // This is the kernel's `Error`, imported above, which hides the global one in this module.
    throw new Error("Abstract class Error");
  }
}
