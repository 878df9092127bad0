/*
 * When the cage gives up its body, kills the pirates still alive, wherever they stand.
 */
import { CharacterOther } from "../../creatures/CharacterOther";
import { PhysicsMovie } from "../../physics/PhysicsMovie";
import type { Script } from "../LevelScript";

/** Whom the cage misses its pieces hit. */
export const script: Script = {
  of: ["cell"],
  event: PhysicsMovie.REMOVED_PHYSICS,
  // Those already killed are skipped, so nobody dies twice.
  run(zone, cage) {
    for (const pirate of zone.getInherited(CharacterOther)) if (!pirate.killed) pirate.die(cage);
  },
};
