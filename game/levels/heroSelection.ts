import { Point } from "zovir/geom";
import { ItemThrow } from "../elements/ItemThrow";
import { PhysicsSwitcher } from "../elements/PhysicsSwitcher";
import { Cor } from "../framework/Cor";
import { usesFinger } from "../framework/finger";
import type { CharacterHero } from "../heroes/CharacterHero";
import { followsOnLadder } from "../heroes/climbing";
import { canGetTo } from "../heroes/ways";
import type { WorkZone } from "./WorkZone";

/** Heroes that stand together, and so go together, by the ground that they share. */
export interface HeroGroup {
  readonly ground: number;
  readonly arr: CharacterHero[];
}
export type HeroGroups = Record<number, HeroGroup>;

const ALONE = -999;
/** Who stands so near joins the group, though on another ground. */
const NEAR = { x: 100, y: 30 };
/** What is above or below the pointer is nearer than it looks. */
const HEIGHT_COUNTS = 0.1;
/** In pixels: farther away nobody points at him. */
const MINI_SIZE = 40;

/** In pixels: soles so near are on the ground of a switch. */
const STEP = 20;

/** Decides which hero a tap at the pointer would move; called every frame, and before each tap. */
export function selectHero(zone: WorkZone): void {
  for (const hero of zone.wumbas) measure(zone, hero);
  const candidates = findCandidates(zone);
  zone.wumbasMouse = candidates;
  const nearest = nearestOf(candidates);
  if (nearest) nearest.isSelected = true;
  const chosen = nearest ?? zone.currentWumba;
  showSmallOne(zone, chosen);
  if (zone.useGroups) groupHeroes(zone, chosen);
  zone.party.update(chosen);
}

const nearestOf = (heroes: readonly CharacterHero[]): CharacterHero | null =>
  heroes.reduce<CharacterHero | null>(
    (best, hero) => (best && best.mouseDist <= hero.mouseDist ? best : hero),
    null,
  );

/** Who was guided last keeps the word, he and those who go with him. Others are pressed first. */
function findCandidates(zone: WorkZone): CharacterHero[] {
  const { wumbas, currentWumba, lastSelectedWumba, party } = zone;
  const gathers = (hero: CharacterHero): boolean => !!hero.gathering && hero.plan?.leader === hero;
  const leader = wumbas.find((hero) => hero.isSpecialState || hero.throw_mc || gathers(hero));
  if (leader) return [leader];
  const alone = wumbas.find((hero) => hero.isOneSelected || hero.isActionSelectedAndHave);
  if (alone) return atHandOf(zone, alone) ?? [alone];
  // Who has left the ladder that others are still to climb is the one to send on.
  const { members } = party;
  const ahead = members.filter((hero) => members.some((one) => followsOnLadder(one, hero)));
  if (ahead.length > 0) return ahead;
  const awake = wumbas.filter((hero) => hero.canMouseGoJump);
  const atSwitch = findAtSwitch(zone, awake);
  const able = awake.filter((hero) => !hero.isHome);
  // On his ladder, or in the air, he hears where the others are sent.
  const led = able.filter((hero) => party.has(hero));
  if (currentWumba && !able.includes(currentWumba) && led.length > 0 && atSwitch.length === 0) {
    return led;
  }
  // In the middle of something: no tap on his way may reach another.
  if (currentWumba && !currentWumba.killed && !currentWumba.isStanding) {
    const isElsewhere = currentWumba.isGoing && !atSwitch.includes(currentWumba);
    return isElsewhere && atSwitch.length > 0 ? atSwitch : [currentWumba];
  }
  if (atSwitch.length > 0) return atSwitch;
  const guided = able.filter((hero) => hero === lastSelectedWumba || party.has(hero));
  return guided.length > 0 ? guided : able;
}

function pointerOf({ stage }: WorkZone): Point {
  const { mouseX = 0, mouseY = 0 } = stage ?? {};
  return new Point(Cor.corX_(mouseX), Cor.corY_(mouseY));
}

/** What one points at to use it, and the ground on which it stands. */
interface Tool {
  readonly x: number;
  readonly soles: number;
  /** It matters who stands on it. */
  readonly isPlate: boolean;
}

