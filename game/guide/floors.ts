import { Character } from "../creatures/Character";
import { AREA } from "../framework/Cor";
import type { CharacterHero } from "../heroes/CharacterHero";
import { SCALE } from "../physics/GameSettings";
import type { PhysicsMovie } from "../physics/PhysicsMovie";

/** In pixels, from one column of the level to the next. */
export const PACE = 2;
const COLUMNS = Math.floor(AREA.width / PACE) + 1;
/** In pixels: a ceiling that he hardly touches does not stop him. */
const GRAZES = 2;
const HAIR = 10;
/** Slopes, as height by width: on the first a wheel still stands, and over the second it still gets. */
const STANDS = 1;
const ROLLS = 2.4;
/** Of his radius: so high he gets by his swing alone; the tall one has more to lift. */
const SWING = { one: 0.35, tall: 0.15 };
/** Of his radius: what is higher he does not roll onto, but runs against. */
const WALL = 0.69;
/** In metres per second: what is slower is at rest. */
export const RESTS = 0.1;
/** In pixels: less is no place to stand. */
const NARROW = 3 * PACE;
/** In pixels: so far apart two pieces may lie that are one ground. */
const SEAM = 3;
/** In pixels: so far under a thing a finger still means it. */
const FINGER = 12;
/** In pixels, from an edge. */
const INSIDE = 3;
/** In pixels: so far he keeps away from who may take a step towards him. */
const BERTH = 16;
/** In pixels: so near a floor he is on it. */
const ON = 6;

/** Something that he can touch, or has to keep out of; in pixels. */
export interface Solid {
  readonly element: PhysicsMovie;
  readonly corners: readonly Pick<Spot, "x" | "y">[];
  /** Around its corners. */
  readonly rim: number;
  readonly left: number;
  readonly right: number;
  readonly top: number;
  /** It harms him, or is somebody: he keeps off, on foot and in the air. */
  readonly isBarred: boolean;
  /** He pushes it aside, or it is on its way itself: no floor, and no wall. */
  readonly isLoose: boolean;
  /** It swims, turns or tips under him. A lift at rest is ground like any other. */
  readonly isMachine: boolean;
  readonly isMoving: boolean;
}

/** In a column: his middle cannot be between these heights. */
export interface Span {
  readonly top: number;
  readonly bottom: number;
  /** The solid's own lower side: his head keeps him farther away. */
  readonly under: number;
  readonly solid: Solid;
}

export interface Circumstances {
  /** He has found that he cannot push it. */
  readonly firm: ReadonlySet<PhysicsMovie>;
  /** He was sent to a machine or an animal, and gets on it. */
  readonly boards: boolean;
  /** As if there were no creatures. */
  readonly isAlone: boolean;
}

/** Where his middle is when he stands there, in pixels. */
export interface Spot {
  readonly x: number;
  readonly y: number;
  readonly solid: Solid;
}

/** He can walk to and fro on it. */
export interface Floor {
  /** One in each column, from left to right. */
  readonly spots: readonly Spot[];
  /** In pixels: in between he has it under his middle. */
  readonly left: number;
  readonly right: number;
}

/** Where he stands on it, as near to there as he can: over a crack he would hang between its edges. */
export function standOn({ spots, left, right }: Floor, x: number): Spot {
  const place = Math.min(Math.max(x, left), right);
  const index = Math.round((place - spots[0].x) / PACE);
  for (let aside = 0; aside < spots.length; aside++) {
    // A plank has a rim at its end, but no cracks.
    const spot = [spots[index - aside], spots[index + aside]].find(
      (one) => one && (one.solid.isMachine || hasGroundBelow(one)),
    );
    if (spot) return aside === 0 ? { ...spot, x: place } : spot;
  }
  return spots[index];
}

/** The level as a friend of his size and strength can move in it. */
export class Terrain {
  readonly floors: readonly Floor[];
  private readonly _columns: Span[][] = Array.from({ length: COLUMNS }, () => []);
  private readonly _radius: number;

  constructor(hero: CharacterHero, circumstances: Circumstances) {
    this._radius = hero.radius;
    const solids = solidsFor(hero, circumstances);
    const isFirm = ({ element, isLoose }: Solid): boolean => !isLoose && !element.brittle;
    for (const one of solids) if (isFirm(one)) this._add(hero, one);
    // What lies in a gap, flush with the ground, is ground; and so is what breaks where that does no harm.
    for (const one of solids) {
      if (one.isLoose) this._add(hero, { ...one, isLoose: !this._isFlush(hero, one) });
      else if (!isFirm(one) && !this._isTrap(one)) this._add(hero, one);
    }
    this.floors = this._findFloors(hero.radius * (hero.rectBody ? SWING.tall : SWING.one));
  }

