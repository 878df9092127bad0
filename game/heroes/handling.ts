import { Point } from "zovir/geom";
import { PhysicsSwitcher } from "../elements/PhysicsSwitcher";
import type { PhysicsMovie } from "../physics/PhysicsMovie";
import type { CharacterHero } from "./CharacterHero";
import { WUMBA_MINI } from "./traits";
import { canGetTo } from "./ways";

/** So far before him is what he has in his hands, in pixels: his pictures are drawn for that. */
export const REACH = 20;
/** The part of the way to there that he goes in a frame. */
const PACE = 0.4;
/** In pixels: beside a ladder he has his place, and on its rungs he is seen. */
const ONTO_LADDER = 9;
/** Aimed nearly straight up, it may stay on its side. */
const ASIDE = 0.25;
/** In pixels: nearer things are neither before nor behind him. */
const BESIDE = 8;

/** In pixels, from the middle of a lever: there it does not hide him. */
const OUT = 28;

/** He pulls a lever; it gives at once. */
export function pullLever(hero: CharacterHero, lever: PhysicsMovie): void {
  hero.lever = lever;
  const side = lever.x - hero.x;
  if (Math.abs(side) > BESIDE) hero.scaleX = Math.sign(side);
  hero.showAnimation("lever");
}

/** A lever in front of friends would hide the small one: when he has pulled it he goes to its side. */
export function comeOutBehind(hero: CharacterHero): void {
  const { classS, lever, plan, scaleX, x, y } = hero;
  const isHidden = lever instanceof PhysicsSwitcher && lever.inFront && classS === WUMBA_MINI;
  if (!isHidden || plan || Math.abs(lever.x - x) > REACH) return;
  const place = new Point(lever.x - scaleX * OUT, y);
  if (canGetTo(hero, place.x, y + hero.radius)) {
    hero.order({ do: "go", to: place }, hero);
  }
}

/**
 * Who comes to a thing stands right at it. To get hold of it he steps back as far as his arms are long, on
 * the side from which it is to fly. Only his picture does: nobody falls off a ledge by it.
 */
export function standBehind(hero: CharacterHero): void {
  const { in_mc: picture } = hero.myMC;
  const arrow = hero.state === "throwing" ? hero.throw_mc : null;
  const thing = arrow ?? (hero.shownAnimation === "lever" ? hero.lever : null);
  const way = arrow?.way ?? 0;
  if (way * hero.scaleX < -ASIDE) {
    hero.scaleX = -hero.scaleX;
    picture.x = -picture.x;
  }
  const rest = hero.shownAnimation === "climb" ? ONTO_LADDER : 0;
  const place = thing ? (thing.x - hero.x) * hero.scaleX - REACH : rest;
  const isThere = Math.abs(place - picture.x) < 0.5;
  picture.x = isThere ? place : picture.x + (place - picture.x) * PACE;
}
