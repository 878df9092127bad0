/*
 * Carries a settings object to the runtime filter that is made on the first `__init`. The object
 * is passed by reference, also to clones, so changing it in place affects them too.
 */
import { register } from "../kernel/register";
import type { PerlinNoiseSettings } from "../render/filterHook";
import type { WebGLContext2D } from "../render/WebGLContext2D";
import { BitmapFilter } from "./BitmapFilter";
import type { WPerlinNoiseFilter } from "./WPerlinNoiseFilter";

/** Fills bitmaps with clouds. */
export class PerlinNoiseFilter extends BitmapFilter {
  declare __wfilter: WPerlinNoiseFilter | null;
  override __replaceContent = true;

  static {
    register(this, "zovir.__native.filters.extensions::PerlinNoiseFilter");
  }

  constructor(public settings: PerlinNoiseSettings) {
    super();
  }

  override clone(): BitmapFilter {
    return new PerlinNoiseFilter(this.settings);
  }

  override __init(ctx: WebGLContext2D): void {
    this.__wfilter ??= ctx.filterManager().createPerlinNoiseFilter();
    this.__wfilter.settings = this.settings;
  }

  override __getHash(): string {
    // Values are joined in the order of the object's keys, so equal settings built in another
    // order hash differently.
    return this.__fixedHash ?? Object.values(this.settings).join();
  }
}
