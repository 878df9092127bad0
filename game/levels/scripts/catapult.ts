import { PhysicsSwing } from "../../elements/PhysicsSwing";
import { PhysicsSwitcher } from "../../elements/PhysicsSwitcher";
import type { CharacterHero } from "../../heroes/CharacterHero";
import { toss } from "../../heroes/toss";
import { GRAVITY } from "../../physics/engine/World";
import { SCALE } from "../../physics/GameSettings";
import { play } from "../../sound/play";
import type { Script } from "../LevelScript";

const WEIGHTS: Readonly<Record<string, number>> = { wumbaBig: 3, wumbaSlim: 2, wumbaMini: 1 };
/** In pixels: so high one flies by another of the same weight. */
const HEIGHT = 118;
/** In metres per second. */
const [FALLS, SIDEWAYS] = [4, 3.5];
/** In seconds: until the plank has turned. */
const TURNING = 0.12;
/** In radians a second: so the plank falls back when nobody keeps its upper end down. */
const FALLS_BACK = 1.5;

/**
 * Whoever drops onto the upper end of the plank throws up whom it carries on the other one. The first
 * switch is in the air over that end, the second one is its half of the plank.
 */
export const script: Script = {
  of: ["aSwitch"],
  event: PhysicsSwitcher.EVENT_SWITCH,
  run(zone, place) {
    const [plank] = zone.getInherited(PhysicsSwing);
    const { isOn } = place as PhysicsSwitcher;
    const [overEnd] = zone.physObjs.filter(({ classS }) => classS === "aSwitch");
    if (!plank) return;
    const side = Math.sign(place.x - plank.x);
    if (place !== overEnd) {
      if (!isOn) plank.aBody?.setAngularVelocity(-side * FALLS_BACK);
      return;
    }
    const diver = zone.wumbas.find(
      (one) => one.velocityY > FALLS && Math.abs(one.x - place.x) < place.width,
    );
    if (!diver) return;
    const isCarried = (one: CharacterHero): boolean =>
      one.grounds.has(plank) && (one.x - plank.x) * side < 0;
    for (const one of zone.wumbas.filter(isCarried)) {
      const strength = WEIGHTS[diver.classS] / WEIGHTS[one.classS];
      zone.funcLater(() => flingUp(one, strength, side), TURNING, []);
    }
  },
};

function flingUp(hero: CharacterHero, strength: number, side: number): void {
  toss(hero, side * SIDEWAYS, -Math.sqrt((2 * GRAVITY * HEIGHT * strength) / SCALE));
  play("throw_sound", hero.x);
}
