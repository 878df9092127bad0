/*
 * Takes a snapshot of the running level inside the page and hands it back as plain data, without
 * giving any orders. The callback has no await, so the level cannot move on between two of its
 * readings. Judgements about walking and standing rest on lines drawn through the physics world:
 * `look` serves `floorAt`, and both serve `isStroll`, which decides who can reach a friend, a spot
 * or the given place. Things are gathered before spots, because levers and wheels rule out the
 * floor around them. Results are in the zone's pixels with y growing downward, while the physics
 * world counts in metres.
 */
import type { GamePage } from "./GamePage";

/* A level as somebody sees it who knows no rules: friends, floors to stand on, and things to use. */

export interface Friend {
  /**
   * The key by which `meets`, `strollers` and `near` refer to him.
   */
  readonly name: string;
  readonly x: number;
  /** Under his feet. */
  readonly sole: number;
  /** From his soles up. */
  readonly height: number;
  /** Nobody comes with him. */
  readonly isAlone: boolean;
  /** Of those whom the next tap is for. */
  readonly hasRing: boolean;
  /** He may go where he is sent. */
  readonly isFree: boolean;
  /** He keeps something open by standing there. */
  readonly isHolding: boolean;
  readonly isOnLadder: boolean;
  /**
   * Pushing counts as walking too.
   */
  readonly isWalking: boolean;
  readonly isAiming: boolean;
  /** He shows the others with himself. */
  readonly isTogether: boolean;
  /** His middle is beside what he stands on. */
  readonly isOnAir: boolean;
  /** By number: what he stands on. */
  readonly grounds: readonly number[];
  /** Those whom he could meet on a floor without a gap or a step in between. */
  readonly meets: readonly string[];
}

/** Somewhere on a floor where a friend has room. */
export interface Spot {
  readonly x: number;
  readonly y: number;
  /**
   * The same numbering as a friend's `grounds`, so comparing the two tells who already stands on
   * this floor.
   */
  readonly ground: number;
  /** Where it moves, one is there who stands on it. */
  readonly isMoving: boolean;
  /** Those who can stroll there: no gap, no step, nothing in the way. */
  readonly strollers: readonly string[];
}

/**
 * A box in the zone's pixels, so `top` is smaller than `bottom`.
 */
export interface Thing {
  readonly kind: "exit" | "ladder" | "lever" | "button" | "wheel";
  readonly name: string;
  readonly left: number;
  readonly right: number;
  readonly top: number;
  readonly bottom: number;
  /**
   * Switches answer with their `isOn`, other kinds with `isActivated`; where that is missing it
   * becomes false.
   */
  readonly isOn: boolean;
}

export interface Scene {
  readonly end: "" | "win" | "loose";
  /** A window is in front of it. */
  readonly hasWindow: boolean;
  /**
   * Those who were killed or are hidden are left out, so the list can shrink from one reading to
   * the next.
   */
  readonly friends: readonly Friend[];
  readonly spots: readonly Spot[];
  readonly things: readonly Thing[];
  /** Where somebody waits who is no friend. */
  readonly creatures: readonly { readonly x: number; readonly y: number }[];
  /** Springboards and geysers: whoever comes there flies. */
  readonly springs: readonly number[];
  /** Those who can stroll to the place that was asked for. */
  readonly near: readonly string[];
}

interface PageBox {
  readonly x: number;
  readonly y: number;
  readonly width: number;
  readonly height: number;
}
/**
 * What is read from the page's own objects. Optional members exist on some kinds only, so their
 * absence must count as no.
 */
