import { findWay, wayInto } from "../guide/route";
import type { Leg, Way } from "../guide/Way";
import type { PhysicsMovie } from "../physics/PhysicsMovie";
import type { CharacterHero } from "./CharacterHero";
import { hasRoom, takeLadder } from "./climbing";
import { push, pushOn, thinkOfBar } from "./obstacles";
import type { Plan, Task } from "./Plan";
import { queues } from "./room";
import { survivesJump } from "./ways";

/** In frames: nobody pulls a lever in passing. */
const STANDS = 3;
/** In metres per second. */
const STILL = 0.05;
/** In frames: so long it takes until a boat leaves or a gate is open, and so long he waits until one comes. */
const LEAVES = 48;
const COMES = 240;
/** In frames: so often he looks whether he can go on, and how far, while he walks on what moves. */
const MOMENT = 8;
const GLANCE = 2;
/** Of his farthest jump. */
const HOP = 0.3;
/** In pixels: so near he is before the jump, the ladder or the edge to which he goes. */
const EDGE = 14;
/** In pixels: soles so near are where a leg leads, and a landing so near is as good. */
const LEVEL = 16;
const BESIDE = 50;

/**
 * Decides what a hero's legs do next, by what he was told and what his body is doing: called each frame, and
 * at once with each order. In the air, on a ladder or in a pose they do nothing; he goes on after it.
 */
export function pursue(hero: CharacterHero): void {
  if (hero.isFlying) useInPassing(hero);
  const { plan, obstacle } = hero;
  hero.obstacle = null;
  if (!hero.isGoState) return;
  if (!plan || isHeldUp(hero, plan)) hero.rest();
  // He was only to jump.
  else if (plan.hasJumped) hero.end();
  // Wedged in he has no ground under him, or his wheel dances on an edge.
  else if (hero.isOnGround || hero.aBody?.isSleeping || plan.isHopeless(hero.x)) {
    goOn(hero, plan, obstacle);
  }
}

/** A lever that was pressed while he was on his way through the air: he pulls it as he flies by. */
function useInPassing(hero: CharacterHero): void {
  const { task } = hero.plan ?? {};
  if (task?.do !== "use" || task.element.machine || task.element.canBeThrown !== 0) return;
  const { element } = task;
  if (!element.buttonMode || !element.myMC.hitTestObject(hero.myMC)) return;
  hero.order(null);
  operate(hero, element);
}

const isCarried = ({ myGrounds1: ground }: CharacterHero): boolean => !!ground?.isMoving;

function look(hero: CharacterHero, { boards, firm, lift, task }: Plan): Way {
  if (task.do === "go" && task.whom?.deadly) return wayInto(hero, task.whom);
  const isOnLift = lift !== null && hero.grounds.has(lift);
  const to = isOnLift ? { x: task.to.x, y: hero.y + hero.radius - 1 } : task.to;
  return findWay(hero, to, { firm, boards });
}

/** On his feet. */
function goOn(hero: CharacterHero, plan: Plan, obstacle: PhysicsMovie | null): void {
  // What carries him takes his way along.
  const isAfloat = isCarried(hero) && !plan.isUnderway && hero.framesInState % GLANCE === 0;
  if (isAfloat) plan.way = null;
  plan.way ??= look(hero, plan);
  // A lift may bring him there, and a gate may open.
  const inWay = [hero.myGrounds1, plan.way.ground, plan.way.hindrance];
  if (!inWay.some((one) => typeof one === "object" && one?.isLift)) hero.explain();
  while (plan.leg && hasCome(hero, plan.leg, plan.isUnderway)) plan.endLeg();
  if (!plan.isSure && isBefore(hero, plan)) {
    // Something may have moved since he looked.
    plan.way = look(hero, plan);
    plan.isSure = isBefore(hero, plan);
  }
  if (plan.isUnderway) lookAgain(hero, plan);
  else if (isThere(hero, plan)) {
    hero.rest();
    if (plan.leg) begin(hero, plan, plan.leg);
    else arrive(hero, plan);
  } else if (obstacle) meet(hero, plan, obstacle);
  else if (plan.isHopeless(hero.x)) struggle(hero, plan);
  else if (hero.isPushing && (plan.next - hero.x) * hero.speedVector.x > 0) pushOn(hero);
  else {
    // Away from the wall at which he stands: his wheel would stick there.
    if (!hero.isGoing) hero.setPos({ x: hero.x + Math.sign(plan.next - hero.x), y: hero.y });
    hero.walk();
  }
}

function hasCome(hero: CharacterHero, { do: how, from, to }: Leg, isUnderway: boolean): boolean {
  const soles = hero.y + hero.radius;
  const away = Math.abs(soles - to.soles);
  if (away > LEVEL) return false;
  if (how !== "walk") return isUnderway && hero.isComeTo(to, BESIDE);
  return away < Math.abs(soles - from.soles) || hero.isComeTo(to);
}

const isBefore = (hero: CharacterHero, { isUnderway, leg }: Plan): boolean =>
  !!leg && !isUnderway && hero.isComeTo({ x: leg.from.x }, EDGE);

function isThere(hero: CharacterHero, { leg, next, task, way }: Plan): boolean {
  if (leg) return leg.do !== "walk" && hero.isComeTo({ x: next });
  if (task.do === "gather" && task.gathering.isHere(hero)) return true;
  // He rolls down on something, and is still above it.
  if (way && way.end.soles - hero.y - hero.radius > LEVEL) return false;
  return hero.isComeTo({ x: next }) || (!way?.isThere && queues(hero, next));
}

