import { TextEvent } from "zovir/events";
import { PhysicsSwing } from "../../elements/PhysicsSwing";
import { PhysicsSwitcher } from "../../elements/PhysicsSwitcher";
import type { CharacterHero } from "../../heroes/CharacterHero";
import { toss } from "../../heroes/toss";
import { GRAVITY } from "../../physics/engine/World";
import { SCALE } from "../../physics/GameSettings";
import { PhysicsWorld } from "../../physics/PhysicsWorld";
import { play } from "../../sound/play";
import type { Script } from "../LevelScript";

const WEIGHTS: Readonly<Record<string, number>> = { wumbaBig: 3, wumbaSlim: 2, wumbaMini: 1 };
/** In pixels: so high flies who is lighter than the one who drops, and who is not. */
const [FAR, NEAR] = [354, 80];
/** In metres per second. */
const [FALLS, SIDEWAYS] = [2, 3.9];
/** In seconds: until he has landed and the plank has turned. */
const TURNING = 0.36;
/** The level's hints know this moment, too. */
const FLUNG = "flung:1";

/**
 * Whoever drops onto the upper end of the plank throws up whom it carries on the other one. The switch is
 * in the air over that end.
 */
export const script: Script = {
  of: ["aSwitch"],
  event: PhysicsSwitcher.EVENT_SWITCH,
  run(zone, place) {
    const [plank] = zone.getInherited(PhysicsSwing);
    const side = Math.sign(place.x - plank.x);
    // Who jumps up from below comes there rising.
    if (!(place as PhysicsSwitcher).isOn || plank.rotation * side > 0) return;
    const diver = zone.wumbas.find(
      (one) => one.velocityY > FALLS && Math.abs(one.x - place.x) < place.width,
    );
    if (!diver) return;
    const isCarried = (one: CharacterHero): boolean =>
      one.grounds.has(plank) && (one.x - plank.x) * side < 0;
    for (const one of zone.wumbas.filter(isCarried)) {
      const isLighter = WEIGHTS[diver.classS] > WEIGHTS[one.classS];
      const fling = (): void => {
        flingUp(one, isLighter ? FAR : NEAR, side);
        if (isLighter) zone.dispatchEvent(new TextEvent(PhysicsWorld.MOMENT, false, false, FLUNG));
      };
      zone.funcLater(fling, TURNING, []);
    }
  },
};

function flingUp(hero: CharacterHero, height: number, side: number): void {
  toss(hero, side * SIDEWAYS, -Math.sqrt((2 * GRAVITY * height) / SCALE));
  play("throw_sound", hero.x);
}
