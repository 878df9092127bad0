import type { DisplayObject } from "zovir/display";
import { Exit } from "../elements/Exit";
import { PhysicsSwitcher } from "../elements/PhysicsSwitcher";
import { PhysicsTrampoline } from "../elements/PhysicsTrampoline";
import { PhysicsWheel } from "../elements/PhysicsWheel";
import { PullRing } from "../elements/PullRing";
import { RopeStone } from "../elements/RopeStone";
import { Tip } from "../elements/Tip";
import { Cor } from "../framework/Cor";
import type { CharacterHero } from "../heroes/CharacterHero";
import { HEAD } from "../heroes/pointing";
import { bodyOf, friendAt } from "../heroes/sight";
import type { PhysicsMovie } from "../physics/PhysicsMovie";
import type { WorkZone } from "./WorkZone";

/** So far beside a picture, in pixels of the page, a finger still means it. */
const REACH = 12;
const RINGS = 6;
/** Of a friend only half as far: the ground beside him has a use, too. */
const FRIEND_RINGS = 3;
const DIRECTIONS = 16;

/** What a finger at the pointer has just missed: icons, rings, switches, wheels and arrows in use, another friend. */
export function findNearMiss(zone: WorkZone, pressed: PhysicsMovie | null): DisplayObject | null {
  const { stage, currentWumba } = zone;
  // Who stands in a tower may only use things: any other press ends it.
  const isTower = currentWumba?.isSpecialState ?? false;
  const targets = isTower ? usedIn(zone) : [...iconsIn(zone), ...usedIn(zone), ...ringsIn(zone)];
  const friends = isTower || isThing(pressed) ? [] : zone.wumbas;
  // One out of use, too: a wheel's arrows hand presses on to it, and a gong is there to be reached.
  const isHit =
    pressed instanceof PhysicsWheel ||
    pressed instanceof PhysicsSwitcher ||
    targets.some((target) => target === pressed?.myMC);
  if (!stage || currentWumba?.throw_mc || isHit) return null;
  if (pressed instanceof Exit) return hoppingAt(zone);
  for (let ring = 1; ring <= RINGS; ring++) {
    const away = (REACH * ring) / RINGS;
    let friend: CharacterHero | undefined;
    for (let i = 0; i < DIRECTIONS; i++) {
      const angle = (2 * Math.PI * i) / DIRECTIONS;
      const x = stage.mouseX + away * Math.cos(angle);
      const y = stage.mouseY + away * Math.sin(angle);
      const hit = targets.find((target) => target.hitTestPoint(x, y, true));
      if (hit) return hit;
      if (ring <= FRIEND_RINGS) friend ??= friendAt(friends, x, y);
    }
    if (friend) return isMeant(friend) ? friend.myMC : null;
  }
  return null;
}

/** Who cheers at the way out hops, and is soon back in front of its post. Else the post is what one sees. */
function hoppingAt({ wumbas, mouseX, mouseY }: WorkZone): DisplayObject | null {
  const isHopping = ({ isHome, shownAnimation }: CharacterHero): boolean =>
    isHome && shownAnimation === "victory";
  const friend = wumbas.find((one) => isHopping(one) && bodyOf(one).contains(mouseX, mouseY));
  return friend?.myMC ?? null;
}

const iconsIn = ({ wumbas }: WorkZone): DisplayObject[] =>
  wumbas.flatMap(({ signs }) => signs.offered);

function usedIn({ physObjs }: WorkZone): DisplayObject[] {
  const used = physObjs.filter((one) => one.buttonMode && one.visible && isTool(one));
  return used.map(({ myMC }) => myMC);
}

/** Beside those over the water one means no place to jump to; but stones hang beside a floor. */
const ringsIn = (zone: WorkZone): DisplayObject[] =>
  zone
    .getInherited(PullRing)
    .filter((one) => !(one instanceof RopeStone) && one.isOverWater)
    .map(({ myMC }) => myMC);

const isTool = (one: PhysicsMovie | null): boolean =>
  (one instanceof PhysicsSwitcher && !one.autoOn) ||
  one instanceof PhysicsWheel ||
  one instanceof PhysicsTrampoline ||
  one instanceof Tip;

/** It was hit itself, and is no mere ground. */
const isThing = (one: PhysicsMovie | null): boolean =>
  isTool(one) || (!!one?.aBody && !one.aBody.isStatic);

/**
 * At his feet, or beside the one who goes alone, a press means a place to go to, and over his head a jump.
 * Who is locked up cannot be chosen, and hands a press on.
 */
function isMeant(friend: CharacterHero): boolean {
  const { canGroupMove, enableMovement, isSelected, radius, stage, traits, y } = friend;
  const above = y + radius - Cor.corY_(stage?.mouseY ?? 0);
  const isBeside = above > 0 && above < Math.max(HEAD, traits.height + radius);
  return isBeside && enableMovement && (!isSelected || canGroupMove);
}
