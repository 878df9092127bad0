import { MountainBlock } from "../../elements/MountainBlock";
import { PhysicsSwitcher } from "../../elements/PhysicsSwitcher";
import type { Script } from "../LevelScript";

/** In seconds: first the mountain rumbles, then one step after the other comes down. */
const [RUMBLE, BETWEEN, FALL] = [1, 0.7, 0.9];

export const script: Script = {
  of: ["lever"],
  event: PhysicsSwitcher.EVENT_SWITCH,
  run(zone) {
    const steps = zone.getClassG(MountainBlock);
    zone.shakeScreen(true);
    for (const [i, step] of steps.entries()) {
      zone.funcLater(() => step.beginFall(), RUMBLE + i * BETWEEN, []);
    }
    zone.funcLater(() => zone.shakeScreen(false), RUMBLE + steps.length * BETWEEN + FALL, []);
  },
};
