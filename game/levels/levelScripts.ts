import type { Event } from "zovir/events";
import type { AngryDog } from "../creatures/AngryDog";
import { CharacterOther } from "../creatures/CharacterOther";
import type { Octopus } from "../creatures/Octopus";
import { Generator } from "../elements/Generator";
import { GameSettings } from "../physics/GameSettings";
import { PhysicsMovie } from "../physics/PhysicsMovie";
import { create } from "../symbols/create";
import type { WorkZone } from "./WorkZone";

interface Script {
  /** The names of the elements that it listens to; any when there are none. */
  readonly of?: readonly string[];
  readonly event: string;
  readonly run: (zone: WorkZone) => void;
}

const { REMOVED_PHYSICS } = PhysicsMovie;
const SWITCHED = "switch_event";
/** The octopus needs so long to pull the ship down. */
const OCTOPUS = (55 / 24) * 1000;
/** In seconds. Then the dog lies on his back, and everybody sees that he lets them pass. */
const POUNCE = 1.6;

/** What some levels do besides what their elements do by themselves, by the frame of their background. */
const SCRIPTS: Readonly<Record<number, Script>> = {
  3: { of: ["pirat3"], event: REMOVED_PHYSICS, run: (zone) => winAtOnce(zone, 1800) },
  5: { of: ["boat"], event: "lift_ready", run: (zone) => winAtOnce(zone) },
  20: { of: ["stone_wall"], event: SWITCHED, run: (zone) => winIn(zone, 1000) },
  26: {
    of: ["stickBig_n2"],
    event: REMOVED_PHYSICS,
    run: (zone) => {
      for (const one of zone.getInherited(Generator)) one.contactMySwitch(true);
    },
  },
  27: { of: ["lever_nophys"], event: SWITCHED, run: (zone) => zone.moon?.gotoAndPlay("pulled") },
  28: { of: ["tribesman4", "tribesman_target"], event: REMOVED_PHYSICS, run: winWhenBothAreBeaten },
  30: { event: "came_to_exit", run: callOctopus },
  34: {
    of: ["tribe_lever", "pult"],
    event: SWITCHED,
    run: (zone) => zone.getClassG(CharacterOther)[0]?.showAnimation("look_up"),
  },
  35: { of: ["tribesman5"], event: REMOVED_PHYSICS, run: (zone) => passDog(zone) },
  37: { of: ["duck_bill"], event: REMOVED_PHYSICS, run: (zone) => winIn(zone, 2000) },
};

export function runLevelScript(zone: WorkZone, event: Event): void {
  const script = SCRIPTS[zone.levelFonMc.currentFrame];
  if (!script || script.event !== event.type) return;
  const { classS } = event.currentTarget as PhysicsMovie;
  if (!script.of || script.of.includes(classS)) script.run(zone);
}

function winWhenBothAreBeaten(zone: WorkZone): void {
  const isBeaten = (name: string): boolean =>
    (zone.getPairById(null, name) as CharacterOther | null)?.killed ?? true;
  if (isBeaten("tribesman4") && isBeaten("tribesman_target")) winIn(zone, 1000);
}

function winAtOnce(zone: WorkZone, untilNext?: number): void {
  zone.onCompleteLevel(true, untilNext);
  throwPetals(zone);
}

function winIn(zone: WorkZone, delay: number): void {
  zone.completeLevelLater(delay);
  zone.funcLater(() => throwPetals(zone), delay / 1000, []);
}

/** No sign is here from which the petals could fly: they come from the friends themselves. */
function throwPetals(zone: WorkZone): void {
  if (zone.levelComplete !== "win") return;
  for (const hero of zone.wumbas) {
    const petals = create("mc_petals");
    petals.gotoAndStop(hero.classS);
    hero.addChildExt(hero.parent!, petals, hero.x, hero.y);
  }
}

function callOctopus(zone: WorkZone): void {
  (zone.getPairById(null, "octopus2") as Octopus | null)?.begin();
  zone.onCompleteLevel(false, OCTOPUS);
  zone.shakeScreen(true);
  const dog = zone.getPairById(null, "angry_dog") as AngryDog | null;
  if (!dog) return;
  dog.state = "stand";
  dog.jumpToSide(false, 1.2);
}

function passDog(zone: WorkZone): void {
  const dog = zone.getPairById(null, "angry_dog") as AngryDog | null;
  if (!dog) return;
  dog.collideChars = 0;
  // Heroes decide by themselves with whom they collide: his bits leave them no choice.
  dog.collideMaskBits &= ~GameSettings.BITS_CHAR;
  dog.setAllMyBitsB2();
  zone.funcLater(() => dog.showAnimation("killed"), POUNCE, []);
}
