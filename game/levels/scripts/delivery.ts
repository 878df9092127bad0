import { CharacterOther } from "../../creatures/CharacterOther";
import { PhysicsMovie } from "../../physics/PhysicsMovie";
import type { Script } from "../LevelScript";

/** In pixels: so far the pieces of the cage fly. */
const PIECES = 40;

/** Whom the cage misses by little its pieces hit. */
export const script: Script = {
  of: ["cell"],
  event: PhysicsMovie.REMOVED_PHYSICS,
  run(zone, cage) {
    const [pirate] = zone.getClassG(CharacterOther);
    if (pirate && !pirate.killed && Math.abs(pirate.x - cage.x) < PIECES) pirate.die(cage);
  },
};
