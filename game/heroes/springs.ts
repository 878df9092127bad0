import { PhysicsTrampoline } from "../elements/PhysicsTrampoline";
import type { CharacterHero } from "./CharacterHero";
import type { Plan } from "./Plan";
import { FARTHEST, floorOf, HIGHEST } from "./ways";

/** In pixels before its nearer end: from there he jumps. */
const RUN_UP = 24;
/** In pixels, from his soles. */
const LEVEL = 40;

/** On foot he would pass it: who is sent up to where no jump leads takes the springboard on his way. */
export function takeSpring(hero: CharacterHero, { hasBounced, task }: Plan): boolean {
  if (task.do !== "go" || hasBounced || !hero.isOnGround) return false;
  const soles = hero.y + hero.radius;
  const side = Math.sign(task.to.x - hero.x);
  const spring = hero.physWorld.getInherited(PhysicsTrampoline).find((one) => {
    const { left, right } = one.myMC.getBounds(one.parent);
    const away = side > 0 ? left - hero.x : hero.x - right;
    return one.isOn !== 0 && Math.abs(one.y - soles) < LEVEL && away > 0 && away < RUN_UP;
  });
  const floor = spring && floorOf(hero, task.to);
  if (!floor || soles - floor.soles < HIGHEST) return false;
  hero.leap((spring.x - hero.x) / FARTHEST, -1);
  return true;
}
