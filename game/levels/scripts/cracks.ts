import { Point } from "zovir/geom";
import { Exit } from "../../elements/Exit";
import type { CharacterHero } from "../../heroes/CharacterHero";
import { placeAtExit } from "../../heroes/room";
import { PhysicsMovie } from "../../physics/PhysicsMovie";
import type { Script } from "../LevelScript";
import type { WorkZone } from "../WorkZone";

/** In seconds: so long they run on over the plank that is not there any more, and then look at each other. */
const [RUN, LOOK] = [0.7, 1.8];
/** In pixels, from friend to friend. */
const ROOM = 26;
/** In pixels, from the middle of the pit to the ground behind it. */
const OUT = 66;

/** A plank breaks, and wherever they were going, they end in the pit together. Then they go on. */
export const script: Script = {
  of: ["stickBig_n2"],
  event: PhysicsMovie.REMOVED_PHYSICS,
  run(zone, plank) {
    const { x, y } = plank;
    const meet = (): void => {
      const friends = zone.wumbas.filter((hero) => hero.isFlying || hero.isGoing || hero.plan);
      for (const [i, hero] of friends.entries()) {
        hero.order({ do: "go", to: new Point(x + (i - 1) * ROOM, y), isDetour: true });
      }
      zone.funcLater(() => goOn(zone, friends, plank), LOOK, []);
    };
    zone.funcLater(meet, RUN, []);
  },
};

/** To the sign, or as far as the next plank: who has fallen once thinks before he steps on it. */
function goOn(
  zone: WorkZone,
  friends: readonly CharacterHero[],
  { classS, x }: PhysicsMovie,
): void {
  const [exit] = zone.getInherited(Exit);
  const isNext = (one: PhysicsMovie): boolean => one.classS === classS && one.x > x;
  const isLast = !zone.physObjs.some(isNext);
  const taken: number[] = [];
  for (const hero of friends) {
    if (hero.plan || !hero.isStanding || hero.y < exit.y) continue;
    const place = isLast ? placeAtExit(hero, exit, exit.x, taken) : x + OUT + taken.length * ROOM;
    taken.push(place);
    hero.order({ do: "go", to: new Point(place, exit.y), isDetour: true });
  }
}
