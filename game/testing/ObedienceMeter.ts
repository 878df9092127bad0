import type { GamePage } from "./GamePage";
import { LevelPlayer, type Step } from "./LevelPlayer";
import { Onlooker, type Sample } from "./Onlooker";
import { type Friend, readScene, type Scene, type Spot, type Thing } from "./scene";

/** A tap of somebody who knows no rules, and what he means by it. */
interface Aim {
  readonly x: number;
  readonly y: number;
  readonly at: Spot | Thing | Friend;
  readonly name: string;
}

/** Of the taps, so many follow on another one, while the friends are still at it. */
const HURRIES = 0.2;
/** Or on the choice of one friend. */
const CHOOSES = 0.15;
/** In frames: from the one tap to the other. */
const HURRY = 16;

/** What has come of a tap: the worst that one would notice. */
export interface Outcome {
  /** What was tapped just before. */
  readonly first: Aim | null;
  readonly aim: Aim;
  /** "": all did as they were told; else see `isFine`. */
  readonly fault: string;
  readonly who: string;
}

const SHRUG = "shrugs";
/** He jumps for it: one sees that it is too high. */
const TRY = "jumps in vain";

/** It is too high, and nobody shows it. */
const SILENT = "gives up without a word";

const REPELLED = "is driven back";
const THROWN = "is thrown up on the way";
const CAUGHT = "meets a creature";
/** In pixels: so far somebody spits, strikes or runs. */
const REACH = 110;

const SECOND = 24;
const WAITS = 40;
/** In pixels: so near to a place three friends stand around it. */
const AROUND = 75;
const BESIDE = 40;
const HEAP = 34;
const SAME_FLOOR = 24;
/** Those who stand so near each other look like a group. */
const TOGETHER = { x: 100, y: 30 };
const STIRS = 8;
/** In pixels: nobody rises so much by walking. */
const JUMP = 20;

/** Plays a level to some point of its route, taps there like a child, and judges like one. */
export class ObedienceMeter {
  private _chance = 1;

  constructor(private readonly _game: GamePage) {}

  /** Answers "" when the route's first steps have been played. */
  async open(level: number, route: readonly Step[], seed: number): Promise<string> {
    this._chance = 1 + level * 7919 + route.length * 104729 + seed * 15485863;
    for (let i = 0; i < 10; i++) this._next();
    const player = new LevelPlayer(this._game);
    await this._game.tap(325, 60);
    this._game.seed(level);
    await this._game.openLevel(level);
    await this._game.run(SECOND);
    for (const step of route) {
      const fault = await player.take(step);
      if (fault) return fault;
    }
    await new Onlooker(this._game).rest();
    return "";
  }

  /** Null when there is nothing more to tap. */
  async tap(): Promise<Outcome | null> {
    let scene = await readScene(this._game);
    const first = canTap(scene) ? this._first(scene) : null;
    if (first) {
      await this._game.tap(first.x, first.y);
      await this._game.run(HURRY);
      scene = await readScene(this._game);
    }
    const aim = canTap(scene) ? this._aim(scene) : null;
    if (!aim) return null;
    const onlooker = new Onlooker(this._game);
    await this._game.tap(aim.x, aim.y);
    let odd = await onlooker.rest();
    // Who waits for a boat has not come yet.
    for (let i = 0; i < WAITS && !odd && onlooker.seen.at(-1)?.some((one) => one.isBusy); i++) {
      odd = await onlooker.rest();
    }
    const after = await readScene(this._game, "strollers" in aim.at ? aim.at : undefined);
    const verdict = odd
      ? { fault: odd.what.replace(/ at -?\d.*/, ""), who: odd.hero }
      : judge(aim, scene, after, onlooker.seen);
    return { first, aim, ...verdict };
  }

  /** From 0 to 1. */
  private _next(): number {
    this._chance = (this._chance * 16807) % 2147483647;
    return this._chance / 2147483647;
  }

  private _pick<T>(all: readonly T[]): T | undefined {
    return all[Math.floor(this._next() * all.length)];
  }

  private _first(scene: Scene): Aim | null {
    const kind = this._next();
    if (kind < HURRIES) return this._aimAtFloor(scene);
    return kind < HURRIES + CHOOSES ? this._aimAtFriend(scene) : null;
  }

  private _aim(scene: Scene): Aim | null {
    const kind = this._next();
    const aim =
      kind < 0.4 ? this._aimAtThing(scene) : kind < 0.48 ? this._aimAtFriend(scene) : null;
    return aim ?? this._aimAtFloor(scene);
  }

  private _aimAtThing({ friends, things }: Scene): Aim | null {
    const thing = this._pick(things);
    const aside = this._next();
    if (!thing) return null;
    const x = (thing.left + thing.right) / 2;
    const [up, down] = [Math.max(thing.top, 60), Math.min(thing.bottom, 480)];
    const share = thing.kind === "ladder" ? 0.2 + 0.6 * aside : 0.5;
    return isClear(friends, x) ? at(thing.name, thing, x, up + share * (down - up)) : null;
  }