function pointedTool(zone: WorkZone): Tool | null {
  const pointer = pointerOf(zone);
  const lever = zone.getInherited(PhysicsSwitcher).find((one) => one.isAt(pointer));
  if (lever) return { x: lever.x, soles: lever.y, isPlate: lever.autoOn !== 0 };
  for (const thing of zone.getInherited(ItemThrow)) {
    const box = thing.myMC.getBounds(thing.parent);
    if (thing.canBeThrown !== 0 && box.containsPoint(pointer))
      return { x: thing.x, soles: box.bottom, isPlate: false };
  }
  return null;
}

/**
 * Of a lever, a button or a thing at the pointer: those who could walk to it, if need be without being chosen.
 * Who is at the exit may have it at hand.
 */
function findAtSwitch(zone: WorkZone, heroes: CharacterHero[]): CharacterHero[] {
  const tool = pointedTool(zone);
  if (!tool) return [];
  const there = heroes.filter((hero) => Math.abs(solesOf(hero) - tool.soles) < STEP);
  const led = there.filter((hero) => zone.party.has(hero) || hero.isHome);
  return led.length > 0 ? led : there;
}

/** What the chosen one does not get to, a friend may have at hand. */
function atHandOf(zone: WorkZone, alone: CharacterHero): CharacterHero[] | null {
  const tool = pointedTool(zone);
  if (!tool || tool.isPlate || canGetTo(alone, tool.x, tool.soles)) return null;
  const others = zone.wumbas.filter((one) => one !== alone && one.canMouseGoJump);
  const there = others.filter((one) => canGetTo(one, tool.x, tool.soles));
  return there.length > 0 ? there : null;
}

function measure({ stage }: WorkZone, hero: CharacterHero): void {
  if (!stage) return;
  const dx = hero.x + hero.point_mc.x * hero.scaleX - Cor.corX_(stage.mouseX);
  const dy = hero.y + hero.point_mc.y * hero.scaleY - Cor.corY_(stage.mouseY);
  const isOnMini =
    hero.classS === "wumbaMini" &&
    Math.hypot(dx, dy) < MINI_SIZE &&
    hero.myMC.hitTestPoint(stage.mouseX, stage.mouseY, true);
  hero.mouseDist = isOnMini ? 0 : dx * dx + HEIGHT_COUNTS * dy * dy;
}

/** The small one stays in front of the others, unless one of them is pointed at. */
function showSmallOne({ wumbas, wumbasObj, stage }: WorkZone, chosen: CharacterHero | null): void {
  const mini = wumbasObj.wumbaMini;
  if (!mini || !chosen || !stage || chosen === mini) return;
  // A finger is gone again.
  const isPointedAt = !usesFinger() && chosen.myMC.hitTestPoint(stage.mouseX, stage.mouseY);
  const front = isPointedAt ? chosen : mini;
  const depth = (hero: CharacterHero): number => hero.parent?.getChildIndex(hero) ?? -1;
  if (wumbas.some((hero) => depth(hero) > depth(front))) front.moveForwardLayer();
}

const solesOf = ({ y, radius }: CharacterHero): number => y + radius;

function groupHeroes(zone: WorkZone, chosen: CharacterHero | null): void {
  const keyOf = (hero: CharacterHero): number => hero.myDynamicGroup?.ground ?? ALONE;
  const busy = new Set(zone.wumbas.filter(isBusy).map(keyOf));
  const groups: HeroGroups = {};
  for (const hero of zone.wumbas) {
    if (busy.has(keyOf(hero))) continue;
    const canCome = !hero.isActiveState || hero.isGoing || hero.isFlying;
    if (canCome && hero.enableMovement) hero.addToGroup(groups);
    else hero.myDynamicGroup = null;
  }
  const mine = chosen?.myDynamicGroup;
  if (!chosen || !mine) return;
  for (const hero of zone.wumbas) {
    const isElsewhere = hero.myDynamicGroup && hero.myDynamicGroup !== mine;
    const isLevel = Math.abs(solesOf(hero) - solesOf(chosen)) < NEAR.y;
    const isNear = isLevel && Math.abs(hero.x - chosen.x) <= NEAR.x;
    if (isElsewhere && isNear) hero.addToGroup(groups, mine.ground);
  }
}

function isBusy(hero: CharacterHero): boolean {
  const hasLostGround = !hero.myGrounds1 && !hero.isFlying;
  return (
    hero.isActiveState ||
    hero.waitLadder !== null ||
    hero.isFlying ||
    hero.framesFalling > 0 ||
    hasLostGround
  );
}
