import { PhysicsSwitcher } from "../../elements/PhysicsSwitcher";
import { Tweener } from "../../framework/Tweener";
import type { Script } from "../LevelScript";

/** In seconds. */
const GOES = { delay: 0.8, time: 0.8 };

/** The ring hangs from the moon, and is gone before the raft would rise through its rope. */
export const script: Script = {
  of: ["lever_nophys"],
  event: PhysicsSwitcher.EVENT_SWITCH,
  run(zone, ring) {
    zone.findScenery("moon")?.gotoAndPlay("pulled");
    Tweener.add(ring, { alpha: 0, ...GOES, transition: "linear" });
  },
};
