import { define } from "../kernel/definitions";
import { register } from "../kernel/register";
import { WBlurFilter } from "./WBlurFilter";
import { WDropShadowFilter } from "./WDropShadowFilter";
import { WGlowFilter } from "./WGlowFilter";

/** Makes the runtime filter of each kind; the public filter then sets its parameters. */
export class WFilterManager {
  static {
    const native = "zovir.__native.filters";
    register(this, `${native}::WFilterManager`, { plain: true });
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
}
