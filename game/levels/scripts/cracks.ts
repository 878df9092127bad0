import { Point } from "zovir/geom";
import { PhysicsMovie } from "../../physics/PhysicsMovie";
import type { Script } from "../LevelScript";

/** In seconds: so long they run on over the plank that is not there any more. */
const RUN = 0.7;
/** In pixels, from friend to friend. */
const ROOM = 24;

/** A plank breaks, and wherever they were going, they end in the pit together. */
export const script: Script = {
  of: ["stickBig_n2"],
  event: PhysicsMovie.REMOVED_PHYSICS,
  run(zone, { x, y }) {
    const meet = (): void => {
      const friends = zone.wumbas.filter((hero) => hero.isFlying || hero.isGoing || hero.plan);
      for (const [i, hero] of friends.entries()) {
        hero.order({ do: "go", to: new Point(x + (i - 1) * ROOM, y), isDetour: true });
      }
    };
    zone.funcLater(meet, RUN, []);
  },
};
