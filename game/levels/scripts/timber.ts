import { Generator } from "../../elements/Generator";
import { PhysicsMovie } from "../../physics/PhysicsMovie";
import type { Script } from "../LevelScript";

/** The stone rests on a stick. */
export const script: Script = {
  of: ["stickBig_n2"],
  event: PhysicsMovie.REMOVED_PHYSICS,
  run(zone) {
    for (const one of zone.getInherited(Generator)) one.contactMySwitch(true);
  },
};
