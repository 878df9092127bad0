import { existsSync, readFileSync } from "node:fs";
import { join } from "node:path";
import order1 from "../../assets/levels/part1/order.json";
import order2 from "../../assets/levels/part2/order.json";
import type { Step } from "./LevelPlayer";

/** How a level is played, in `routes/` under its name. One without such a file is a comic. */
export interface Routes {
  readonly route: readonly Step[];
  /** Ways round its idea: their last step must not win. */
  readonly wrongWays?: Readonly<Record<string, readonly Step[]>>;
}

/** In the order of the story, comics too. */
export const levelsOf = (part: number): string[] => Object.keys(part === 1 ? order1 : order2);

/** Its number in its part's story, comics too. */
export const placeOf = (level: string): number =>
  1 + Math.max(...[1, 2].map((part) => levelsOf(part).indexOf(level)));

export function routesOf(level: string): Routes {
  const file = join(import.meta.dirname, "routes", `${level}.json`);
  return existsSync(file) ? JSON.parse(readFileSync(file, "utf8")) : { route: [] };
}
