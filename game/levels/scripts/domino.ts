import { PhysicsMorph } from "../../elements/PhysicsMorph";
import { GameSettings } from "../../physics/GameSettings";
import { PhysicsMovie } from "../../physics/PhysicsMovie";
import type { Script } from "../LevelScript";

/** In seconds: so long a stone needs to fall. */
const FALLS = 0.6;
/** In pixels. */
const HEIGHT = 190;

/** Each standing stone knocks over the one that it falls upon. Only those that lie hold friends. */
export const script: Script = {
  of: ["stone_001_n3"],
  event: PhysicsMovie.REMOVED_PHYSICS,
  run(zone, fallen) {
    fallen.collideMaskBits |= GameSettings.BITS_CHAR;
    const isHit = ({ state, x }: PhysicsMorph): boolean => {
      const away = (x - fallen.x) * Math.sign(fallen.scaleX);
      return state === "whole" && away > 0 && away < HEIGHT;
    };
    zone.funcLater(() => zone.getInherited(PhysicsMorph).find(isHit)?.break(), FALLS, []);
  },
};
