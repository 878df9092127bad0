import type { AngryDog } from "../../creatures/AngryDog";
import { PhysicsSwitcher } from "../../elements/PhysicsSwitcher";
import { play } from "../../sound/play";
import type { Script } from "../LevelScript";

/** In seconds: he hits the button over it first, and gets it on his way down. */
const SNAPS = 0.42;

/** The dog has his sausage, and jumps no more. */
export const script: Script = {
  of: ["target_e"],
  event: PhysicsSwitcher.EVENT_SWITCH,
  run(zone) {
    const dog = zone.getPairById(null, "angry_dog") as AngryDog | null;
    const sausage = zone.getPairById(dog, "t4_plate")?.myMC.getChildByName("down_mc");
    if (!dog || !sausage) return;
    dog.jump1Up = 0;
    const snap = (): void => {
      sausage.visible = false;
      play("monster_eat", dog.x);
    };
    zone.funcLater(snap, SNAPS, []);
  },
};
