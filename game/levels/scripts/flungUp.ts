import { PhysicsLift } from "../../elements/PhysicsLift";
import type { PhysicsSwitcher } from "../../elements/PhysicsSwitcher";
import { toss } from "../../heroes/toss";
import { play } from "../../sound/play";
import type { Script } from "../LevelScript";

/** In metres per second: up past the ledge above, and down onto the one beside it. */
const FLIGHT = { x: 2.4, y: -9 };
/** In pixels, to each side of its middle. */
const WIDTH = 34;

/** In seconds: then the mushroom is down again, and then up for heroes who came too late. */
const [RESTS, AGAIN] = [0.2, 1.2];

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
    // Whoever stands under it keeps his switch pressed.
    const place = zone.getPairById(mushroom, "aSwitch") as PhysicsSwitcher;
    const move = (up: boolean): void => mushroom.contactMySwitch(up, place);
    zone.funcLater(() => move(false), RESTS, []);
    zone.funcLater(() => place.isOn && move(true), AGAIN, []);
  },
};
