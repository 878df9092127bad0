import { HeavyBasket } from "../../elements/HeavyBasket";
import { PhysicsSwitcher } from "../../elements/PhysicsSwitcher";
import { GameSettings } from "../../physics/GameSettings";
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
    const giveWay = (): void => {
      basket.contactMySwitch(true, null);
      // No hero stumbles over the apple on the way out.
      apple.collideMaskBits &= ~GameSettings.BITS_CHAR;
      apple.setAllMyBitsB2();
    };
    zone.funcLater(giveWay, FALLS, []);
  },
};
