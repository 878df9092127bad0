import type { BaseGame } from "../sound/BaseGame";

/** Filled by the game object. Without one, sounds are silent and links lead nowhere. */
export const theGame: { current: BaseGame | null } = { current: null };
