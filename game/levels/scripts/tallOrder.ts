import { PhysicsSwitcher } from "../../elements/PhysicsSwitcher";
import type { Script } from "../LevelScript";

/** Somebody has his nap on top of the ladder. It comes down, and then he does. */
export const script: Script = {
  of: ["lever"],
  event: PhysicsSwitcher.EVENT_SWITCH,
  run: (zone) => zone.physObjs.find(({ classS }) => classS === "platformForBox")?.removeMovie(),
};
