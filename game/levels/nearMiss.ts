import type { DisplayObject } from "zovir/display";
import { PhysicsSwitcher } from "../elements/PhysicsSwitcher";
import { PhysicsWheel } from "../elements/PhysicsWheel";
import { Cor } from "../framework/Cor";
import type { CharacterHero } from "../heroes/CharacterHero";
import type { PhysicsMovie } from "../physics/PhysicsMovie";
import type { WorkZone } from "./WorkZone";

/** So far beside a picture, in pixels of the page, a finger still means it. */
const REACH = 12;
const RINGS = 3;
const DIRECTIONS = 8;

/** What a finger at the pointer has just missed: icons, switches and wheels in use, another friend. */
export function findNearMiss(zone: WorkZone, pressed: PhysicsMovie | null): DisplayObject | null {
  const { stage, currentWumba } = zone;
  const isAnswering = currentWumba?.throw_mc || currentWumba?.isSpecialState;
  const targets = targetsIn(zone);
  if (!stage || isAnswering || targets.some((target) => target === pressed?.myMC)) return null;
  for (let ring = 1; ring <= RINGS; ring++) {
    for (let i = 0; i < DIRECTIONS; i++) {
      const angle = (2 * Math.PI * i) / DIRECTIONS;
      const x = stage.mouseX + (REACH * ring * Math.cos(angle)) / RINGS;
      const y = stage.mouseY + (REACH * ring * Math.sin(angle)) / RINGS;
      const hit = targets.find((target) => target.hitTestPoint(x, y, true));
      if (hit) return hit;
    }
  }
  return null;
}

function targetsIn(zone: WorkZone): DisplayObject[] {
  const { physObjs, wumbas } = zone;
  const elements = physObjs.filter(
    (one) =>
      one.buttonMode &&
      one.visible &&
      ((one instanceof PhysicsSwitcher && !one.autoOn) || one instanceof PhysicsWheel),
  );
  const icons = wumbas.flatMap(({ signs }) => signs.offered);
  return [...icons, ...[...elements, ...friendsOf(zone)].map(({ myMC }) => myMC)];
}

/**
 * Whom one may choose instead, or wake. Where all go together, or at their feet, a press is a place to
 * go to.
 */
function friendsOf({ stage, currentWumba, wumbas }: WorkZone): PhysicsMovie[] {
  const y = Cor.corY_(stage?.mouseY ?? 0);
  const isMeant = (one: CharacterHero): boolean => one.isAsleep || !!currentWumba?.isOneSelected;
  return wumbas.filter((one) => one !== currentWumba && isMeant(one) && y < one.y + one.radius);
}
