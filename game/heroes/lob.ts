import { Point } from "zovir/geom";
import { PhysicsSwitcher } from "../elements/PhysicsSwitcher";
import { GRAVITY } from "../physics/engine/World";
import { SCALE } from "../physics/GameSettings";
import type { CharacterHero } from "./CharacterHero";

/** In pixels above where he is to land: from there he comes down on it, the steeper the better. */
const TOPS = [32, 16, 6];

/** The lever that one points at, if somebody can still pull it. */
export function leverAimedAt({ physWorld: world }: CharacterHero): PhysicsSwitcher | null {
  const pointer = { x: world.mouseX, y: world.mouseY };
  const levers = world.getInherited(PhysicsSwitcher);
  return levers.find((one) => !one.autoOn && !one.isSpent && one.isAt(pointer)) ?? null;
}

/** In metres per second: the throw that lands him there; null: it is out of reach. */
export function lobTo(hero: CharacterHero, lever: PhysicsSwitcher, fastest: number): Point | null {
  const x = (lever.getCenterGraphicsX() - hero.x) / SCALE;
  const up = (hero.y + hero.radius - lever.y) / SCALE;
  for (const top of TOPS) {
    const above = top / SCALE;
    const height = Math.max(up, 0) + above;
    const seconds = Math.sqrt((2 * height) / GRAVITY) + Math.sqrt((2 * (height - up)) / GRAVITY);
    const velocity = new Point(x / seconds, -Math.sqrt(2 * GRAVITY * height));
    if (velocity.length <= fastest) return velocity;
  }
  return null;
}
