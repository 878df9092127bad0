import { Point } from "zovir/geom";
import { getTimer } from "zovir/utils";
import { CharacterOther } from "../creatures/CharacterOther";
import { snatch } from "../creatures/snatch";
import type { PhysicsMovie } from "../physics/PhysicsMovie";
import { isBlocked, isFirm } from "../physics/sight";
import { play } from "../sound/play";
import { create } from "../symbols/create";
import type { CharacterHero } from "./CharacterHero";

/** In frames. */
const KNOCK_PAUSE = 12;
/** In pixels: so far he flies at least. */
const AWAY = 60;
/** In milliseconds. */
const CRY_PAUSE = 500;

/** Something deadly has touched him: he dies, is caught, or only gets a knock. */
export function die(hero: CharacterHero, killer: PhysicsMovie): void {
  const creature = killer instanceof CharacterOther ? killer : null;
  if (killer.charKillAnimation) {
    becomeAngel(hero);
    if (killer.classGeneral === CharacterOther)
      hero.addChildExt(hero.parent!, create("mc_zovir"), hero.x, hero.y);
  } else if (creature?.heKills && creature.classGeneral === CharacterOther) {
    beCaught(hero, creature);
  } else {
    creature?.showAnimation("angry");
    beKnocked(hero, killer);
  }
}

function becomeAngel(hero: CharacterHero): void {
  hero.order(null);
  hero.state = "stand";
  hero.removeOnlyPhysics();
  hero.showAnimation("angel");
  play("dead_sound offset=0.5", hero.x);
  hero.angelPoint = new Point(hero.x, hero.y);
  hero.physWorld.onLoose(false);
}

function beCaught(hero: CharacterHero, creature: CharacterOther): void {
  creature.state = "catch";
  hero.order(null);
  snatch(hero, creature);
  hero.Visible = !creature.showAnimation(hero.classS);
  creature.afterCatch(hero);
  hero.state = "stand";
  hero.physWorld.onLoose();
}

function beKnocked(hero: CharacterHero, killer: PhysicsMovie): void {
  hero.killed = false;
  // Each step of the touch tells of it again, and the hero would never get away.
  if (hero.shownAnimation === "fly_kill" && hero.framesInState < KNOCK_PAUSE) return;
  hero.order(null);
  hero.state = "stand";
  hero.setVelocity(0, 0);
  const way = killer.x < hero.x ? 0.6 : -0.6;
  // Between him and a wall he would be knocked for ever: he gets away over his head.
  if (isBlocked(hero, hero, { x: Math.sign(way) * AWAY }, isFirm)) hero.leap(-way, -1, false);
  else hero.leap(way, -0.6, false);
  hero.showAnimation("fly_kill");
  if (getTimer() - hero.tSound > CRY_PAUSE) {
    hero.tSound = getTimer();
    play(`wumb_oy${hero.traits.sound}`, hero.x);
  }
}

/** The hero sees what happens to a friend, and goes no farther: there is help for whoever is only caught. */
export function takeFright(hero: CharacterHero): void {
  if (!hero.Visible || !(hero.isGoState || hero.isFlying)) return;
  hero.order(null);
  hero.rest();
  const isDead = hero.physWorld.wumbas.some(({ angelPoint }) => angelPoint);
  if (hero.isStanding) hero.showAnimation(isDead ? "sad" : "afraid");
}
