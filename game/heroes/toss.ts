import type { CharacterHero } from "./CharacterHero";

/** Something throws him up, at so many metres per second: he forgets what he was told. */
export function toss(hero: CharacterHero, velocityX: number, velocityY: number): void {
  hero.order(null);
  hero.state = "fly";
  hero.scaleX = Math.sign(velocityX) || hero.scaleX;
  // Who stands firm would not move.
  hero.aBody?.hold(false);
  hero.setVelocity(velocityX, velocityY);
}
