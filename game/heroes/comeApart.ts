import { Point } from "zovir/geom";
import { Character } from "../creatures/Character";
import type { Ladder } from "../elements/Ladder";
import { PhysicsSwitcher } from "../elements/PhysicsSwitcher";
import { SpecialAction } from "../elements/SpecialAction";
import type { PhysicsMovie } from "../physics/PhysicsMovie";
import type { CharacterHero } from "./CharacterHero";
import { canReach } from "./climbing";
import { laddersOnTheWay } from "./detour";
import { gather, isForTower } from "./jointActions";
import { isPointingAtExit, pointedPlace } from "./pointing";
import { bodyOf, leverAt } from "./sight";
import { stepOntoFloor, stepOntoLadder } from "./stepOff";
import { WUMBA_MINI, WUMBA_SLIM } from "./traits";
import { canGetTo, floorOf, isDeadlyPlace } from "./ways";

/* Friends stand or hang on each other: what ends that, and what they only shake their heads at. */

/** In pixels: soles so near are on the same level. */
const LEVEL = 24;
/** In pixels: so tall is the one in the middle. */
const SECOND = 60;
/** To each side, in pixels: what is nearer they touch as they stand. */
const TOUCHES = 60;

const pointerOf = ({ physWorld: world }: CharacterHero): Point =>
  new Point(world.mouseX, world.mouseY);

/**
 * Their picture was pressed: the one on top does what he can reach, or they get down from each other. Answers
 * whom of those on Big's shoulders one has pressed then.
 */
export function pressTogether(leader: CharacterHero): CharacterHero | null {
  const { physWorld: world, state, traits, y } = leader;
  const levers = world.getInherited(PhysicsSwitcher);
  const inReach = levers.find((one) => one.buttonMode && !one.isSpent);
  const isOnLeader = bodyOf(leader).containsPoint(pointerOf(leader));
  if (inReach && !isOnLeader) {
    inReach.mouseDown();
    return null;
  }
  leader.state = "stand";
  if (state !== "pyramid" || isOnLeader) return null;
  const isLower = world.mouseY > y - traits.height - SECOND;
  return world.wumbasObj[isLower ? WUMBA_SLIM : WUMBA_MINI];
}

/** A lever was pressed that only a tower reaches, and this one stands elsewhere. Answers whether it moves there. */
export function moveTower(leader: CharacterHero): boolean {
  const lever = leader.state === "pyramid" ? leverAt(leader.physWorld) : null;
  if (!lever || lever.buttonMode || !isForTower(leader, lever)) return false;
  leader.state = "stand";
  gather(leader, "pyramid", lever);
  return true;
}

/** Something can be used there, and not from where they are. Answers whether they have come down for it. */
export function comeDownToUse(leader: CharacterHero): boolean {
  const { physWorld: world, stage, x } = leader;
  const isMeant = (one: PhysicsMovie): boolean =>
    one.visible &&
    (one instanceof PhysicsSwitcher ||
      one instanceof SpecialAction ||
      one.aBody?.isStatic === false) &&
    !Character.getChar(one) &&
    one.myMC.hitTestPoint(stage?.mouseX ?? 0, stage?.mouseY ?? 0, true);
  const isAside = Math.abs(world.mouseX - x) > TOUCHES;
  if (!isAside || !world.physObjs.some(isMeant)) return false;
  leader.state = "stand";
  return true;
}

/**
 * A place was pressed. Answers whether they have come down: for one to which they can walk. The one on top
 * may get there by himself.
 */
export function comeDownFor(leader: CharacterHero): boolean {
  const place = pointedPlace(leader);
  const floor = floorOf(leader, place);
  const isLand = floor !== null && !isDeadlyPlace(leader, place);
  const isOnFoot =
    isLand &&
    (floor.soles > leader.y + leader.radius - LEVEL ||
      canGetTo(leader, place.x, floor.soles) ||
      laddersOnTheWay(leader, place, false).length > 0);
  if (isLand && !isOnFoot && stepOntoFloor(leader, place)) return false;
  const isOnWay = isOnFoot || (isLand && isPointingAtExit(leader));
  if (isOnWay) leader.state = "stand";
  else leader.moods.refuse();
  return isOnWay;
}

/** A ladder was pressed. Answers whether they have come down: on their own feet again, they go on to it. */
export function comeDownToClimb(leader: CharacterHero, ladder: Ladder): boolean {
  const isOnWay = canReach(leader, ladder);
  if (isOnWay) leader.state = "stand";
  else if (!stepOntoLadder(leader, ladder)) leader.moods.refuse();
  return isOnWay;
}
