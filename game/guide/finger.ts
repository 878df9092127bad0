import type { DisplayObject } from "zovir/display";
import type { CharacterHero } from "../heroes/CharacterHero";
import type { PhysicsWorld } from "../physics/PhysicsWorld";

/** In pixels of the page, from ring to ring; so many points of each ring are looked at. */
const STEP = 2;
const POINTS = 16;
/** In pixels: somebody of whom only an arm is there is as far away. */
const ARM = 100;

/** In pixels of the page, from there to the nearest bit of the picture; at most so many, else infinite. */
export function distanceTo(picture: DisplayObject, x: number, y: number, most: number): number {
  for (let away = 0; away <= most; away += STEP) {
    const points = away === 0 ? 1 : POINTS;
    for (let i = 0; i < points; i++) {
      const angle = (2 * Math.PI * i) / points;
      const [dx, dy] = [away * Math.cos(angle), away * Math.sin(angle)];
      if (picture.hitTestPoint(x + dx, y + dy, true)) return away;
    }
  }
  return Number.POSITIVE_INFINITY;
}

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