interface PageElement {
  readonly x: number;
  readonly y: number;
  readonly classS: string;
  readonly uniqueId: number;
  readonly visible: boolean;
  readonly buttonMode: boolean;
  readonly isLift: boolean;
  readonly collideMyBits: number;
  readonly collideMaskBits: number;
  readonly autoOn?: number;
  readonly isSpent?: boolean;
  readonly isOn?: boolean | number;
  readonly isActivated?: boolean;
  readonly canUseIt?: boolean;
  readonly myMC: {
    getBounds(space: object): PageBox;
    hitTestPoint(x: number, y: number, byShape: boolean): boolean;
  };
  isHeldBy?(hero: object): boolean;
}
interface PageHero extends PageElement {
  readonly radius: number;
  readonly traits: { readonly height: number };
  readonly enableMovement: boolean;
  /**
   * Separate from the lower-case `visible`; a friend is listed only if both are true.
   */
  readonly Visible: boolean;
  readonly killed: boolean;
  readonly isAsleep: boolean;
  readonly isClimbing: boolean;
  readonly state: string | null;
  readonly isStanding: boolean;
  readonly grounds: ReadonlySet<PageElement>;
  readonly signs: { readonly offered: readonly PageElement["myMC"][] };
}
interface PageBody {
  readonly isStatic: boolean;
  readonly userData: PageElement | null;
  readonly shapes: readonly {
    readonly fixture: { testPoint(point: { x: number; y: number }): boolean } | null;
  }[];
}
interface PageShape {
  readonly body: PageBody;
}
type PageClass = abstract new () => object;
/**
 * TypeScript takes the first overload that fits, so the general one for any string must stay last,
 * or the two named classes would lose their exact types.
 */
interface PageClasses {
  definition(name: "zovir.geom::Point"): new (x: number, y: number) => object;
  definition(name: "VurArev::WorkZone"): {
    iAm: {
      levelComplete: Scene["end"];
      wumbas: PageHero[];
      physObjs: PageElement[];
      party: { has(hero: PageHero): boolean; isOnly(hero: PageHero): boolean };
      localToGlobal(point: object): { x: number; y: number };
      mouseWindow: boolean;
      m_world: {
        bodies: Iterable<PageBody>;
        look(
          ...line: [number, number, number, number, (shape: PageShape) => boolean]
        ): { readonly y: number; readonly normalY: number; readonly shape: PageShape } | null;
      };
    };
  };
  definition(name: string): PageClass;
}

