import { Cor } from "../framework/Cor";
import { usesFinger } from "../framework/finger";
import type { CharacterHero } from "../heroes/CharacterHero";
import type { WorkZone } from "./WorkZone";

/** Heroes that stand together, and so can do things together, by the ground that they share. */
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

/** Of those who have a ring, the one next to the pointer leads; called every frame, and before each tap. */
export function selectHero(zone: WorkZone): void {
  for (const hero of zone.wumbas) measure(zone, hero);
  const { currentWumba, party, wumbas } = zone;
  const gathers = (hero: CharacterHero): boolean => !!hero.gathering && hero.plan?.leader === hero;
  // In what they do together, one friend answers for all.
  const first = wumbas.find((hero) => hero.isSpecialState || hero.throw_mc || gathers(hero));
  zone.wumbasMouse = first ? [first] : party.members;
  const nearest = nearestOf(zone.wumbasMouse);
  if (nearest) nearest.isSelected = true;
  const chosen = nearest ?? currentWumba;
  showSmallOne(zone, chosen);
  if (zone.useGroups) groupHeroes(zone, chosen);
}

const nearestOf = (heroes: readonly CharacterHero[]): CharacterHero | null =>
  heroes.reduce<CharacterHero | null>(
    (best, hero) => (best && best.mouseDist <= hero.mouseDist ? best : hero),
    null,
  );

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
