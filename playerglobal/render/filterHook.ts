import type { Point } from "../display/geometry/Point";
import type { BitmapFilter } from "../filters/BitmapFilter";
import type { WFilterManager } from "../filters/WFilterManager";

export interface NoiseSettings {
  randomSeed: number;
  /** Values of each channel lie between these. */
  low: number;
  high: number;
  /** Sum of channel numbers. */
  channelOptions: number;
  grayScale: boolean;
  transparent: boolean;
}

export interface PerlinNoiseSettings {
  baseX: number;
  baseY: number;
  numOctaves: number;
  randomSeed: number;
  stitch: boolean;
  fractalNoise: boolean;
  channelOptions: number;
  grayScale: boolean;
  /** One for each octave. */
  offsets: readonly Point[] | null;
}

/** What the renderer needs of the filters, which build on it. */
interface FilterHook {
  /** The maker of runtime filters for a version of the GPU interface, 1 or 2. */
  createManager(version: number): WFilterManager;
  /** A shared filter with that matrix. */
  colorMatrix(matrix: number[]): BitmapFilter;
  /** A shared filter with those settings. */
  noise(settings: NoiseSettings): BitmapFilter;
  /** The filter made before, or a new one at first, with those settings. */
  perlinNoise(made: BitmapFilter | null, settings: PerlinNoiseSettings): BitmapFilter;
}
/** Empty where no filters were loaded: asking a context for its filter manager then throws. */
export const filterHook: { current: FilterHook | null } = { current: null };
