import { Pirat2 } from "../../creatures/Pirat2";
import { PhysicsSwitcher } from "../../elements/PhysicsSwitcher";
import type { Script } from "../LevelScript";

/** In metres per second: he falls beside the ladder, not where friends get off it. */
const ASIDE = 2.8;

/** Somebody has his nap on top of the ladder. It comes down, and then he does. */
export const script: Script = {
  of: ["lever"],
  event: PhysicsSwitcher.EVENT_SWITCH,
  run(zone) {
    zone.physObjs.find(({ classS }) => classS === "platformForBox")?.removeMovie();
    for (const sleeper of zone.getInherited(Pirat2)) sleeper.setVelocity(ASIDE, 0);
  },
};
