import { Generator } from "../../elements/Generator";
import { Tweener } from "../../framework/Tweener";
import { toss } from "../../heroes/toss";
import { PhysicsMovie } from "../../physics/PhysicsMovie";
import type { Script } from "../LevelScript";

/** In pixels, and in seconds. */
const FALL = { y: 160, time: 0.7 };
/** In metres per second: the plant would catch the hero before it gets the stone. */
const BOUNCE = { x: -3, y: -2 };

/**
 * The stone rests on a stick, and whoever flies against that bounces off. Both halves of it come down, too:
 * nothing would hold the right one.
 */
export const script: Script = {
  of: ["stickBig_n2"],
  event: PhysicsMovie.REMOVED_PHYSICS,
  run(zone, stick) {
    for (const one of zone.getInherited(Generator)) one.contactMySwitch(true);
    for (const hero of zone.wumbas) if (hero.isFlying) toss(hero, BOUNCE.x, BOUNCE.y);
    const { myMC } = stick;
    Tweener.add(myMC, { y: myMC.y + FALL.y, alpha: 0, time: FALL.time, transition: "easeInQuad" });
    zone.funcLater(() => stick.removeOnlyPhysics(), FALL.time, []);
  },
};
