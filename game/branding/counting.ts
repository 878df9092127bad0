import { logError } from "zovir/model";
import { settings } from "../settings";

/**
 * A publisher's own counting of plays. An edition attaches its client as `settings.counting`; it need
 * not have all of these. The first four are called only with `settings.skipTracking` off.
 */
export interface Counting {
  /** The game is there. */
  beginGame(): void;
  /** Play was pressed in the menu. */
  Play(): void;
  /** Anything else: "> begin level 12", "throw stone", "wumbaBig jumpUp". */
  alert(event: string): void;
  /** A level was won. */
  endLevel(seconds: number, nothing: null, unit: "seconds to WIN"): void;
  /** For two publishers' own pages. */
  trackTrusk(event: "GameStart" | "LevelComplete" | "GameEnd"): void;
  trackSumbrel(event: "start", flag: boolean): void;
}

const ALWAYS: ReadonlySet<keyof Counting> = new Set(["trackTrusk", "trackSumbrel"]);

/** Tells the client, if there is one. The game goes on when it fails. */
export function count<Name extends keyof Counting>(
  name: Name,
  ...details: Parameters<Counting[Name]>
): void {
  if (settings.skipTracking && !ALWAYS.has(name)) return;
  const client = settings.counting as Record<string, ((...all: unknown[]) => void) | undefined>;
  try {
    client[name]?.(...details);
  } catch (error) {
    logError(`The publisher's "${name}" has failed: ${error}`);
  }
}
