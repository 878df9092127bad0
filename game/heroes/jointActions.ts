import { Point } from "zovir/geom";
import { PhysicsSwitcher } from "../elements/PhysicsSwitcher";
import { PhysicsWheel } from "../elements/PhysicsWheel";
import type { Bounds } from "../physics/engine/World";
import { SCALE } from "../physics/GameSettings";
import type { PhysicsMovie } from "../physics/PhysicsMovie";
import { play } from "../sound/play";
import { addArrow, dropArrow } from "./aiming";
import type { CharacterHero } from "./CharacterHero";
import { Gathering } from "./Gathering";
import { JointMovement } from "./JointMovement";
import { placesAt } from "./room";
import { canSwing, roomySide, type ThrowArrow } from "./ThrowArrow";
import { WUMBA_BIG, WUMBA_MINI, WUMBA_SLIM } from "./traits";
import { canGetTo, isOnSameGround } from "./ways";

interface JointAction {
  /** Shows all of them; the others are hidden meanwhile. */
  readonly main: string;
  readonly uses: readonly string[];
}

/** What they can do together, once a level's node `unlocks` it. Also the names of the states. */
const ACTIONS: Readonly<Record<string, JointAction>> = {
  throw_mini: { main: WUMBA_SLIM, uses: [WUMBA_SLIM, WUMBA_MINI] },
  pyramid: { main: WUMBA_BIG, uses: [WUMBA_BIG, WUMBA_SLIM, WUMBA_MINI] },
  hang: { main: WUMBA_SLIM, uses: [WUMBA_SLIM, WUMBA_BIG, WUMBA_MINI] },
};

/** In pixels. The chain needs room below, the tower above. */
const LOWEST_CHAIN = 350;
const HIGHEST_TOWER = 150;
/** Where the small one is in the picture of the throw, seen from the thrower. */
const IN_ARMS = { x: 22, y: -12 };
/** How far it reaches, and how far they go for a place. */
const TOWER = { height: 170, aside: 150 };
const BELOW_GROUND = 40;
/** In pixels: so near friends stand when they have come together. */
const TOGETHER = 80;
const MINI_STRENGTH = 1.4;

export const isTogether = (state: string | null): state is string =>
  state !== null && state in ACTIONS;

export function isAvailable(hero: CharacterHero, id: string): boolean {
  const { main, uses } = ACTIONS[id];
  const { physWorld: world, myDynamicGroup: group, y } = hero;
  if (!world.unlocked.has(id) || world.mouseBusy || !group) return false;
  if (id === "hang" && (y > LOWEST_CHAIN || !hero.myGrounds1?.canHang)) return false;
  if (id === "pyramid" && y < HIGHEST_TOWER) return false;
  // Whom a wall keeps away could only be there by magic.
  const leader = world.wumbasObj[main];
  return uses.every((name) => {
    const one = group.arr.find(({ classS }) => classS === name);
    return one?.isGoState && one.Visible && canGetTo(one, leader.x, leader.y + leader.radius);
  });
}

/** The picture over a hero was pressed. */
export function doAct(hero: CharacterHero, id: string): void {
  hero.physWorld.party.hear();
  const performer = hero.physWorld.wumbasObj[ACTIONS[id].main];
  const aim = getNearestSwitch(performer, id);
  if (aim) performer.scaleX = performer.x < aim.getCenterGraphicsX() ? 1 : -1;
  else if (id === "throw_mini") performer.scaleX = roomySide(performer.x);
  performer.doActionNow(id);
  hero.say("specialAction");
}

/** What it may be for. */
function getNearestSwitch(hero: CharacterHero, id: string): PhysicsMovie | null {
  const isInReach = (one: PhysicsMovie): boolean => {
    const x = one.getCenterGraphicsX();
    if (id === "pyramid") return isForTower(hero, one);
    if (id === "hang") return one.y >= hero.y + BELOW_GROUND;
    return one instanceof PhysicsSwitcher && !one.autoOn && !canGetTo(hero, x, one.y);
  };
  const { physWorld: world } = hero;
  const switches = world.getInherited(PhysicsSwitcher).filter(({ isSpent }) => !isSpent);
  const aims = [...switches, ...world.getInherited(PhysicsWheel)].filter(isInReach);
  for (const aim of aims) aim.dxChar = Math.abs(hero.x - aim.getCenterGraphicsX());
  return aims.sort((a, b) => a.dxChar - b.dxChar)[0] ?? null;
}

