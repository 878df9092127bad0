import { definition } from "../kernel/definitions";
import { filterHook } from "../render/filterHook";
import { decoders } from "../swf/decoders";
import type { BitmapFilter } from "./BitmapFilter";
import { WFilterManager } from "./WFilterManager";

filterHook.current = {
  createManager: () => new WFilterManager(),
  noise: null,
  perlinNoise: null,
};

type FilterClass = new (...args: readonly unknown[]) => BitmapFilter;

decoders.filter = (name, args) => {
  const Kind = definition(`zovir.filters::${name}`) as FilterClass | null;
  return Kind === null ? null : new Kind(...args);
};
