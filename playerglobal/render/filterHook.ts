import type { WFilterManager } from "../filters/WFilterManager";

/** What the renderer needs of the filters, which build on it. */
export interface FilterHook {
  /** The maker of runtime filters for a version of the GPU interface, 1 or 2. */
  createManager(version: number): WFilterManager;
}
/** Empty where no filters were loaded: asking a context for its filter manager then throws. */
export const filterHook: { current: FilterHook | null } = { current: null };