/** `lever`: what it is for, if one has said so. */
export function gather(
  hero: CharacterHero,
  id: string,
  lever: PhysicsSwitcher | null = null,
): void {
  const edge = id === "hang" ? nearestEdge(hero) : null;
  const place = id === "pyramid" ? placeOfTower(hero) : placeOfThrow(hero);
  const x = edge?.x ?? lever?.getCenterGraphicsX() ?? place;
  hero.isSelected = true;
  hero.isOneSelected = true;
  hero.isOneSelected = false;
  hero.isActionSelected = true;
  hero.isActionSelected = false;
  const friends = ACTIONS[id].uses.map((name) => hero.physWorld.wumbasObj[name]);
  new Gathering(hero, friends, id, x, edge?.side ?? 0, lever).call();
}

/** Nobody reaches it from the ground, and a tower does. */
export function isForTower(hero: CharacterHero, one: PhysicsMovie): boolean {
  const high = hero.y - one.y;
  const needsTower = high > hero.traits.height && high < TOWER.height;
  return needsTower && isOnSameGround(hero, one.getCenterGraphicsX());
}

/** Where the small one is, if he has gone ahead: he was pressed there. */
function placeOfThrow(hero: CharacterHero): number {
  const { x, y, radius } = hero.physWorld.wumbasObj[WUMBA_MINI];
  const isAway = Math.abs(x - hero.x) > TOGETHER;
  return isAway && canGetTo(hero, x, y + radius) ? x : hero.x;
}

/** Under the switch that it is for, if that is near. */
function placeOfTower(hero: CharacterHero): number {
  const aim = getNearestSwitch(hero, "pyramid");
  return aim && aim.dxChar < TOWER.aside ? aim.getCenterGraphicsX() : hero.x;
}

const bounds: Bounds = { left: 0, top: 0, right: 0, bottom: 0 };

/** Of the ground under him: on the side of what they want to reach, else the nearer one. */
function nearestEdge(hero: CharacterHero): { x: number; side: number } | null {
  const shape = hero.myGrounds1?.myShapes[0];
  if (!shape) return null;
  const { left, right } = shape.bounds(bounds);
  const x = getNearestSwitch(hero, "hang")?.getCenterGraphicsX() ?? hero.x;
  const isLeft = x - left * SCALE < right * SCALE - x;
  return isLeft ? { x: left * SCALE, side: -1 } : { x: right * SCALE, side: 1 };
}

const othersIn = (hero: CharacterHero, id: string): CharacterHero[] =>
  ACTIONS[id].uses
    .filter((name) => name !== hero.classS)
    .map((name) => hero.physWorld.wumbasObj[name]);

export function startTogether(hero: CharacterHero, id: string): void {
  hero.track(`${id} true`);
  hero.isSelected = true;
  for (const other of othersIn(hero, id)) other.Visible = false;
  hero.stopPhysicsGo();
  // Beyond the edge he has no ground.
  if (id === "hang") hero.aBody?.hold(true);
  if (id === "throw_mini") {
    const y = hero.y + IN_ARMS.y;
    if (!canSwing(hero, hero.scaleX, y)) hero.scaleX = -hero.scaleX;
    const place = new Point(hero.x + IN_ARMS.x * hero.scaleX, y);
    addArrow(hero, hero.physWorld.wumbasObj[WUMBA_MINI], MINI_STRENGTH, place);
  }
}

/** However it ends. */
export function endTogether(hero: CharacterHero, id: string): void {
  hero.track(`${id} false`);
  const others = othersIn(hero, id);
  for (const other of others) other.Visible = true;
  dropArrow(hero);
  const { x } = hero;
  if (id === "hang") {
    // Back from the edge, or he would slip off.
    hero.aBody?.hold(false);
    hero.setPos({ x: x - hero.scaleX * hero.radius, y: hero.y });
  }
  // They hop down from each other to where they stand then.
  const down = others.filter((other) => other.isStanding);
  for (const [one, place] of placesAt([hero, ...down], hero)) {
    if (one !== hero) one.setPos({ x: place, y: one.y });
  }
  new JointMovement(hero, `${id}_out`, x - hero.x);
}

export function throwMini(mini: CharacterHero, thrower: CharacterHero, arrow: ThrowArrow): void {
  arrow.throwIt(true, mini);
  const { x, y } = arrow.getVector();
  mini.state = "fly";
  mini.showAnimation("fly_mini");
  mini.scaleX = x < 0 ? -1 : 1;
  thrower.scaleX = mini.scaleX;
  mini.throwMe(x, y, arrow.m);
  play("wumb_throw", thrower.x);
  mini.isSelected = true;
  // The others stay where they are.
  mini.physWorld.party.choose(mini);
}
