import { Character } from "../creatures/Character";
import { Frog } from "../creatures/Frog";
import type { PhysicsMovie } from "../physics/PhysicsMovie";
import type { PhysicsWorld } from "../physics/PhysicsWorld";

/** What looks as if it were good for something, and is not: what beaten ones have left, or a frog. */
export function uselessAt({ physObjs, stage }: PhysicsWorld): PhysicsMovie | undefined {
  if (!stage) return undefined;
  const { mouseX, mouseY } = stage;
  const isUseless = (one: PhysicsMovie): boolean =>
    one instanceof Character && !one.isHero && (one.killed || one instanceof Frog);
  return physObjs.find(
    (one) => isUseless(one) && one.visible && one.myMC.hitTestPoint(mouseX, mouseY, true),
  );
}
