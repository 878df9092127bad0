import { PhysicsMovie } from "../../physics/PhysicsMovie";
import type { Script } from "../LevelScript";

/** The last plank breaks over a deep pit: whatever they were up to, they land in it together. */
export const script: Script = {
  of: ["stickBig_n2"],
  event: PhysicsMovie.REMOVED_PHYSICS,
  run(zone, plank) {
    const planks = zone.physObjs.filter(({ classS }) => classS === plank.classS);
    if (plank !== planks.at(-1)) return;
    for (const hero of zone.wumbas) if (hero.isFlying || hero.isGoing) hero.order(null);
  },
};
