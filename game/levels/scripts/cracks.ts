import { PhysicsMovie } from "../../physics/PhysicsMovie";
import type { Script } from "../LevelScript";

/** In seconds: so long they run on over the plank that is not there any more. */
const RUN = 0.7;

/** A plank breaks, and whatever they were up to, they end in the pit and look at each other. */
export const script: Script = {
  of: ["stickBig_n2"],
  event: PhysicsMovie.REMOVED_PHYSICS,
  run(zone) {
    const stop = (): void => {
      for (const hero of zone.wumbas) if (hero.isFlying || hero.isGoing) hero.order(null);
    };
    zone.funcLater(stop, RUN, []);
  },
};
