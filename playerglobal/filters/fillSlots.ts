/*
 * Connects the renderer and the file decoder to the filters by filling two shared slots,
 * `filterHook.current` and `decoders.filter`, as the module is evaluated. It has to be imported
 * before either slot is used.
 */
import { definition } from "../kernel/definitions";
import { filterHook } from "../render/filterHook";
import { decoders } from "../swf/decoders";
import type { BitmapFilter } from "./BitmapFilter";
import { NoiseFilter } from "./NoiseFilter";
import { PerlinNoiseFilter } from "./PerlinNoiseFilter";
import { ColorMatrixFilter } from "./pixels/ColorMatrixFilter";
import { WFilterManager } from "./WFilterManager";

/**
 * One object serves all calls and is overwritten by each, so a result holds only until the next
 * call.
 */
const colorMatrix = new ColorMatrixFilter();
const noise = new NoiseFilter();

filterHook.current = {
  createManager: () => new WFilterManager(),
  colorMatrix: (matrix) => Object.assign(colorMatrix, { matrix }),
  noise: (settings) => Object.assign(noise, settings),
  perlinNoise(made, settings) {
    // A filter made earlier is reused with new settings; anything else is replaced by a new one.
    if (!(made instanceof PerlinNoiseFilter)) return new PerlinNoiseFilter(settings);
    made.settings = settings;
    return made;
  },
};

type FilterClass = new (...args: readonly unknown[]) => BitmapFilter;

decoders.filter = (name, args) => {
  const Kind = definition(`zovir.filters::${name}`) as FilterClass | null;
  // An unknown name gives null, not an error.
  return Kind === null ? null : new Kind(...args);
};