  spansAt(x: number): readonly Span[] {
    return this._columns[Math.round(x / PACE)] ?? [];
  }

  /** On which he stands there. */
  floorOf({ x, y }: Pick<Spot, "x" | "y">, within = ON): Floor | null {
    let best: Floor | null = null;
    let least = within;
    for (const floor of this.floors) {
      const spot = floor.spots[Math.round((x - floor.spots[0].x) / PACE)];
      const away = spot ? Math.abs(spot.y - y) : least;
      if (away < least) [best, least] = [floor, away];
    }
    return best;
  }

  /** Between the top of what he stands on there and that height is nothing but ground. */
  isGround({ x, y }: Spot, to: number): boolean {
    let filled = y + this._radius;
    for (const { top, under, solid } of this.spansAt(x)) {
      const isNext = !solid.isLoose && top + this._radius <= filled + SEAM;
      if (isNext) filled = Math.max(filled, under);
    }
    return filled + FINGER >= to;
  }

  /** What he would run against there. */
  obstacleAt(x: number, y: number): PhysicsMovie | undefined {
    return this.spansAt(x).find(({ top, bottom }) => y - ON > top && y < bottom)?.solid.element;
  }

  /** Where he stands who is there, or a little above; null where another danger comes first. */
  groundAt({ x, y }: Pick<Spot, "x" | "y">): number | null {
    const isBelow = ({ bottom, solid }: Span): boolean =>
      bottom > y && !solid.isLoose && !Character.getChar(solid.element);
    const [next] = this.spansAt(x)
      .filter(isBelow)
      .sort((one, other) => one.top - other.top);
    return next && !next.solid.isBarred && next.top >= y - ON ? next.top : null;
  }

  private _add(hero: CharacterHero, solid: Solid): void {
    const { corners, element, rim } = solid;
    const berth = rim > 0 && element.deadly && !element.aBody?.isStatic ? BERTH : 0;
    const radius = hero.radius + rim + berth;
    // With his head he touches only what nobody jumps through; shots hit his hair, too.
    const hasHead = rim === 0 || (hero.rectBody && !element.jumpingThrough);
    const over = (hasHead ? hero.traits.height - hero.radius : 0) + (rim === 0 ? HAIR : -GRAZES);
    const first = Math.max(0, Math.ceil((solid.left - radius) / PACE));
    const last = Math.min(COLUMNS - 1, Math.floor((solid.right + radius) / PACE));
    for (let column = first; column <= last; column++) {
      const x = column * PACE;
      let [top, bottom] = [Number.POSITIVE_INFINITY, Number.NEGATIVE_INFINITY];
      for (const [i, corner] of corners.entries()) {
        const away = corner.x - x;
        if (Math.abs(away) < radius) {
          const reach = Math.sqrt(radius * radius - away * away);
          top = Math.min(top, corner.y - reach);
          bottom = Math.max(bottom, corner.y + reach);
        }
        // The side to the next corner, moved outwards by his radius.
        const next = corners[(i + 1) % corners.length];
        const [dx, dy] = [next.x - corner.x, next.y - corner.y];
        const length = Math.hypot(dx, dy);
        if (length === 0 || dx === 0) continue;
        const outX = (dy / length) * radius;
        const share = (x - corner.x - outX) / dx;
        if (share < 0 || share > 1) continue;
        const y = corner.y + share * dy - (dx / length) * radius;
        top = Math.min(top, y);
        bottom = Math.max(bottom, y);
      }
      const under = bottom - radius;
      if (top < bottom) this._columns[column].push({ top, bottom: bottom + over, under, solid });
    }
  }

  private _isFlush({ radius }: CharacterHero, { element, left, right, top }: Solid): boolean {
    if (!element.standable) return false;
    const y = top - radius;
    const isLevel = ({ top: ground, solid: { isLoose, isBarred } }: Span): boolean =>
      !isLoose && !isBarred && Math.abs(ground - y) < WALL * radius;
    return [left - PACE, right + PACE].some((x) => this.spansAt(x).some(isLevel));
  }

  private _isTrap({ left, right, top }: Solid): boolean {
    for (let x = left; x < right; x += PACE) {
      const below = this.spansAt(x).filter((one) => one.top + this._radius > top - SEAM);
      below.sort((one, other) => one.top - other.top);
      if (below[0]?.solid.element.deadly) return true;
    }
    return false;
  }

