/** The current stage, for the centre of new projections; while there is none they start at (0, 0). */
export const stageSize: {
  current: { readonly stageWidth: number; readonly stageHeight: number } | null;
} = { current: null };
