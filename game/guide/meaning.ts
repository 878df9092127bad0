import type { MovieClip } from "zovir/display";
import { Point } from "zovir/geom";
import { Exit } from "../elements/Exit";
import { Ladder } from "../elements/Ladder";
import { AREA } from "../framework/Cor";
import { distanceTo } from "../framework/distance";
import { usesFinger } from "../framework/finger";
import type { CharacterHero } from "../heroes/CharacterHero";
import type { PhysicsMovie } from "../physics/PhysicsMovie";
import type { PhysicsWorld } from "../physics/PhysicsWorld";
import { FARTHEST } from "../physics/rising";
import { pointedFriend } from "./finger";
import { dangerAt, meant } from "./route";

/** What the hint at the pointer shows. */
export type Hint = "" | "go" | "up" | "left" | "right" | "ladder" | "onTrampoline" | "onWumba";

/** What a tap means: what would be done, and with what. */
export type Meaning =
  /** The picture of a joint action, a friend, or what is at hand: it hears the press itself. */
  | { readonly deed: "picture"; readonly what: MovieClip }
  | { readonly deed: "press"; readonly what: PhysicsMovie }
  /** Whoever has a ring does it. */
  | { readonly deed: "climb"; readonly what: Ladder }
  | { readonly deed: "work" | "mount" | "visit"; readonly what: PhysicsMovie }
  | { readonly deed: "go"; readonly to: Point }
  | { readonly deed: "jump"; readonly to: Point };

interface Offer {
  /** The least is meant. */
  readonly rank: number;
  readonly meaning: Meaning;
}

/**
 * First what is under the finger, by what it is; then what it has just missed, the nearest first; then the
 * place. A friend without a ring is meant himself, whatever he covers.
 */
const RANKS = {
  newFriend: 0,
  atHand: 1,
  friend: 2,
  tool: 3,
  exit: 4,
  /** Only his crest or a hand is there, he is locked up, or he waits at the sign for those who are sent there. */
  aside: 5,
  ladder: 6,
  /** It lies about, and is pushed. */
  loose: 7,
  missed: 10,
  place: 100,
};
/** So far beside a picture, in pixels of the page, one still means it; the ground beside a friend has a use, too. */
const MISSES = { picture: 12, mouse: 4, friend: 6 };

/** In pixels, over the soles: up to here one points beside a friend, not above him. */
const HEAD = 62;
/** Farther than he jumps, one points at a place to walk to, however high. */
const FAR = 1.1 * FARTHEST;
/** In pixels: so far over a floor one still means it. */
const OVER = 45;

/** The only place where it is decided: the pointer's hint, the rings and the deed follow it. */
export function meaningOf(world: PhysicsWorld): Meaning {
  const offers = [...friendsUnder(world), ...picturesUnder(world), ...elementsUnder(world)].sort(
    (a, b) => a.rank - b.rank,
  );
  return offers[0]?.meaning ?? placeMeant(world);
}

function friendsUnder(world: PhysicsWorld): Offer[] {
  const { currentWumba: leader, mouseY, party } = world;
  const pointed = pointedFriend(world, usesFinger() ? MISSES.friend : 0);
  if (!pointed) return [];
  const { away, friend } = pointed;
  const meaning = { deed: "press", what: friend } as const;
  const isOnBody = mouseY > friend.y - friend.traits.height && friend.enableMovement;
  if (away > 0) {
    // Beside the one who goes alone, at their feet and over their heads one means a place.
    const isPlace = party.isOnly(friend) || mouseY > friend.y || leader?.isSpecialState;
    return isOnBody && !isPlace ? [{ rank: RANKS.missed + away, meaning }] : [];
  }
  const exit = Exit.around(world, friend);
  const isToCome = (one: CharacterHero): boolean => exit?.isAround(one.x, one.y) === false;
  const isWaiting = party.members.some((one) => isToCome(one) && one.wayTo(friend).isThere);
  if (!isOnBody || isWaiting) return [{ rank: RANKS.aside, meaning }];
  return [{ rank: party.has(friend) ? RANKS.friend : RANKS.newFriend, meaning }];
}

