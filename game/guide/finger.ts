import { distanceTo } from "../framework/distance";
import type { CharacterHero } from "../heroes/CharacterHero";
import type { PhysicsWorld } from "../physics/PhysicsWorld";

interface Pointed {
  readonly friend: CharacterHero;
  /** So far beside him, in pixels of the page. */
  readonly away: number;
}

/** Of several under the finger he is meant whose middle is next to it, by his size: not he of whom only an arm is there. */
export function pointedFriend(world: PhysicsWorld, most = 0): Pointed | undefined {
  const { mouseX: x, mouseY: y, stage, wumbas } = world;
  if (!stage) return undefined;
  const aside = ({ friend: { box } }: Pointed): number =>
    Math.hypot((x - box.x) / box.width - 0.5, (y - box.y) / box.height - 0.5);
  return wumbas
    .filter((one) => one.visible && one.isMEnbl && !one.killed)
    .map((friend) => {
      const away = distanceTo(friend.myMC, stage.mouseX, stage.mouseY, most);
      // Also while he leans aside.
      return { friend, away: friend.box.contains(x, y) ? 0 : away };
    })
    .filter(({ away }) => away <= most)
    .sort((a, b) => a.away - b.away || aside(a) - aside(b))[0];
}
