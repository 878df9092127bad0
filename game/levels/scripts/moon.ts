import { PhysicsSwitcher } from "../../elements/PhysicsSwitcher";
import type { Script } from "../LevelScript";

/** The ring hangs from the moon. */
export const script: Script = {
  of: ["lever_nophys"],
  event: PhysicsSwitcher.EVENT_SWITCH,
  run: (zone) => zone.findScenery("moon")?.gotoAndPlay("pulled"),
};
