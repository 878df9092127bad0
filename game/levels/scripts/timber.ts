import { Generator } from "../../elements/Generator";
import { Tweener } from "../../framework/Tweener";
import { PhysicsMovie } from "../../physics/PhysicsMovie";
import type { Script } from "../LevelScript";

/** In pixels, and in seconds. */
const FALL = { y: 160, time: 0.7 };

/** The stone rests on a stick. Both halves of that come down with it: nothing would hold the right one. */
export const script: Script = {
  of: ["stickBig_n2"],
  event: PhysicsMovie.REMOVED_PHYSICS,
  run(zone, stick) {
    for (const one of zone.getInherited(Generator)) one.contactMySwitch(true);
    const { myMC } = stick;
    Tweener.add(myMC, { y: myMC.y + FALL.y, alpha: 0, time: FALL.time, transition: "easeInQuad" });
    zone.funcLater(() => stick.removeOnlyPhysics(), FALL.time, []);
  },
};
