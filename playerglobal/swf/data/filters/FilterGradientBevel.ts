/*
 * Reuses the gradient glow record, reading and writing included; the registered name, the public
 * filter's name and the cloned class differ.
 */
import { register } from "../../../kernel/register";
import { FilterGradientGlow } from "./FilterGradientGlow";

export class FilterGradientBevel extends FilterGradientGlow {
  static {
    register(this, "zovir.__native.format.swf.data.filters::FilterGradientBevel", { plain: true });
  }

  override get filterName(): string {
    return "GradientBevelFilter";
  }

  override clone(): FilterGradientBevel {
    return this._copyTo(new FilterGradientBevel(this.id));
  }
}