  private _aimAtFriend({ friends, things }: Scene): Aim | null {
    // A tap on a friend who stands before a lever means the lever.
    const covers = ({ x }: Friend): boolean =>
      things.some(({ kind, left, right }) => kind !== "exit" && x > left && x < right);
    const friend = this._pick(
      friends.filter((one) => {
        const isFree = one.isFree && !one.isOnLadder && !one.isTogether;
        return isFree && isClear(friends, one.x, one) && !covers(one);
      }),
    );
    return friend ? at(friend.name, friend, friend.x, friend.sole - friend.height / 2) : null;
  }

  /** On it, into it, or somewhat above it. */
  private _aimAtFloor({ spots }: Scene): Aim | null {
    const spot = this._pick(spots);
    return spot ? at("floor", spot, spot.x, spot.y + 8 - 40 * this._next()) : null;
  }
}

/** Who aims throws at the next tap, wherever it is. */
const canTap = ({ end, friends, hasWindow }: Scene): boolean =>
  end === "" &&
  !hasWindow &&
  friends.some((one) => one.isFree) &&
  !friends.some((one) => one.isAiming);

/** In a heap one cannot tell who is meant. */
const isClear = (friends: readonly Friend[], x: number, one?: Friend): boolean =>
  friends.every((other) => other === one || Math.abs(other.x - x) > HEAP);

const at = (name: string, what: Aim["at"], x: number, y: number): Aim => ({
  ...{ name, at: what },
  x: Math.round(x),
  y: Math.round(y),
});

/** The player sees why it cannot be. */
export const isFine = (fault: string): boolean =>
  ["", SHRUG, TRY, REPELLED, THROWN, CAUGHT].includes(fault);

type Verdict = Pick<Outcome, "fault" | "who">;
const OBEYED: Verdict = { fault: "", who: "" };

function judge(aim: Aim, before: Scene, after: Scene, seen: readonly Sample[][]): Verdict {
  const has = (name: string, isSo: (sample: Sample) => boolean): boolean =>
    seen.some((all) => all.some((one) => one.name === name && isSo(one)));
  if (after.end === "win") return OBEYED;
  if (after.end === "loose") {
    const last = seen.at(-1) ?? [];
    const lost = last.filter((one) => !after.friends.some(({ name }) => name === one.name));
    const isCaught = [...before.creatures, ...after.creatures].some(({ x, y }) =>
      // Whom it only strikes is still there.
      (lost.length > 0 ? lost : last).some((one) => Math.hypot(one.x - x, one.y - y) < REACH),
    );
    return { fault: isCaught ? CAUGHT : "dies", who: lost.map(({ name }) => name).join() };
  }
  const hanging = after.friends.find((one) => one.isOnAir);
  if (hanging) return { fault: "stands on air", who: hanging.name };
  if ("meets" in aim.at) return judgeChoice(aim.at, before, after);
  const target = aim.at;
  // They stay on each other, and say so.
  const tower = before.friends.find((one) => one.isTogether);
  if (tower && has(tower.name, ({ shown }) => shown.endsWith("_no"))) {
    return { fault: SHRUG, who: tower.name };
  }
  const isFulfilled = isUsed(target, after);
  const nowOf = ({ name }: Friend) => after.friends.find((one) => one.name === name);
  const shrugging = after.friends.filter((one) => {
    // Who has come to the exit instead cheers at once.
    return has(one.name, ({ shown }) => shown === "dontknow" || shown === "victory");
  });
  /** He himself, or somebody beside him for them all. */
  const hasShrugged = (one: Friend): boolean => {
    const now = nowOf(one) ?? one;
    return shrugging.some((other) => isBeside(now, other));
  };
  const hasMoved = (one: Friend): boolean => {
    const now = nowOf(one);
    return !now || Math.hypot(now.x - one.x, now.sole - one.sole) > STIRS;
  };
  const isThere = (one: Friend): boolean => {
    const now = nowOf(one);
    return !now || isAt(target, one, now, after);
  };
  const strollers = "strollers" in target ? target.strollers : [];
  const wasThere = (one: Friend): boolean => isAt(target, one, one, { ...before, near: strollers });
  if (isFulfilled && "kind" in target && target.kind !== "exit") return OBEYED;
  const hasTried = ({ name }: Friend) => has(name, ({ state }) => state === "fly");
  const meant = whoIsMeant(target, before.friends, (one) => {
    return hasMoved(one) || hasShrugged(one) || hasTried(one) || isThere(one);
  });
  /** Somebody else has got there from the same floor. */
  const isFollower = (one: Friend): boolean =>
    meant.some((other) => isThere(other) && one.meets.includes(other.name) && !wasThere(other));
  const complaints = meant.map((one): Verdict => {
    const who = one.name;
    const rise = Math.min(one.sole, "strollers" in target ? target.y : one.sole) - JUMP;
    // Some ground gives way.
    const isOpen = strollers.includes(who) && after.near.includes(who);
    if (has(who, ({ shown }) => shown === "fly_kill")) return { fault: REPELLED, who };
    const goal = "strollers" in target ? target.x : (target.left + target.right) / 2;
    const isOnWay = (x: number): boolean =>
      x > Math.min(one.x, goal) - 2 * HEAP && x < Math.max(one.x, goal) + 2 * HEAP;
    if (!isThere(one) && hasTried(one) && before.springs.some(isOnWay)) {
      return { fault: THROWN, who };
    }
    if (isOpen && has(who, ({ state, sole }) => state === "fly" && sole < rise)) {
      return { fault: "jumps without need", who };
    }
    if (isThere(one)) return OBEYED;
    const isUp = ("strollers" in target ? target.y : target.bottom) < one.sole - JUMP;
    if (isUp && hasTried(one)) return { fault: shrugging.length > 0 ? TRY : SILENT, who };
    if (hasShrugged(one)) {
      const fault = isOpen
        ? "shrugs at an open way"
        : isFollower(one)
          ? "shrugs, others come"
          : SHRUG;
      return { fault, who };
    }
    if (!hasMoved(one)) return { fault: meant.some(hasMoved) ? "stays behind" : "ignores it", who };
    return { fault: isFollower(one) ? "stops, others come" : "does not get there", who };
  });
  const worst = complaints.filter(({ fault }) => !isFine(fault))[0];
  if (worst) return worst;
  if (meant.length === 0) return { fault: "ignores it", who: "everybody" };
  return complaints.find(({ fault }) => fault !== "") ?? OBEYED;
}

