import { Point } from "zovir/geom";
import type { Bounds } from "../physics/engine/World";
import { SCALE } from "../physics/GameSettings";
import type { PhysicsMovie } from "../physics/PhysicsMovie";
import { isBlocked } from "../physics/sight";
import { play } from "../sound/play";
import type { CharacterHero } from "./CharacterHero";
import { Gathering } from "./Gathering";
import { useOf } from "./group";
import { JointMovement } from "./JointMovement";
import { placesAt } from "./room";
import { addArrow, canSwing, dropArrow, roomySide, type ThrowArrow } from "./ThrowArrow";
import { getSound, WUMBA_BIG, WUMBA_MINI, WUMBAS_ACTIVITIES } from "./traits";
import { canGetTo } from "./ways";

/** In pixels. The chain needs room below, the tower above. */
const LOWEST_CHAIN = 350;
const HIGHEST_TOWER = 150;
/** Where the small one is in the picture of the throw, seen from the thrower. */
const IN_ARMS = { x: 22, y: -12 };
/** In pixels: so high it reaches, and so far they go for it. */
const TOWER = { height: 170, aside: 150, room: 110 };
/** In pixels, from his middle: what stands on his own ground is not below it. */
const BELOW = 40;
/** In pixels: who stands so near would be behind the arrow. */
const BESIDE = 70;
const MINI_STRENGTH = 1.4;

export function isAvailable(hero: CharacterHero, id: string): boolean {
  const { main, uses } = WUMBAS_ACTIVITIES[id];
  const { physWorld: world, myDynamicGroup: group, y } = hero;
  if (!world.unlocked.has(id) || world.mouseBusy || !group) return false;
  if (id === "hang" && (y > LOWEST_CHAIN || !hero.myGrounds1?.canHang)) return false;
  if (id === "pyramid" && (y < HIGHEST_TOWER || hasRoof(hero, placeOfTower(hero)))) return false;
  // A friend behind a wall cannot come.
  const leader = world.wumbasObj[main];
  return uses.every((name) => {
    const one = group.arr.find(({ classS }) => classS === name);
    return one?.isGoState && one.Visible && canGetTo(one, leader.x, leader.y + leader.radius);
  });
}

/** The picture over a hero was pressed. */
export function doAct(hero: CharacterHero, id: string): void {
  const { party, wumbasObj } = hero.physWorld;
  party.hear();
  const performer = wumbasObj[WUMBAS_ACTIVITIES[id].main];
  const aim = id === "throw_mini" ? null : getNearestSwitch(performer, id);
  if (aim) performer.scaleX = performer.x < aim.getCenterGraphicsX() ? 1 : -1;
  else if (id === "throw_mini") performer.scaleX = freeSide(performer);
  performer.doActionNow(id);
  hero.say("specialAction");
}

/** To where there is more of the level, unless the arrow would hide a friend there. */
function freeSide({ physWorld, x }: CharacterHero): number {
  const side = roomySide(x);
  const { x: other } = physWorld.wumbasObj[WUMBA_BIG] ?? { x: Number.NaN };
  return Math.abs(other - x) < BESIDE ? Math.sign(x - other) || side : side;
}

/** What it may be for: a tower for what only a tower reaches, a chain for something lower. */
function getNearestSwitch(hero: CharacterHero, id: string): PhysicsMovie | null {
  const { physWorld: world, x, y } = hero;
  const isForTower = (one: PhysicsMovie): boolean =>
    y - one.y > hero.traits.height &&
    y - one.y < TOWER.height &&
    canGetTo(hero, one.getCenterGraphicsX());
  const isInReach = (one: PhysicsMovie): boolean =>
    id === "pyramid" ? isForTower(one) : one.y >= y + BELOW;
  const aims = world.physObjs.filter((one) => one.operable && isInReach(one));
  for (const aim of aims) aim.dxChar = Math.abs(x - aim.getCenterGraphicsX());
  return aims.sort((a, b) => a.dxChar - b.dxChar)[0] ?? null;
}

/** Under what is near, else right here. */
function placeOfTower(hero: CharacterHero): number {
  const aim = getNearestSwitch(hero, "pyramid");
  return aim && aim.dxChar < TOWER.aside ? aim.getCenterGraphicsX() : hero.x;
}

/** A tower would stand through it. */
const hasRoof = (hero: CharacterHero, x: number): boolean =>
  isBlocked(hero, { x, y: hero.y }, { y: -TOWER.room });

/** They come to him, to the edge from which they hang, or under what is near; and then it begins. */
export function gather(hero: CharacterHero, id: string): void {
  const edge = id === "hang" ? nearestEdge(hero) : null;
  const place = id === "pyramid" ? placeOfTower(hero) : hero.x;
  hero.isSelected = true;
  hero.physWorld.party.callAll();
  const friends = WUMBAS_ACTIVITIES[id].uses.map((name) => hero.physWorld.wumbasObj[name]);
  new Gathering(hero, friends, id, edge?.x ?? place, edge?.side ?? 0).call();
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
  WUMBAS_ACTIVITIES[id].uses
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
    hero.setPos({ x: x - hero.scaleX * hero.radius, y: hero.y });
  }
  // They hop down from each other to where they stand then.
  const down = others.filter((other) => other.isStanding);
  for (const [one, place] of placesAt([hero, ...down], hero)) {
    const { end } = one.wayTo({ x: place, y: one.y });
    if (one !== hero) one.setPos({ x: end.x, y: end.soles - one.radius });
  }
  new JointMovement(hero, id, x - hero.x);
}

export function throwMini(mini: CharacterHero, thrower: CharacterHero, arrow: ThrowArrow): void {
  arrow.throwIt(true, mini);
  const { x, y } = arrow.getVector();
  mini.state = "fly";
  mini.showAnimation("fly_mini");
  mini.scaleX = x < 0 ? -1 : 1;
  thrower.scaleX = mini.scaleX;
  mini.throwMe(x, y, arrow.m);
  play(getSound(mini.traits.sound, "end_action")!, thrower.x);
  mini.isSelected = true;
  // The others stay where they are.
  mini.physWorld.party.choose(mini);
  // He flips the lever at which he was thrown as he flies by.
  const lever = mini.physWorld.physObjs.find((one) => one.flips && one.isAimedAt);
  if (lever) mini.order(useOf(lever, mini));
}
