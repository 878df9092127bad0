import type { Stage } from "./Stage";

/** The one stage, for the files that `Stage` itself is built on. */
export const currentStage: { current: Stage | null } = { current: null };
