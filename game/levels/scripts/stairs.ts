import { MountainBlock } from "../../elements/MountainBlock";
import { PhysicsSwitcher } from "../../elements/PhysicsSwitcher";
import { Tweener } from "../../framework/Tweener";
import type { Script } from "../LevelScript";
import type { WorkZone } from "../WorkZone";

/** In seconds: who only walks over a button has left it by then. */
const RUMBLE = 0.6;
/** One step after the other comes down, and just before a step lands its wind blows. */
const [BETWEEN, WIND, FALL] = [0.35, 0.7, 0.9];
/** In pixels, and in seconds: so far a step comes loose. */
const LOOSE = { y: 7, time: 0.3 };
/** In pixels, from a step's middle. */
const NEAR = 75;

/** Each button loosens a step. With a friend on each of them, the stairs come down. */
export const script: Script = {
  of: ["switch"],
  event: PhysicsSwitcher.EVENT_SWITCH,
  run(zone) {
    const steps = zone.getClassG(MountainBlock);
    if (steps[0].state !== "hanging") return;
    for (const [i, { myMC }] of steps.entries()) {
      const y = buttonsOf(zone)[i].isOn ? LOOSE.y : 0;
      Tweener.add(myMC, { y, time: LOOSE.time, transition: "easeOutBounce" });
    }
    zone.funcLater(() => fall(zone, steps), RUMBLE, []);
  },
};

const buttonsOf = (zone: WorkZone): PhysicsSwitcher[] =>
  zone.getClassG(PhysicsSwitcher).filter(({ classS }) => classS === "switch");

function fall(zone: WorkZone, steps: readonly MountainBlock[]): void {
  if (steps[0].state !== "hanging" || !buttonsOf(zone).every(({ isOn }) => isOn)) return;
  zone.shakeScreen(true);
  for (const [i, step] of steps.entries()) {
    Tweener.add(step.myMC, { y: 0, time: FALL });
    zone.funcLater(() => step.beginFall(), i * BETWEEN, []);
    zone.funcLater(() => blowAway(zone, step), i * BETWEEN + WIND, []);
  }
  zone.funcLater(() => zone.shakeScreen(false), steps.length * BETWEEN + FALL, []);
}

/** Friends who run up too early are blown back, and come under no step. */
function blowAway(zone: WorkZone, { x }: MountainBlock): void {
  for (const hero of zone.wumbas) if (hero.x > x - NEAR) hero.toss(-4, -3);
}
