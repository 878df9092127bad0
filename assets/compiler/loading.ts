import type { Character } from "./characters/Character";

export type Symbols = Readonly<Record<string, Character>>;

/** How modules are loaded. Who makes libraries again and again loads only what has changed. */
export const loading = {
  library: (name: string): Promise<{ symbols: Symbols }> => import(`../libraries/${name}/index.ts`),
  /** The one that is being loaded, as far as that is known. */
  module: "",
};