function picturesUnder({ currentWumba: leader, stage, wumbas }: PhysicsWorld): Offer[] {
  if (!stage || !usesFinger() || leader?.isSpecialState) return [];
  return wumbas
    .flatMap(({ signs }) => signs.offered)
    .map((what) => ({
      rank: RANKS.missed + distanceTo(what, stage.mouseX, stage.mouseY, MISSES.picture),
      meaning: { deed: "picture", what } as const,
    }))
    .filter(({ rank }) => rank < RANKS.place);
}

function elementsUnder(world: PhysicsWorld): Offer[] {
  const { objectUnderMouse: pressed, physObjs, stage } = world;
  if (!stage) return [];
  const most = usesFinger() ? MISSES.picture : MISSES.mouse;
  const friends: readonly PhysicsMovie[] = world.wumbas;
  return physObjs.flatMap((what): Offer[] => {
    const meaning = what.visible && !friends.includes(what) ? useOf(what, world.mouseX) : null;
    if (!meaning) return [];
    const isExit = what instanceof Exit;
    const isHit = what === pressed || (isExit && what.hits(new Point(world.mouseX, world.mouseY)));
    // Everybody sees where the exit's sign and a ladder end.
    const reach = isExit || what instanceof Ladder ? 0 : most;
    // The one on top of a tower, or at the end of a chain, has it in his hands.
    const isHeld = what.hearsPress && !!world.currentWumba?.isSpecialState;
    const isAt = isHit || (isHeld && what.myMC.hitTestPoint(stage.mouseX, stage.mouseY));
    const isSeen = isAt || what.myMC.hitTestPoint(stage.mouseX, stage.mouseY, true);
    const away = isSeen ? 0 : distanceTo(what.handle, stage.mouseX, stage.mouseY, reach);
    if (away > reach) return [];
    return [{ rank: away > 0 ? RANKS.missed + away : rankOf(meaning), meaning }];
  });
}

function useOf(what: PhysicsMovie, x: number): Meaning | null {
  const seat = what.seatAt(x);
  if (seat) return { deed: "go", to: seat };
  if (what instanceof Ladder) return { deed: "climb", what };
  if (what instanceof Exit) {
    return what.canUseIt ? { deed: "go", to: new Point(what.x, what.y - 1) } : null;
  }
  if (what.hearsPress) return { deed: "press", what };
  return what.use === "" ? null : { deed: what.use, what };
}

function rankOf({ deed }: Meaning): number {
  if (deed === "press") return RANKS.atHand;
  if (deed === "climb") return RANKS.ladder;
  return deed === "go" ? RANKS.exit : RANKS.tool;
}

/** Ground, however deep the finger is in it; the floor below it; or the air above the friends. */
export function placeMeant({ currentWumba: leader, mouseX, mouseY }: PhysicsWorld): Meaning {
  // On a wide screen the picture goes on beside the level.
  const to = new Point(Math.min(Math.max(mouseX, 0), AREA.width), mouseY);
  const floor = leader && meant(leader, to);
  const high = leader ? leader.y + leader.radius - to.y : 0;
  const isAbove = leader && high > HEAD && Math.abs(to.x - leader.x) < FAR;
  const isAir = !floor || floor.soles - to.y > OVER;
  // Whoever presses somebody dangerous means him, not the air in which he is.
  const isJump = isAbove && isAir && !dangerAt(leader, to);
  return { deed: isJump ? "jump" : "go", to };
}

const HINTS: Partial<Record<Meaning["deed"], Hint>> = {
  go: "go",
  climb: "ladder",
  mount: "onTrampoline",
};

/** The hint for it, as seen from the friend who leads the others. */
export function hintFor(meaning: Meaning, leader: CharacterHero): Hint {
  if (meaning.deed === "jump") return sideOf(leader, meaning.to);
  const isFriend = leader.physWorld.wumbas.some((one) => "what" in meaning && one === meaning.what);
  return isFriend ? "onWumba" : (HINTS[meaning.deed] ?? "");
}

/** In pixels, to each side: above him, not beside. */
const STRAIGHT_UP = 30;

export function sideOf({ x }: CharacterHero, to: Point): "up" | "left" | "right" {
  if (Math.abs(to.x - x) < STRAIGHT_UP) return "up";
  return to.x < x ? "left" : "right";
}
