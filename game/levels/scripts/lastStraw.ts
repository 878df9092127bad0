import { HeavyBasket } from "../../elements/HeavyBasket";
import { PhysicsSwitcher } from "../../elements/PhysicsSwitcher";
import { play } from "../../sound/play";
import type { Script } from "../LevelScript";

/** In seconds: the apple falls, everybody holds his breath, and then the ropes give way. */
const FALLS = 1.3;

/** Touched, or shaken off by those who jump in the basket, the apple is too much for its ropes. */
export const script: Script = {
  of: ["aSwitch"],
  event: PhysicsSwitcher.EVENT_SWITCH,
  run(zone, place) {
    const apple = zone.getPairById(place, "fruit");
    if (!apple || apple.myDensity > 0) return;
    apple.changeDensity(1);
    play("apple_sound", apple.x);
    const [basket] = zone.getInherited(HeavyBasket);
    zone.funcLater(() => basket.contactMySwitch(true, null), FALLS, []);
  },
};
