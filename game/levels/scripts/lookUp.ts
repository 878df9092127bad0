/*
 * When the pult is switched, lets one character who is still alive look up.
 */
import { CharacterOther } from "../../creatures/CharacterOther";
import { PhysicsSwitcher } from "../../elements/PhysicsSwitcher";
import type { Script } from "../LevelScript";

/** He hears that something moves above him. */
export const script: Script = {
  of: ["pult"],
  event: PhysicsSwitcher.EVENT_SWITCH,
  // Only the first one found reacts; with nobody alive, nothing happens.
  run: (zone) =>
    zone
      .getClassG(CharacterOther)
      .find(({ killed }) => !killed)
      ?.showAnimation("look_up"),
};
