import { PhysicsSwitcher } from "../../elements/PhysicsSwitcher";
import type { Script } from "../LevelScript";

/** In seconds: until all has run out. */
const POURS = 1.5;

/** A cart that stayed upside down would pass under the water in vain. */
export const script: Script = {
  of: ["lever"],
  event: PhysicsSwitcher.EVENT_SWITCH,
  run(zone, place) {
    const lever = place as PhysicsSwitcher;
    const springBack = (): void => {
      if (lever.isOn) lever.changeSwitcherState();
    };
    if (lever.isOn) zone.funcLater(springBack, POURS, []);
  },
};
