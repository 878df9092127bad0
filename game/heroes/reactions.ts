import { getTimer } from "zovir/utils";
import { MyFunc } from "../framework/MyFunc";
import { random } from "../framework/random";
import { play, playLoop } from "../sound/play";
import type { CharacterHero } from "./CharacterHero";
import { leaveLadder } from "./climbing";
import { endTogether } from "./jointActions";
import { dropArrow } from "./ThrowArrow";
import { getSound, isTogether, mouseTips } from "./traits";

/** Of the selected one, in radians a second: exactly what his feet do in the picture. */
const FIRST_SPEED = 6.25;
/** In metres per second: a landing that one hears. */
const HARD = 2;
/** In frames. */
const SETTLING = 8;
/** Height of the picture in the frames after a landing. */
const SQUASH = [0.8, 0.86, 0.95, 1.04, 1.02, 1];

/** A new state begins; its animation is not shown yet. */
export function beforeAnimation(hero: CharacterHero): void {
  const { state, prevState, x, traits } = hero;
  const isNew = state !== prevState;
  if (isNew) {
    if (prevState === "climb") leaveLadder(hero);
    if (prevState === "throwing") dropArrow(hero);
    if (isTogether(prevState)) endTogether(hero, prevState);
    hero.aBody?.hold(false);
  }
  if (isNew && hero.isClimbing && hero.isSelected) hero.track(mouseTips.ladder);
  const steps = hero.isGoing || hero.isPushing || hero.isClimbing;
  hero.goSound = playLoop(steps, hero.goSound, `wumb_step${traits.sound}_loop`, x);
  hero.pushSound = playLoop(hero.isPushing, hero.pushSound, "wood_rustling_loop", x);
  if (hero.isGoing && prevState === "stand" && hero.isSelected) hero.speed = FIRST_SPEED;
  else if (!hero.isGoing) hero.speed = hero.initialSpeed;
  if (hero.isStanding && isNew) comeToStand(hero);
}

function comeToStand(hero: CharacterHero): void {
  const { prevState } = hero;
  if (prevState !== "fly" && prevState !== "fly_down") return;
  if (Math.max(hero.velocityY, hero.lastVelocityY) <= HARD) return;
  play(`wumb_fall${hero.traits.sound}`, hero.x);
  hero.squashFrame = 0;
}

/**
 * The tall one cannot be pushed over while he stands, nor can those who stand on each other. But they go
 * where their ground goes, and make way for what comes from the side.
 */
export function standFirm(hero: CharacterHero): void {
  const { aBody, rectBody, grounds, isSpecialState } = hero;
  if (!aBody || hero.isClimbing || !(rectBody || isSpecialState)) return;
  const isMoving = hero.isFlying || hero.isGoing || hero.isPushing;
  // With a foot on a lift he would hold it down.
  const isFirm = grounds.size > 0 && [...grounds].every((one) => one.aBody?.isStatic) && !isMoving;
  const isAtRest = isSpecialState || (!hero.isCrowded && hero.framesInState > 3);
  aBody.hold(hero.state === "hang" || (isFirm && isAtRest));
}

/** Landed is landed: nobody bounces off the ground in the pose of one who stands or walks. */
export function settle(hero: CharacterHero): void {
  getUp(hero);
  const isDown = hero.isStanding || hero.prevState === "fly" || hero.prevState === "fly_down";
  const hasLanded = isDown && hero.isGoState && hero.framesInState < SETTLING;
  // What carries him may rise with him.
  if (hasLanded && hero.velocityY < 0 && !hero.myGrounds1?.machine)
    hero.setVelocity(hero.velocityX, 0);
}

/** What has flattened him is gone from over him. */
function getUp(hero: CharacterHero): void {
  if (!hero.flatting_mc || hero.myMC.hitTestObject(hero.flatting_mc.myMC)) return;
  hero.flatting_mc = null;
  hero.state = "stand";
}

/** A landing presses him together for a moment; his soles stay where they are. */
export function squash(hero: CharacterHero): void {
  const height = SQUASH[hero.squashFrame];
  if (height === undefined) return;
  hero.squashFrame++;
  hero.myMC.in_mc.scaleY = height;
  hero.myMC.in_mc.scaleX = 2 - height;
}

