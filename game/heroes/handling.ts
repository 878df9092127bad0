import type { CharacterHero } from "./CharacterHero";

/** So far before him is what he has in his hands, in pixels: his pictures are drawn for that. */
export const REACH = 20;
/** The part of the way to there that he goes in a frame. */
const PACE = 0.4;
/** In pixels: beside a ladder he has his place, and on its rungs he is seen. */
const ONTO_LADDER = 9;
/** Aimed nearly straight up, it may stay on its side. */
const ASIDE = 0.25;

/** He pulls it, or it stands in front of him and would hide him. */
const isAtLever = ({ isStanding, lever, shownAnimation, x }: CharacterHero): boolean =>
  shownAnimation === "lever" || (isStanding && !!lever?.inFront && Math.abs(lever.x - x) < REACH);

/**
 * Who comes to a thing stands right at it. To get hold of it he steps back as far as his arms are long, on
 * the side from which it is to fly. Only his picture does: nobody falls off a ledge by it.
 */
export function standBehind(hero: CharacterHero): void {
  const { in_mc: picture } = hero.myMC;
  const arrow = hero.state === "throwing" ? hero.throw_mc : null;
  const thing = arrow ?? (isAtLever(hero) ? hero.lever : null);
  const way = arrow?.getVector().x ?? 0;
  if (way * hero.scaleX < -ASIDE) {
    hero.scaleX = -hero.scaleX;
    picture.x = -picture.x;
  }
  const rest = hero.shownAnimation === "climb" ? ONTO_LADDER : 0;
  const place = thing ? (thing.x - hero.x) * hero.scaleX - REACH : rest;
  const isThere = Math.abs(place - picture.x) < 0.5;
  picture.x = isThere ? place : picture.x + (place - picture.x) * PACE;
}
