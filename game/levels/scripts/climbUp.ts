import { PhysicsSwitcher } from "../../elements/PhysicsSwitcher";
import type { Script } from "../LevelScript";

/** In seconds: one sees them pull it. */
const PULLS = 0.4;

/** What a chain of friends sets off comes up from below them: they make way for it. */
export const script: Script = {
  of: ["lever_nophys"],
  event: PhysicsSwitcher.EVENT_SWITCH,
  run(zone) {
    const leader = zone.wumbas.find(({ state }) => state === "hang");
    const climbUp = (): void => {
      if (leader?.state === "hang") leader.state = "stand";
    };
    zone.funcLater(climbUp, PULLS, []);
  },
};
