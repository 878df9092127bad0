import { Cor } from "../framework/Cor";
import type { CharacterHero } from "../heroes/CharacterHero";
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

/** Decides which hero a tap at the pointer would move; called every frame, and before each tap. */
export function selectHero(zone: WorkZone): void {
  const chosen = chooseByPointer(zone) ?? zone.currentWumba;
  if (zone.wumbasMouse.length === 0) chosen?.moveForwardLayer();
  const mini = zone.wumbasObj.wumbaMini;
  if (chosen && mini && chosen !== mini && !isPointerOver(zone, chosen, false)) {
    mini.moveForwardLayer();
  }
  if (zone.useGroups) groupHeroes(zone, chosen);
}

function chooseByPointer(zone: WorkZone): CharacterHero | null {
  const candidates = findCandidates(zone);
  zone.wumbasMouse = candidates;
  if (candidates.length === 0) return null;
  const nearest = candidates.reduce((best, hero) =>
    hero.mouseDist < best.mouseDist ? hero : best,
  );
  const group = nearest.myDynamicGroup?.arr;
  const { currentWumba } = zone;
  if (group?.length === candidates.length && currentWumba && candidates.includes(currentWumba)) {
    nearest.isSelected = true;
  } else nearest.moveForwardLayer();
  if (!zone.currentWumba) {
    const isWhole = group?.length === zone.wumbas.length;
    if (isWhole || isPointerOver(zone, nearest, false)) nearest.isSelected = true;
  }
  return nearest;
}

function findCandidates(zone: WorkZone): CharacterHero[] {
  const able = zone.wumbas.filter(
    (hero) => hero.canMouseGoJump || hero.isOneSelected || hero.isActionSelected,
  );
  for (const hero of able) measure(zone, hero);
  const { currentWumba, lastSelectedWumba } = zone;
  if (able.length > 1) {
    const only = able.find(
      (hero) =>
        hero.isOneSelected ||
        hero.isActionSelectedAndHave ||
        (hero.isSelected && !currentWumba?.isStanding),
    );
    if (only) return [only];
  }
  const group =
    lastSelectedWumba && able.includes(lastSelectedWumba) && lastSelectedWumba.myDynamicGroup;
  if (!group) return able;
  for (const hero of group.arr) measure(zone, hero);
  return [...group.arr];
}

function measure(zone: WorkZone, hero: CharacterHero): void {
  const { stage } = zone;
  if (!stage) return;
  const dx = hero.x + hero.point_mc.x * hero.scaleX - Cor.corX_(stage.mouseX);
  const dy = hero.y + hero.point_mc.y * hero.scaleY - Cor.corY_(stage.mouseY);
  const isOnMini = hero.classS === "wumbaMini" && isPointerOver(zone, hero, true);
  hero.mouseDist = isOnMini ? 0 : dx * dx + HEIGHT_COUNTS * dy * dy;
}

function isPointerOver({ stage }: WorkZone, hero: CharacterHero, byShape: boolean): boolean {
  return stage !== null && hero.myMC.hitTestPoint(stage.mouseX, stage.mouseY, byShape);
}

function groupHeroes(zone: WorkZone, chosen: CharacterHero | null): void {
  const keyOf = (hero: CharacterHero): number => hero.myDynamicGroup?.ground ?? ALONE;
  const busy = new Set(zone.wumbas.filter(isBusy).map(keyOf));
  const groups: HeroGroups = {};
  for (const hero of zone.wumbas) {
    if (busy.has(keyOf(hero))) continue;
    if (!hero.isActiveState || hero.isGoing || hero.isFlying) hero.addToGroup(groups);
    else hero.myDynamicGroup = null;
  }
  const mine = chosen?.myDynamicGroup;
  if (!chosen || !mine) return;
  for (const hero of zone.wumbas) {
    const isElsewhere = hero.myDynamicGroup && hero.myDynamicGroup !== mine;
    const isNear = Math.abs(hero.x - chosen.x) <= NEAR.x && Math.abs(hero.y - chosen.y) < NEAR.y;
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
