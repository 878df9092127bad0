import { PhysicsSwitcher } from "../../elements/PhysicsSwitcher";
import type { CharacterHero } from "../../heroes/CharacterHero";
import { toss } from "../../heroes/toss";
import { GRAVITY } from "../../physics/engine/World";
import { SCALE } from "../../physics/GameSettings";
import type { Script } from "../LevelScript";

/** In seconds: until the mountain has drawn its breath, in the air, and until it sleeps again. */
const [BREATH, FLIGHT, AWAKE] = [0.45, 1.9, 3];
/** In pixels: the first one lands here, the others beside him, and the sign is still to be tapped. */
const LANDS = { x: 482, y: 262, between: 26 };

/** A hero who gets to the mountain's nose tickles it, and its sneeze throws him up to the sign. */
export const script: Script = {
  of: ["aSwitch", "stone_wall"],
  event: PhysicsSwitcher.EVENT_SWITCH,
  run(zone, place) {
    if (!(place as PhysicsSwitcher).isOn) return;
    const nose = zone.getPairById(null, "stone_wall") as PhysicsSwitcher;
    if (place !== nose) {
      if (!nose.isOn) nose.changeSwitcherState();
      return;
    }
    const blow = (): void => {
      for (const [i, hero] of zone.wumbas.entries()) {
        if (hero.x < LANDS.x - hero.radius) blowTo(hero, LANDS.x + i * LANDS.between);
      }
    };
    zone.funcLater(blow, BREATH, []);
    // A hero who has come down again needs another sneeze.
    const sleep = (): void => {
      if (nose.isOn) nose.changeSwitcherState();
    };
    zone.funcLater(sleep, AWAKE, []);
  },
};

function blowTo(hero: CharacterHero, x: number): void {
  const rise = hero.y + hero.radius - LANDS.y;
  const speed = rise / SCALE / FLIGHT + (GRAVITY * FLIGHT) / 2;
  toss(hero, (x - hero.x) / SCALE / FLIGHT, -speed);
}