/** Who is chosen already is called back to the others; who walks stops. */
function judgeChoice(
  { name, isAlone, isWalking }: Friend,
  before: Scene,
  { friends }: Scene,
): Verdict {
  const now = friends.find((one) => one.name === name);
  const isFreed = before.friends.filter((one) => one.isFree).length > 1;
  const isHeard = !isFreed || isWalking || !now || now.isAlone !== isAlone || now.isAiming;
  return isHeard ? OBEYED : { fault: "is not chosen", who: name };
}

/** Those who have a ring; or, where others answer for them, those who look like a group with whoever does. */
function whoIsMeant(
  target: Spot | Thing,
  friends: readonly Friend[],
  hasAnswered: (one: Friend) => boolean,
): Friend[] {
  // Who keeps something open may stay.
  const able = friends.filter((one) => one.isFree && (!one.isHolding || hasAnswered(one)));
  if ("kind" in target && target.kind === "exit" && !friends.some((one) => one.isAlone))
    return able;
  const ringed = able.filter((one) => one.hasRing);
  if (ringed.some(hasAnswered)) return ringed;
  const isWith = (one: Friend, other: Friend): boolean =>
    one.meets.includes(other.name) || isBeside(one, other);
  const answering = able.filter(hasAnswered);
  return able.filter((one) => answering.some((other) => isWith(one, other)));
}

const isBeside = (one: Friend, other: Friend): boolean =>
  Math.abs(one.x - other.x) < TOGETHER.x && Math.abs(one.sole - other.sole) < TOGETHER.y;

function isUsed(target: Spot | Thing, { things }: Scene): boolean {
  if (!("kind" in target)) return false;
  const now = things.find((one) => one.name === target.name && one.left === target.left);
  const isLasting = target.kind === "button" || target.kind === "wheel";
  return !now || now.isOn !== target.isOn || (isLasting && now.isOn);
}

function isAt(target: Spot | Thing, before: Friend, now: Friend, scene: Scene): boolean {
  const { x, sole, grounds } = now;
  if ("strollers" in target) {
    const { ground, y } = target;
    const isLeft = scene.spots.some((one) => one.ground === ground && Math.abs(one.y - y) < STIRS);
    const away = Math.abs(x - target.x);
    if ((target.isMoving || !isLeft) && grounds.includes(ground)) return true;
    // It has given way under him.
    if (!isLeft && away < HEAP) return true;
    // Beyond a gate one is not there yet.
    const isNear = away < HEAP || (away < AROUND && scene.near.includes(now.name));
    return isNear && Math.abs(sole - y) < SAME_FLOOR;
  }
  const { kind, left, right, top, bottom } = target;
  const middle = (top + bottom) / 2;
  if (kind === "ladder") return before.sole > middle !== sole > middle;
  if (kind === "lever") return false;
  const isLevel = sole > top - SAME_FLOOR && sole < bottom + 2 * SAME_FLOOR;
  return isLevel && x > left - BESIDE && x < right + BESIDE;
}
