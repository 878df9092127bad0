import { Pirat2 } from "../../creatures/Pirat2";
import { PhysicsMovie } from "../../physics/PhysicsMovie";
import type { Script } from "../LevelScript";

/** In metres per second: as far as the palm is high. */
const FLIGHT = { x: 4.2, y: -5 };

/** Somebody has his nap in the palm. It falls, and he flies ahead. */
export const script: Script = {
  of: ["tree_falling_e"],
  event: PhysicsMovie.REMOVED_PHYSICS,
  run(zone) {
    zone.physObjs.find(({ classS }) => classS === "platformForBox")?.removeMovie();
    for (const sleeper of zone.getInherited(Pirat2)) sleeper.setVelocity(FLIGHT.x, FLIGHT.y);
  },
};
