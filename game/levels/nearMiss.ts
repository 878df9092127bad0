import type { DisplayObject } from "zovir/display";
import { PhysicsSwitcher } from "../elements/PhysicsSwitcher";
import { PhysicsTrampoline } from "../elements/PhysicsTrampoline";
import { PhysicsWheel } from "../elements/PhysicsWheel";
import { Cor } from "../framework/Cor";
import { nearestFriend } from "../heroes/sight";
import type { PhysicsMovie } from "../physics/PhysicsMovie";
import type { WorkZone } from "./WorkZone";

/** So far beside a picture, in pixels of the page, a finger still means it. */
const REACH = 12;
const RINGS = 6;
const DIRECTIONS = 16;

/** What a finger at the pointer has just missed: icons, switches and wheels in use, another friend. */
export function findNearMiss(zone: WorkZone, pressed: PhysicsMovie | null): DisplayObject | null {
  const { stage, currentWumba } = zone;
  // Who stands in a tower may only use things: any other press ends it.
  const isTower = currentWumba?.isSpecialState ?? false;
  const targets = isTower ? usedIn(zone) : [...iconsIn(zone), ...usedIn(zone)];
  const isHit = targets.some((target) => target === pressed?.myMC);
  if (!stage || currentWumba?.throw_mc || isHit) return null;
  for (let ring = 1; ring <= RINGS; ring++) {
    const away = (REACH * ring) / RINGS;
    for (let i = 0; i < DIRECTIONS; i++) {
      const angle = (2 * Math.PI * i) / DIRECTIONS;
      const x = stage.mouseX + away * Math.cos(angle);
      const y = stage.mouseY + away * Math.sin(angle);
      const hit = targets.find((target) => target.hitTestPoint(x, y, true));
      if (hit) return hit;
    }
    const friend = isTower ? null : friendWithin(zone, away);
    if (friend && friend !== pressed) return friend.myMC;
  }
  return null;
}

const iconsIn = ({ wumbas }: WorkZone): DisplayObject[] =>
  wumbas.flatMap(({ signs }) => signs.offered);

function usedIn({ physObjs }: WorkZone): DisplayObject[] {
  const elements = physObjs.filter(
    (one) =>
      one.buttonMode &&
      one.visible &&
      ((one instanceof PhysicsSwitcher && !one.autoOn) ||
        one instanceof PhysicsWheel ||
        one instanceof PhysicsTrampoline),
  );
  return elements.map(({ myMC }) => myMC);
}

/**
 * Whom one may choose instead, or wake. Where all go together, or at their feet, or beside the chosen
 * one himself, a press is a place to go to. Who is locked up cannot be chosen, and hands a press on.
 */
function friendWithin({ stage, currentWumba, wumbas }: WorkZone, away: number) {
  const [x, y] = [Cor.corX_(stage?.mouseX ?? 0), Cor.corY_(stage?.mouseY ?? 0)];
  const friend = nearestFriend(wumbas, x, y, away / Cor.gamepadScale);
  const canBeMeant = friend?.isAsleep || currentWumba?.isOneSelected;
  if (!friend?.enableMovement || friend === currentWumba || !canBeMeant) return null;
  return y < friend.y + friend.radius ? friend : null;
}