/** So far before him is what he has in his hands, in pixels: his pictures are drawn for that. */
const REACH = 20;
/** The part of the way to there that he goes in a frame. */
const PACE = 0.4;
/** In pixels: beside a ladder he has his place, and on its rungs he is seen. */
const ONTO_LADDER = 9;
/** Aimed nearly straight up, it may stay on its side. */
const ASIDE = 0.25;

/** He pulls it, or it stands in front of him and would hide him. */
const isAtLever = ({ isStanding, lever, shownAnimation, x }: CharacterHero): boolean =>
  shownAnimation === "lever" || (isStanding && !!lever?.inFront && Math.abs(lever.x - x) < REACH);

/**
 * Who comes to a thing stands right at it. To get hold of it he steps back as far as his arms are long, on
 * the side from which it is to fly. Only his picture does: nobody falls off a ledge by it.
 */
export function standBehind(hero: CharacterHero): void {
  const { in_mc: picture } = hero.myMC;
  const arrow = hero.state === "throwing" ? hero.throw_mc : null;
  const thing = arrow ?? (isAtLever(hero) ? hero.lever : null);
  const way = arrow?.getVector().x ?? 0;
  if (way * hero.scaleX < -ASIDE) {
    hero.scaleX = -hero.scaleX;
    picture.x = -picture.x;
  }
  const rest = hero.shownAnimation === "climb" ? ONTO_LADDER : 0;
  const place = thing ? (thing.x - hero.x) * hero.scaleX - REACH : rest;
  const isThere = Math.abs(place - picture.x) < 0.5;
  picture.x = isThere ? place : picture.x + (place - picture.x) * PACE;
}

const BORED = ["bored1", "glad", "sleep", "dontknow"];
/** Whom the player guides also waves to him. */
const BORED_SELECTED = [...BORED, "hello"];
/** In frames. */
const BORED_AFTER = { least: 200, more: 240 };
/** In milliseconds: no cheer is shorter. */
const CHEER = 400;
const SHRUG = "dontknow";

/** What he does when nothing is to be done, and what he says to the player. */
export class IdleMoods {
  private _left = 0;
  private _cheerTime = Number.NEGATIVE_INFINITY;

  constructor(private readonly _hero: CharacterHero) {
    this.reset();
  }

  reset(): void {
    this._left = BORED_AFTER.least + BORED_AFTER.more * random();
  }

  update(): void {
    const hero = this._hero;
    const isIdle = hero.isStanding && hero.shownAnimation === "stand";
    if (!isIdle) this.reset();
    else if (--this._left <= 0) {
      const choice = hero.isSelected ? BORED_SELECTED : BORED;
      hero.showAnimation(choice[MyFunc.random(choice.length)]);
    }
  }

  sayHello(): void {
    this.answer(random() < 0.5 ? "hello" : "hello2");
  }

  /** One has pressed him. */
  answer(label: string): void {
    const { traits, x } = this._hero;
    play(getSound(traits.sound, "select")!, x);
    this._hero.showAnimation(label);
  }

  /** An order leads nowhere, and that has to be seen. Those who stand or hang on each other all shake their heads. */
  refuse(): void {
    const { ani_mc, isSpecialState, isStanding, state, traits } = this._hero;
    if (!isSpecialState && !isStanding) return;
    this._hero.showAnimation(isSpecialState ? `${state}_no` : SHRUG);
    // Who shows it still begins anew, or it would look as if he had not heard.
    ani_mc.get_inner_mc()?.gotoAndPlay(isSpecialState ? 1 : traits.shrugsAt);
  }

  /** Who comes to the exit last cheers for himself, and at the next moment with all: once will do. */
  cheer(kind: "jump" | "win"): void {
    const now = getTimer();
    const isEcho = now - this._cheerTime < CHEER;
    this._cheerTime = now;
    if (!isEcho) play(`wumb_${kind}${this._hero.traits.sound}`, this._hero.x);
  }

  /** What is played once has ended. Some stay as they are then. */
  onEndAnimation(): void {
    const hero = this._hero;
    const { stopEnd } = hero.animParams[hero.shownAnimation ?? ""] ?? {};
    const { state } = hero;
    if (!stopEnd && state && (hero.isStanding || isTogether(state))) hero.showAnimation(state);
  }
}
