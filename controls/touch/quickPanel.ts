/** The runtime's buttons at the side of the stage. */
export interface QuickPanel {
  /** "left" or "right". */
  readonly align: string;
  /** The panel is open. */
  readonly showed: boolean;
  /** The player has silenced the whole page there. The stage tells of a change with "muteChange". */
  isMuted: boolean;
  on(type: string, handler: () => void): void;
}

/** Null where the runtime has none. */
export function quickPanel(): QuickPanel | null {
  const { asc } = globalThis as { asc?: { panel?: { ASCPanel?: { instance?: QuickPanel } } } };
  return asc?.panel?.ASCPanel?.instance ?? null;
}