export function readScene(game: GamePage, place = { x: 0, y: 0 }): Promise<Scene> {
  // The callback is sent to the browser as text and can reach nothing from this module but types,
  // which vanish. That is why `place` is handed in as an argument and all helpers are defined
  // inside.
  return game.page.evaluate((place) => {
    const { asc } = globalThis as unknown as { asc: PageClasses };
    const zone = asc.definition("VurArev::WorkZone").iAm;
    const Point = asc.definition("zovir.geom::Point");
    const [metre, stride, step, headroom] = [32, 6, 6, 44];
    const classes = (...names: string[]) => names.map((name) => asc.definition(name));
    // Subclasses count, and null is none of them.
    const isOne = (one: object | null, kinds: PageClass[]): boolean =>
      kinds.some((kind) => one instanceof kind);
    const bodies = classes("VurArev::Character", "VurArev::CharUpRect");
    const deadly = classes("VurArev::KillingWater", "VurArev.MyPhysics::PhysicsDontTouch");
    const border = classes("VurArev.MyPhysics::PhysicsBorder");
    const boards = classes("VurArev.MyPhysics::PhysicsTrampoline");
    const movers = classes("VurArev.MyPhysics::PhysicsMoving", "VurArev.MyPhysics::PhysicsSwing");

    // The mask 65529 is 65535 without 2 and 4: something whose own bits are just 4 gives 0 and is
    // passed through, while 8 or 12 counts. Friends, creatures and springboards never stop a line
    // either.
    const isSolid = ({ body: { userData: one } }: PageShape): boolean =>
      one !== null &&
      (one.collideMyBits & 65529) !== 0 &&
      (one.collideMaskBits & 4) !== 0 &&
      !isOne(one, bodies) &&
      !isOne(one, boards);
    // Takes pixels but returns the hit in metres, so callers must multiply its `y` by `metre`.
    const look = (x1: number, y1: number, x2: number, y2: number) =>
      zone.m_world.look(x1 / metre, y1 / metre, x2 / metre, y2 / metre, isSolid);
    // An upward surface has a negative `normalY`; beyond -0.7 it is about 45 degrees or flatter.
    // If the first hit is steep or deadly the answer is null, even if a good floor lies below it.
    const floorAt = (x: number, from: number, to: number) => {
      const hit = look(x, from, x, to);
      const isFloor = hit && hit.normalY < -0.7 && !isOne(hit.shape.body.userData, deadly);
      return isFloor ? { y: hit.y * metre, shape: hit.shape } : null;
    };
    /** Along the floor, step by step. */
    const isStroll = (x: number, sole: number, toX: number, toSole: number): boolean => {
      // From 100 to 120 it probes 106, 112 and 118, then stops with 2 left. Each floor may differ
      // by 6 from the one before, so slopes add up while a higher step fails. The line back at 6
      // above the floor finds walls, the upright one low ceilings.
      const side = Math.sign(toX - x);
      while (Math.abs(toX - x) > stride) {
        x += side * stride;
        const floor = floorAt(x, sole - step, sole + step);
        if (!floor || look(x, floor.y - step, x - side * stride, floor.y - step)) return false;
        if (look(x, floor.y - step, x, floor.y - headroom)) return false;
        sole = floor.y;
      }
      // Being close sideways is not enough, as the target may be on a floor above or below. Within
      // one stride this is the only test made.
      return Math.abs(sole - toSole) < 2 * step;
    };

    // All three lines must miss: a friend at an edge with ground 4 pixels to one side is not on
    // air.
    const isOnAir = ({ x, y, radius }: PageHero): boolean =>
      [-4, 0, 4].every((by) => !look(x + by, y, x + by, y + radius + step));

    const heroes = zone.wumbas.filter((one) => one.Visible && !one.killed && one.visible);
    const creatures = zone.physObjs
      .filter((one) => isOne(one, bodies) && !zone.wumbas.includes(one as PageHero) && one.visible)
      .map(({ x, y }) => ({ x, y }));
    const jets = classes("VurArev::Fountain");
    const springs = zone.physObjs
      .filter((one) => isOne(one, boards) || isOne(one, jets))
      .map(({ x }) => x);
    const friends = heroes.map((one) => ({
      name: one.classS,
      x: one.x,
      sole: one.y + one.radius,
      height: one.traits.height + one.radius,
      isAlone: zone.party.isOnly(one),
      hasRing: zone.party.has(one),
      isFree: one.enableMovement && !one.isAsleep,
      isHolding: zone.physObjs.some((plate) => plate.isHeldBy?.(one)),
      isOnLadder: one.isClimbing,
      isWalking: one.state === "go" || one.state === "push",
      isAiming: one.state === "throw_mini" || one.state === "throwing",
      isTogether: one.state === "pyramid" || one.state === "hang",
      isOnAir: one.isStanding && isOnAir(one),
      grounds: [...one.grounds].map(({ uniqueId }) => uniqueId),
      meets: heroes
        .filter((other) => {
          // Walked from his side only; the other's list is worked out separately from the other
          // end.
          const [sole, otherSole] = [one.y + one.radius, other.y + other.radius];
          return other === one || isStroll(one.x, sole, other.x, otherSole);
        })
        .map(({ classS }) => classS),
    }));

    const things: Thing[] = [];
    const [exits, ladders, switches, wheels] = classes(
      "VurArev::Exit",
      "VurArev::Ladder",
      "VurArev.MyPhysics::PhysicsSwitcher",
      "VurArev.MyPhysics::PhysicsWheel",
    );
    // The exact class is compared, since `instanceof` would let subclasses in.
    for (const one of zone.physObjs) {
      // Some that only look like one are plants or geysers.
      const isSwitch = one.constructor === switches;
      // An exit that cannot be used yet and a spent switch get no kind and are dropped. A switch
      // with an `autoOn` of 0 is a lever.
      const kind =
        one instanceof exits && one.canUseIt
          ? "exit"
          : one instanceof ladders
            ? "ladder"
            : one instanceof wheels
              ? "wheel"
              : isSwitch && !one.isSpent
                ? one.autoOn
                  ? "button"
                  : "lever"
                : null;
      // What is only an area has no picture.
      if (!kind || !one.visible || one.classS === "aSwitch") continue;
      const { x: left, y: top, width, height } = one.myMC.getBounds(zone);
      const [right, bottom] = [left + width, top + height];
      // Only what lies wholly outside is dropped; a thing that reaches in partly stays.
      if (bottom < 60 || top > 490 || right < 10 || left > 640) continue;
      things.push({
        ...{ kind, name: one.classS, left, right, top, bottom },
        isOn: Boolean(isSwitch ? one.isOn : one.isActivated),
      });
    }
    /** A line from inside of something does not meet it. */
    const isInside = (x: number, y: number): boolean =>
      [...zone.m_world.bodies].some(
        (body) =>
          isSolid({ body }) &&
          body.shapes.some(({ fixture }) => fixture?.testPoint({ x: x / metre, y: y / metre })),
      );
    // Buttons, ladders and exits are missing on purpose of the test below: their boxes alone do
    // not rule out a spot.
    const tools = things.filter(({ kind }) => kind === "lever" || kind === "wheel");
    const signs = heroes.flatMap((one) => one.signs.offered.map((sign) => sign.getBounds(zone)));
    const boxes = [
      ...tools,
      ...signs.map(({ x, y, width, height }) => ({
        ...{ left: x, right: x + width, top: y, bottom: y + height },
      })),
    ];
    const isCovered = (x: number, y: number): boolean =>
      boxes.some(({ left, right, top, bottom }) => {
        // The margin is wider below. With a bottom at 300, a floor at 347 is tested at 339 and is
        // covered, one at 348 is tested at 340 and is not.
        return x > left - 16 && x < right + 16 && y > top - 16 && y < bottom + 40;
      }) ||
      heroes.some((one) => Math.abs(one.x - x) < 34 && Math.abs(one.y - y) < 60) ||
      [-14, 0, 14].some((aside) => {
        // Hit tests want global coordinates, not the zone's.
        const place = zone.localToGlobal(new Point(x + aside, y));
        return zone.physObjs.some(
          (one) =>
            one.visible &&
            (one.buttonMode || isOne(one, bodies)) &&
            one.myMC?.hitTestPoint(place.x, place.y, true),
        );
      });
    const spots: Spot[] = [];
    for (let x = 16; x < 640; x += 12) {
      for (let y = 60; y < 480; ) {
        const floor = floorAt(x, y, 480);
        // When there is no floor, the plain hit is still needed to get past a steep or deadly
        // surface to what lies beneath.
        const hit = floor ?? look(x, y, x, 480);
        if (!hit) break;
        // Must come before any `continue`, or the loop would find the same surface forever. A hit
        // at 200 resumes at 206, inside the body, and finds the next one below.
        y = (floor ? floor.y : hit.y * metre) + stride;
        const one = hit.shape.body.userData;
        // Loose bodies that can be shoved about are no lasting place to stand.
        const stays = hit.shape.body.isStatic || one?.isLift || isOne(one, movers);
        if (!floor || !stays || isOne(one, border)) continue;
        // For a floor at 300 there must also be floor 12 pixels to each side, between 288 and 312.
        const isNarrow = [-12, 12].some((by) => !floorAt(x + by, floor.y - 12, floor.y + 12));
        // The line starts 2 above the floor so as not to meet the floor itself; `isInside` catches
        // the case where it would start within a body and miss it.
        if (isNarrow || isInside(x, floor.y - 12) || look(x, floor.y - 2, x, floor.y - headroom))
          continue;
        if (isCovered(x, floor.y - 8)) continue;
        const strollers = friends
          .filter((friend) => isStroll(friend.x, friend.sole, x, floor.y))
          .map(({ name }) => name);
        const ground = one?.uniqueId ?? 0;
        spots.push({ x, y: floor.y, ground, isMoving: !hit.shape.body.isStatic, strollers });
      }
    }

    const { levelComplete: end, mouseWindow: hasWindow } = zone;
    // Without a `place` from the caller this is measured to 0,0 and says nothing useful.
    const near = friends
      .filter(({ x, sole }) => isStroll(x, sole, place.x, place.y))
      .map(({ name }) => name);
    return { end, hasWindow, friends, spots, things, creatures, springs, near };
  }, place);
}
