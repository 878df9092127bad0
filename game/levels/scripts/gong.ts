import { PhysicsSwitcher } from "../../elements/PhysicsSwitcher";
import { Tweener } from "../../framework/Tweener";
import { play } from "../../sound/play";
import type { Script } from "../LevelScript";

/** In its own pixels, and in seconds: then whoever jumps reaches it. */
const SLIPS = { y: 27, time: 0.5, delay: 0.35, transition: "easeOutBounce" } as const;

/** The first blow loosens its rope. */
export const script: Script = {
  of: ["target_e"],
  event: PhysicsSwitcher.EVENT_SWITCH,
  run(_zone, gong) {
    if (gong.myMC.y !== 0) return;
    Tweener.add(gong.myMC, SLIPS);
    play("rope_break delay=0.35", gong.x);
  },
};
