import { BasketToExit } from "../elements/BasketToExit";
import { Mill } from "../elements/Mill";
import { PhysicsMoving } from "../elements/PhysicsMoving";
import { PhysicsSwitcher } from "../elements/PhysicsSwitcher";
import type { PhysicsMovie } from "../physics/PhysicsMovie";
import type { CharacterHero } from "./CharacterHero";
import { hasRoom, takeLadder } from "./climbing";
import { follow } from "./follow";
import { hop, mountPlank, push, pushOn } from "./obstacles";
import type { Plan, Task } from "./Plan";
import { findWay } from "./sending";
import { barAhead, hasTaxi, isAtBrink, isDeadlyPlace, isOnOtherFloor, isOverGround } from "./ways";

/** In frames: nobody pulls a lever in passing. */
const STANDS = 3;
/** In metres per second. */
const STILL = 0.05;
/** In pixels: in a frame he flies no farther. */
const OVER = 6;
/** In pixels. */
const CLEAR = 2;
/** In frames: so long it takes to see whether something gives way. */
const MOMENT = 12;

/**
 * What he was told and what his body is doing decide what his legs do next: called each frame, and at
 * once with each order. In the air, on a ladder or in a pose they have nothing to do; he goes on after it.
 */
export function pursue(hero: CharacterHero): void {
  if (hero.isFlying) {
    useInPassing(hero);
    comeDown(hero);
  }
  const { plan, obstacle } = hero;
  hero.obstacle = null;
  if (plan && obstacle) plan.met = obstacle;
  if (!hero.isGoState) return;
  if (plan?.leg && !plan.delay) {
    follow(hero, plan, obstacle);
    return;
  }
  if (plan && isStranded(hero, plan)) hero.end(false);
  else if (!plan || isHeldUp(hero, plan)) hero.rest();
  else if (isThere(hero, plan)) arrive(hero, plan);
  else if (isHeldByMill(hero, plan)) hero.rest();
  else if (obstacle && hero.isOnGround) meet(hero, plan, obstacle);
  else if (isAtWater(hero, plan)) waitOrEnd(hero, plan);
  else if (!hero.isGoing || !mountPlank(hero, plan)) {
    plan.watch(hero.x);
    if (plan.isHopeless) tryOver(hero, plan);
    else if (hero.isPushing && (plan.task.to.x - hero.x) * hero.speedVector.x > 0) pushOn(hero);
    else hero.walk();
  }
}

/** A lever that was pressed while he was on his way through the air: he pulls it as he flies by. */
function useInPassing(hero: CharacterHero): void {
  const { task } = hero.plan ?? {};
  if (task?.do !== "use" || !(task.element instanceof PhysicsSwitcher)) return;
  const { element } = task;
  if (!element.buttonMode || !element.myMC.hitTestObject(hero.myMC)) return;
  hero.order(null);
  operate(hero, element);
}

/** Over the place where he was sent he falls straight down. */
function comeDown(hero: CharacterHero): void {
  const { leg, task } = hero.plan ?? {};
  if (leg || task?.do !== "go" || !hero.isComeTo(task.to, OVER)) return;
  if (isOverGround(hero)) hero.setVelocity(0, hero.velocityY);
}

/** An edge that he hangs on feels like no wall. */
function tryOver(hero: CharacterHero, plan: Plan): void {
  // What he touches stays solid, and he would bounce off it.
  hero.setPos({ x: hero.x - CLEAR * hero.speedVector.x, y: hero.y });
  if (!hop(hero, plan, plan.met ?? barAhead(hero))) hero.end(false);
}

function isThere(hero: CharacterHero, { task, hasJumped }: Plan): boolean {
  if (hasJumped) return true;
  if (task.do === "drop") return hero.isOnGround && hero.y > task.to.y;
  return task.do === "gather" ? task.gathering.isHere(hero) : hero.isComeTo(task.to);
}

/** He does what he came for. */
function arrive(hero: CharacterHero, plan: Plan): void {
  const { task } = plan;
  // Wedged in he has no ground under him, and can jump all the same.
  const isFirm = hero.isOnGround || hero.aBody?.isSleeping;
  hero.rest();
  if (!isFirm) return;
  if (task.do === "go" || plan.hasJumped) {
    // A lift takes him away from where he was sent, unless he has only come down on it.
    const isOnLift = hero.isRiding && !(task.do === "go" && task.isDetour);
    const goal = plan.hasJumped ? plan.goal : task.to;
    const isMissed = goal !== null && !isOnLift && isOnOtherFloor(hero, goal);
    // Where he was told to go there was no ladder at hand yet.
    const mayTry = isMissed && task.do === "go" && !task.isDetour;
    if (!mayTry || !findWay(hero, task.to, plan.leader)) hero.end(!isMissed);
  } else if (task.do === "jump") {
    hero.leap(task.jump.vx, task.jump.vy);
    if (task.onTo) hero.order(task.onTo, plan.leader);
    else plan.hasJumped = true;
  } else if (task.do === "drop") hero.order(task.onTo, plan.leader);
  else if (task.do === "climb") takeLadder(hero, task.ladder);
  else if (task.do === "gather") task.gathering.update();
  else if (hero.framesInState >= STANDS) use(hero, task.element);
}

