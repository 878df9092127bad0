/*
 * Maps the number of a background picture to a script: the event it waits for, the elements that
 * send it where `of` names some, and what then happens to the zone. Most of them end the level, at
 * once or after a delay in milliseconds; the others set a creature or a machine going. The scripts
 * keep no state of their own but look up their elements when the event comes, and one that is
 * absent is passed over.
 */
import type { AngryDog } from "../creatures/AngryDog";
import { CharacterOther } from "../creatures/CharacterOther";
import type { Octopus } from "../creatures/Octopus";
import { Exit } from "../elements/Exit";
import { Generator } from "../elements/Generator";
import { PhysicsLift } from "../elements/PhysicsLift";
import { PhysicsSwitcher } from "../elements/PhysicsSwitcher";
import { PhysicsMovie } from "../physics/PhysicsMovie";
import type { Script } from "./LevelScript";
import type { WorkZone } from "./WorkZone";

const { REMOVED_PHYSICS } = PhysicsMovie;
const { EVENT_SWITCH } = PhysicsSwitcher;

/** In milliseconds: so long the octopus needs to pull the ship down. */
const PULLS = (55 / 24) * 1000;

/**
 * Who is not found counts as not beaten, so a missing partner cannot win the level.
 */
const isBeaten = (zone: WorkZone, name: string): boolean =>
  (zone.getPairById(null, name) as CharacterOther | null)?.killed === true;

/** What happens in each level that is painted on one of these pictures. Some are won so, without a sign. */
export const pictureScripts: Readonly<Record<number, Script>> = {
  3: { of: ["pirat3"], event: REMOVED_PHYSICS, run: (zone) => zone.onCompleteLevel(true, 1800) },
  5: {
    of: ["boat"],
    event: PhysicsLift.EVENT_LIFT_READY,
    run: (zone) => zone.onCompleteLevel(),
  },
  20: { of: ["stone_wall"], event: EVENT_SWITCH, run: (zone) => zone.completeLevelLater(1000) },
  26: {
    of: ["stickBig_n2"],
    event: REMOVED_PHYSICS,
    run: (zone) => zone.getInherited(Generator)[0]?.contactMySwitch(true),
  },
  28: {
    of: ["tribesman4", "tribesman_target"],
    event: REMOVED_PHYSICS,
    run(zone) {
      // Either of the two sends the event, in any order. At the first one the other still lives
      // and nothing happens; the second finds both beaten. Losing the physics alone is not enough.
      const areBeaten = isBeaten(zone, "tribesman4") && isBeaten(zone, "tribesman_target");
      if (areBeaten) zone.completeLevelLater(1000);
    },
  },
  30: {
    event: Exit.CAME_TO_EXIT,
    run(zone) {
      (zone.getPairById(null, "octopus2") as Octopus | null)?.begin();
      // Nobody has time to cheer.
      zone.onCompleteLevel(false, PULLS);
      zone.shakeScreen(true);
      // Not each such level has a dog, so his part comes last, after all that must happen anyway.
      const dog = zone.getPairById(null, "angry_dog") as AngryDog | null;
      if (!dog) return;
      dog.state = "stand";
      dog.jumpToSide(false, 1.2);
    },
  },
  34: {
    event: EVENT_SWITCH,
    run(zone) {
      // Just the first creature found looks up; a beaten one must not start to move again.
      const [creature] = zone.getClassG(CharacterOther);
      // He hears that something moves above him.
      if (creature && !creature.killed) creature.showAnimation("look_up");
    },
  },
  35: {
    of: ["tribesman5"],
    event: REMOVED_PHYSICS,
    run(zone) {
      const dog = zone.getPairById(null, "angry_dog") as AngryDog | null;
      // From now on friends pass him, though he stays in the level.
      if (dog) dog.collideChars = 0;
    },
  },
  37: { of: ["duck_bill"], event: REMOVED_PHYSICS, run: (zone) => zone.completeLevelLater(2000) },
};