/** He jumps from exactly there, or takes hold of the ladder. */
function begin(hero: CharacterHero, plan: Plan, leg: Leg): void {
  if (leg.do === "climb") takeLadder(hero, leg.ladder);
  else if (leg.do === "jump" && hero.canHop) {
    hero.setPos({ x: leg.from.x, y: leg.from.soles - hero.radius });
    hero.leap(leg.share, -1);
    plan.isUnderway = true;
  } else hero.end(false);
}

/** He does what he came for, or cannot get any nearer. */
function arrive(hero: CharacterHero, plan: Plan, isNear = isThere(hero, plan)): void {
  const { task } = plan;
  // What was in the way may be gone by now; but he may have opened it himself, and it closes behind him.
  if (!plan.way?.isThere && !hero.isComeTo({ x: plan.triedAt })) {
    plan.triedAt = hero.x;
    plan.way = look(hero, plan);
    if (plan.way.isThere) return;
  }
  if (!plan.way?.isThere) {
    if (!mayChange(hero, plan)) hero.end(false);
    else {
      plan.delay = hero.myGrounds1?.machine ? "water" : "friends";
      // It takes long until a boat comes.
      if (plan.boards) hero.explain();
    }
  } else if (plan.leg || !isNear) return;
  else if (task.do === "go") hero.end();
  else if (task.do === "jump") {
    hero.leap(task.jump.vx, task.jump.vy);
    if (task.onTo) hero.order(task.onTo, plan.leader);
    else plan.hasJumped = true;
  } else if (task.do === "climb") hero.end();
  else if (task.do === "gather") task.gathering.update();
  else if (hero.framesInState >= STANDS) use(hero, task.element);
}

function use(hero: CharacterHero, element: PhysicsMovie): void {
  // What was only to be taken is gone by now.
  hero.end(element.buttonMode || !element.stage);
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

/** He pushes what stands in his way, or looks for a way round it. */
function meet(hero: CharacterHero, plan: Plan, obstacle: PhysicsMovie): void {
  if (obstacle.machine && !obstacle.standable) {
    // A springboard: it was solid for him in the air, and on foot he passes.
    hero.setAllMyBitsB2();
    return;
  }
  if (!plan.firm.has(obstacle) && push(hero, obstacle)) return;
  // Pressed against it his wheel would stick there.
  hero.setPos({ x: hero.x - hero.speedVector.x, y: hero.y });
  // He was only sent to something in front of it, and is there.
  if (!plan.leg && hero.isComeTo({ x: plan.next }, hero.radius + 2)) {
    hero.rest();
    arrive(hero, plan, true);
    return;
  }
  if (hero.grounds.has(obstacle) || plan.firm.has(obstacle)) hopOn(hero, plan);
  if (obstacle.isMoving) {
    plan.blocker = obstacle;
    hero.rest();
  } else plan.firm.add(obstacle);
  lookAgain(hero, plan);
}

/** He gets no nearer. What did not help once does not help again. */
function struggle(hero: CharacterHero, plan: Plan): void {
  const load = hero.isPushing ? hero.pushObj : null;
  if (load) thinkOfBar(hero, load);
  const { boards, task, firm, looks } = plan;
  // Nobody gets onto what he was sent to push.
  const isMeant = !boards && load?.box.contains(task.to.x, task.to.y);
  if (isMeant || (looks > 0 && (!load || firm.has(load)))) hero.end(false);
  else {
    if (load) firm.add(load);
    else hopOn(hero, plan);
    lookAgain(hero, plan);
  }
}

/** His wheel has come to an edge that is too low to be seen, or he stands wedged in before one: he hops over it. */
function hopOn(hero: CharacterHero, { looks, next }: Plan): void {
  const share = HOP * Math.sign(next - hero.x);
  if (looks < 2 && hero.canHop && survivesJump(hero, share)) hero.leap(share, -1);
}

function lookAgain(hero: CharacterHero, plan: Plan): void {
  if (plan.lookAgain()) hero.end(false);
}

/** What carries him may bring him there; what falls, or friends, may still change what is in the way. */
function mayChange(hero: CharacterHero, { boards, leader }: Plan): boolean {
  const { party, physObjs, wumbas } = hero.physWorld;
  // Others of his group may push it away, or reach what opens it; not once one of them is sent somewhere else.
  const isAlong = (one: CharacterHero): boolean =>
    one !== hero && !!leader && one.plan?.leader === leader && party.has(one) && party.has(hero);
  const isBusy = (one: CharacterHero): boolean => isAlong(one) && !one.isStanding;
  const isBoarding = hero.myGrounds1?.machine
    ? hero.framesInState < LEAVES
    : boards && hero.framesInState < COMES;
  const isFalling = physObjs.some((one) => one.pushable && one.velocityY > STILL);
  return isBoarding || isCarried(hero) || isFalling || wumbas.some(isBusy);
}

function isHeldUp(hero: CharacterHero, plan: Plan): boolean {
  if (plan.blocker?.isMoving && hero.framesInState < LEAVES) return true;
  plan.blocker = null;
  if (plan.delay === "ladder" && plan.ladder && hasRoom(plan.ladder, hero)) plan.delay = "";
  if (plan.delay === "" || plan.delay === "ladder") return plan.delay !== "";
  if (hero.framesInState % MOMENT !== 0) return true;
  const way = look(hero, plan);
  if (!way.isThere && mayChange(hero, plan)) return true;
  plan.delay = "";
  plan.way = way;
  return false;
}
