/*
 * Gives one factory class a runtime name of its own and two more names for the managers of both
 * WebGL versions, then makes filters on demand. Every `create` method returns a new filter without
 * parameters, and the manager has no fields, so nothing is shared between two results. The caller
 * must fill in the parameters before the filter's setup runs, because setup reads them directly.
 */
import { define } from "../kernel/definitions";
import { register } from "../kernel/register";
import { WShaderFilter } from "./kernels/WShaderFilter";
import { WColorMatrixFilter } from "./pixels/WColorMatrixFilter";
import { WConvolutionFilter } from "./pixels/WConvolutionFilter";
import { WDisplacementMapFilter } from "./pixels/WDisplacementMapFilter";
import { WYUVToRGBFilter, WYUVYToRGBAFilter } from "./pixels/YUVFilters";
import { WBevelFilter } from "./rims/WBevelFilter";
import { WGradientBevelFilter } from "./rims/WGradientBevelFilter";
import { WGradientGlowFilter } from "./rims/WGradientGlowFilter";
import { WBlurFilter } from "./WBlurFilter";
import { WDropShadowFilter } from "./WDropShadowFilter";
import { WGlowFilter } from "./WGlowFilter";
import { WNoiseFilter } from "./WNoiseFilter";
import { WPerlinNoiseFilter } from "./WPerlinNoiseFilter";

/** Makes the runtime filter of each kind; the public filter then sets its parameters. */
export class WFilterManager {
  /**
   * Runs once, when the module is evaluated, so importing it is enough to name the class.
   */
  static {
    const native = "zovir.__native.filters";
    register(this, `${native}::WFilterManager`, { plain: true });
    // Both names stand for this same class, so the choice of WebGL version makes no difference to
    // the filters made.
    define(`${native}.webgl.webgl20::WGL20FilterManager`, this);
    define(`${native}.webgl.webgl10::WGL10FilterManager`, this);
  }

  createBlurFilter(): WBlurFilter {
    return new WBlurFilter();
  }
  createDropShadowFilter(): WDropShadowFilter {
    return new WDropShadowFilter();
  }
  createGlowFilter(): WGlowFilter {
    return new WGlowFilter();
  }
  createBevelFilter(): WBevelFilter {
    return new WBevelFilter();
  }
  createColorMatrixFilter(): WColorMatrixFilter {
    return new WColorMatrixFilter();
  }
  createConvolutionFilter(): WConvolutionFilter {
    return new WConvolutionFilter();
  }
  createDisplacementMapFilter(): WDisplacementMapFilter {
    return new WDisplacementMapFilter();
  }
  createGradientBevelFilter(): WGradientBevelFilter {
    return new WGradientBevelFilter();
  }
  createGradientGlowFilter(): WGradientGlowFilter {
    return new WGradientGlowFilter();
  }
  createNoiseFilter(): WNoiseFilter {
    return new WNoiseFilter();
  }
  /**
   * This filter reads `settings`, not `parameters`. It builds its shader text and constants in its
   * first setup and rebuilds the text only when the number of octaves or layers changes, so one
   * kept filter saves that work.
   */
  createPerlinNoiseFilter(): WPerlinNoiseFilter {
    return new WPerlinNoiseFilter();
  }
  createShaderFilter(): WShaderFilter {
    return new WShaderFilter();
  }
  createYUVToRGBFilter(): WYUVToRGBFilter {
    return new WYUVToRGBFilter();
  }
  createYUVYToRGBAFilter(): WYUVYToRGBAFilter {
    return new WYUVYToRGBAFilter();
  }
}