function use(hero: CharacterHero, element: PhysicsMovie): void {
  hero.end(element.buttonMode);
  if (element.buttonMode) operate(hero, element);
}

function operate({ physWorld: world }: CharacterHero, element: PhysicsMovie): void {
  element.mouseDown();
  // Those who came along for it would undo it.
  for (const one of world.wumbas) {
    const { errand, leader, task } = one.plan ?? {};
    if (!task || errand?.do !== "use" || errand.element !== element) continue;
    const onTo = { do: "go", to: errand.to } as const;
    one.order(task === errand ? onTo : ({ ...task, onTo } as Task), leader);
  }
}

/** He pushes what stands in his way, jumps over it, or his way ends here. */
function meet(hero: CharacterHero, plan: Plan, obstacle: PhysicsMovie): void {
  if (push(hero, obstacle)) return;
  // Pressed against it his wheel would stick there.
  hero.setPos({ x: hero.x - hero.speedVector.x, y: hero.y });
  // What he was sent to in front of it he has reached.
  if (hero.isComeTo(plan.task.to, hero.radius + 2)) arrive(hero, plan);
  else if (hop(hero, plan, obstacle)) return;
  else if (plan.mayWait(hero.isRiding || isOpening(obstacle))) {
    plan.delay = "friends";
  } else hero.end(false);
}

/** A gate or a lift that moves will soon be out of the way. */
const isOpening = ({ isLift, velocityY }: PhysicsMovie): boolean =>
  isLift && Math.abs(velocityY) > STILL;

/**
 * A lift may still bring him there; friends may move what is in the way, or help him against it. Who walks on
 * ahead of him does not.
 */
function areFriendsBusy(hero: CharacterHero, { leader, task: { to } }: Plan): boolean {
  const isBusy = ({ plan, isPushing, x }: CharacterHero): boolean => {
    const isAhead = Math.abs(to.x - x) < Math.abs(to.x - hero.x) - hero.radius;
    return plan?.leader === leader && !plan?.delay && (isPushing || !isAhead);
  };
  const { wumbas } = hero.physWorld;
  return hero.framesInState < MOMENT || hero.isRiding || wumbas.some(isBusy) || wumbas.some(drops);
}

/** What he has pushed over an edge may fill the gap there. */
const drops = ({ pushObj }: CharacterHero): boolean => (pushObj?.velocityY ?? 0) > STILL;

function isHeldUp(hero: CharacterHero, plan: Plan): boolean {
  const { delay } = plan;
  const isOver =
    (delay === "ladder" && plan.ladder !== null && hasRoom(plan.ladder, hero)) ||
    (delay === "water" && !hero.isRiding && !isAtWater(hero, plan)) ||
    (delay === "friends" && !areFriendsBusy(hero, plan));
  if (isOver) plan.delay = "";
  return plan.delay !== "";
}

/** He waits for a seat, or sits on one. */
const isHeldByMill = (hero: CharacterHero, { task }: Plan): boolean =>
  hero.physWorld.getInherited(Mill).some((mill) => mill.holds(hero, task.to.x));

/** Nobody walks into it on his way to somewhere else, nor over board. */
function isAtWater(hero: CharacterHero, { task }: Plan): boolean {
  const side = Math.sign(task.to.x - hero.x);
  return (
    task.do !== "jump" && isAtBrink(hero, side) && (isAfloat(hero) || !isDeadlyPlace(hero, task.to))
  );
}

const isAfloat = ({ isRiding, myGrounds1: ground }: CharacterHero): boolean =>
  isRiding || ground instanceof BasketToExit || ground instanceof PhysicsMoving;

/** What was to carry him to land does not move any more. */
function isStranded(hero: CharacterHero, plan: Plan): boolean {
  const { velocityX = 0, velocityY = 0 } = hero.myGrounds1 ?? {};
  const isStill = Math.hypot(velocityX, velocityY) < STILL;
  return plan.delay === "water" && plan.drifts(isStill && !hasTaxi(hero));
}

/** What carries him may still come to land. */
function waitOrEnd(hero: CharacterHero, plan: Plan): void {
  // A boat leaves when all are in it.
  const isAlone = plan.leader === null && hero.myGrounds1 instanceof BasketToExit;
  const isCarried = (isAfloat(hero) || hasTaxi(hero)) && !(isAlone && !hero.isRiding);
  const isFilling = hero.physWorld.wumbas.some(drops);
  if ((isCarried || isFilling) && plan.task.do !== "jump") {
    plan.delay = isCarried ? "water" : "friends";
    hero.rest();
  } else {
    const { to } = plan.task;
    hero.end(hero.isComeTo(to, 2 * hero.radius) && !isOnOtherFloor(hero, to));
  }
}
