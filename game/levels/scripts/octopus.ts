import type { AngryDog } from "../../creatures/AngryDog";
import type { Octopus } from "../../creatures/Octopus";
import { Exit } from "../../elements/Exit";
import type { Script } from "../LevelScript";

/** In milliseconds: so long it needs to pull the ship down. */
const PULLS = (55 / 24) * 1000;

/** Nobody has time to cheer at the exit. */
export const script: Script = {
  event: Exit.CAME_TO_EXIT,
  run(zone) {
    (zone.getPairById(null, "octopus2") as Octopus | null)?.begin();
    zone.onCompleteLevel(false, PULLS);
    zone.shakeScreen(true);
    const dog = zone.getPairById(null, "angry_dog") as AngryDog | null;
    if (!dog) return;
    dog.state = "stand";
    dog.jumpToSide(false, 1.2);
  },
};
