import type { CharacterHero } from "./CharacterHero";

/** Something throws the hero up, at so many metres per second: he forgets what he was told. */
export function toss(hero: CharacterHero, velocityX: number, velocityY: number): void {
  hero.order(null);
  hero.state = "fly";
  hero.scaleX = Math.sign(velocityX) || hero.scaleX;
  // A hero who stands firm would not move.
  hero.aBody?.hold(false);
  hero.setVelocity(velocityX, velocityY);
}
