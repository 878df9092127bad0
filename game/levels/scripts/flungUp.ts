import { PhysicsLift } from "../../elements/PhysicsLift";
import { toss } from "../../heroes/toss";
import { play } from "../../sound/play";
import type { Script } from "../LevelScript";

/** In metres per second: up past the ledge above, and down onto the one beside it. */
const FLIGHT = { x: 2.4, y: -9 };
/** In pixels, to each side of its middle. */
const WIDTH = 34;

/** The mushroom shoots up so fast that whoever stands on it flies on. */
export const script: Script = {
  of: ["mushroom"],
  event: PhysicsLift.EVENT_LIFT_READY,
  run(zone, mushroom) {
    for (const hero of zone.wumbas) {
      if (Math.abs(hero.x - mushroom.x) > WIDTH || hero.y > mushroom.y) continue;
      toss(hero, FLIGHT.x, FLIGHT.y);
      play("throw_sound", hero.x);
    }
  },
};
