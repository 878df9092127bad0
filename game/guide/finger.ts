import { distanceTo } from "../framework/distance";
import type { CharacterHero } from "../heroes/CharacterHero";
import type { PhysicsWorld } from "../physics/PhysicsWorld";

/** In pixels: somebody of whom only an arm is there is as far away. */
const ARM = 100;

interface Pointed {
  readonly friend: CharacterHero;
  /** So far beside him, in pixels of the page. */
  readonly away: number;
}

/** Of several under the finger he is meant whose body it is on, not only an arm, and whose middle is next to it. */
export function pointedFriend(world: PhysicsWorld, most = 0): Pointed | null {
  const { mouseX: x, mouseY: y, stage, wumbas } = world;
  if (!stage) return null;
  const aside = ({ friend }: Pointed): number =>
    Math.abs(friend.x - x) + (friend.box.contains(x, y) ? 0 : ARM);
  const [first = null] = wumbas
    .filter((one) => one.visible && one.isMEnbl && !one.killed)
    .map((friend) => ({ friend, away: distanceTo(friend.myMC, stage.mouseX, stage.mouseY, most) }))
    .filter(({ away }) => away <= most)
    .sort((a, b) => a.away - b.away || aside(a) - aside(b));
  return first;
}
