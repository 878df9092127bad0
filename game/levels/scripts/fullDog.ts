import type { AngryDog } from "../../creatures/AngryDog";
import { GameSettings } from "../../physics/GameSettings";
import { PhysicsMovie } from "../../physics/PhysicsMovie";
import type { Script } from "../LevelScript";

/** In seconds. Then the dog lies on his back, and everybody sees that he lets them pass. */
const POUNCE = 1.6;

export const script: Script = {
  of: ["tribesman5"],
  event: PhysicsMovie.REMOVED_PHYSICS,
  run(zone) {
    const dog = zone.getPairById(null, "angry_dog") as AngryDog | null;
    if (!dog) return;
    dog.collideChars = 0;
    // Heroes decide by themselves with whom they collide: these bits leave them no choice.
    for (const one of [dog, zone.getPairById(null, "fruit")]) {
      if (!one) continue;
      one.collideMaskBits &= ~GameSettings.BITS_CHAR;
      one.setAllMyBitsB2();
    }
    zone.funcLater(() => dog.showAnimation("killed"), POUNCE, []);
  },
};
