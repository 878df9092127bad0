import { Cor } from "./Cor";

/** What a thumb needs, in pixels of the page. */
const THUMB = 44;

/** The same in units of the game, at the size in which the page shows it now. */
export function thumb(): number {
  return THUMB / Cor.gamepadScale;
}