  private _findFloors(swing: number): Floor[] {
    const done: Spot[][] = [];
    let open: Spot[][] = [];
    this._columns.forEach((spans, column) => {
      const next: Spot[][] = [];
      for (const spot of spotsIn(spans, column * PACE)) {
        const before = open.find((line) => {
          const last = line[line.length - 1];
          const isSame = last.solid.isMachine === spot.solid.isMachine;
          return isSame && last.x < spot.x && Math.abs(last.y - spot.y) <= ROLLS * PACE;
        });
        if (before) before.push(spot);
        next.push(before ?? [spot]);
      }
      done.push(...open.filter((line) => !next.includes(line)));
      open = next;
    });
    return [...done, ...open].flatMap((line) => standable(line, swing));
  }
}

/** From top to bottom. */
function spotsIn(spans: Span[], x: number): Spot[] {
  const spots: Spot[] = [];
  let filled = Number.NEGATIVE_INFINITY;
  // Water that lies flush with the ground is water.
  const height = ({ top, solid }: Span): number => top - (solid.isBarred ? GRAZES : 0);
  for (const { top, bottom, solid } of spans.sort((a, b) => height(a) - height(b))) {
    if (solid.isLoose) continue;
    if (top >= filled && !solid.isBarred) spots.push({ x, y: top, solid });
    filled = Math.max(filled, bottom);
  }
  return spots;
}

/** Without what is too steep to stand on; a short steep piece he gets over. */
function standable(line: readonly Spot[], swing: number): Floor[] {
  const floors: Floor[] = [];
  let spots: Spot[] = [];
  let steep: Spot[] = [];
  const end = (): void => {
    const firm = spots.filter(hasGroundBelow);
    if (firm.length * PACE > NARROW) {
      floors.push({ spots, left: firm[0].x, right: firm[firm.length - 1].x });
    }
    spots = [];
  };
  line.forEach((spot, i) => {
    const before = line[Math.max(0, i - 1)];
    const after = line[Math.min(line.length - 1, i + 1)];
    const slope = Math.abs(after.y - before.y) / Math.max(PACE, after.x - before.x);
    if (slope > STANDS) {
      steep.push(spot);
      return;
    }
    if (steep.length > 0 && Math.abs(steep[0].y - spot.y) < swing) spots.push(...steep);
    else if (steep.length > 0) end();
    steep = [];
    spots.push(spot);
  });
  end();
  return floors;
}

/** Beside an edge he would hang in the air. */
const hasGroundBelow = ({ x, solid }: Spot): boolean =>
  x > solid.left + INSIDE && x < solid.right - INSIDE;

function solidsFor(hero: CharacterHero, { firm, boards, isAlone }: Circumstances): Solid[] {
  const solids: Solid[] = [];
  const isOut = (one: PhysicsMovie): boolean =>
    one.classGeneral === hero.classGeneral || (isAlone && Character.getChar(one) !== null);
  for (const body of hero.physWorld.m_world.bodies) {
    const element = body.userData as PhysicsMovie | null;
    if (!element?.meetsFriends || isOut(element)) continue;
    const { deadly, hurts, machine, standable } = element;
    const isSpring = machine && !standable && !deadly && !hurts;
    const isBarred = !standable && !isSpring;
    const shift = element.closesBehind(hero);
    const isMoving = shift === 0 && Math.hypot(body.velocityX, body.velocityY) > RESTS;
    // What rolls away under him is no ground.
    const isHeld = hero.grounds.has(element) && !(isMoving && element.pushable);
    const isFirm = isBarred || isHeld || (firm.has(element) && !isMoving);
    const isLoose = isSpring || (!isFirm && (isMoving || hero.canPush(element, boards)));
    const isMachine = machine && !element.isLift;
    for (const shape of body.shapes) {
      const { corners, rim } = shape.outlineInWorld();
      const inPixels = corners.map(({ x, y }) => ({ x: x * SCALE, y: y * SCALE + shift }));
      const box = boxAround(inPixels, corners.length === 1 ? rim * SCALE : 0);
      const kind = { isBarred, isLoose, isMachine, isMoving };
      solids.push({ element, corners: inPixels, rim: rim * SCALE, ...box, ...kind });
    }
  }
  const areas = hero.physWorld.physObjs
    .filter((one) => !isOut(one) && !(one.machine && boards))
    .flatMap((element) => element.perils.map((corners) => ({ element, corners })));
  const kind = { rim: 0, isBarred: true, isLoose: false, isMachine: false, isMoving: false };
  return [...solids, ...areas.map((one) => ({ ...one, ...boxAround(one.corners, 0), ...kind }))];
}

function boxAround(corners: Solid["corners"], rim: number): Pick<Solid, "left" | "right" | "top"> {
  const xs = corners.map(({ x }) => x);
  const top = Math.min(...corners.map(({ y }) => y)) - rim;
  return { left: Math.min(...xs) - rim, right: Math.max(...xs) + rim, top };
}
