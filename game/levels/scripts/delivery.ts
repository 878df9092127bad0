import { Point } from "zovir/geom";
import { CharacterOther } from "../../creatures/CharacterOther";
import { PhysicsMovie } from "../../physics/PhysicsMovie";
import type { Script } from "../LevelScript";

/** In pixels: so far the pieces of the cage fly. */
const PIECES = 125;

/** Whom the cage misses by little its pieces hit. Others come to see what has fallen there. */
export const script: Script = {
  of: ["cell"],
  event: PhysicsMovie.REMOVED_PHYSICS,
  run(zone, cage) {
    for (const pirate of zone.getInherited(CharacterOther)) {
      if (pirate.killed) continue;
      if (Math.abs(pirate.x - cage.x) < PIECES) pirate.die(cage);
      else pirate.go(new Point(cage.x, pirate.y));
    }
  },
};
