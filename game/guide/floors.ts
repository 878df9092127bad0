import { AREA } from "../framework/Cor";
import type { CharacterHero } from "../heroes/CharacterHero";
import type { Bounds, Shape } from "../physics/engine/World";
import { GameSettings, SCALE } from "../physics/GameSettings";
import type { PhysicsMovie } from "../physics/PhysicsMovie";

/** In pixels, from one column of the level to the next. */
export const PACE = 2;
const COLUMNS = Math.floor(AREA.width / PACE) + 1;
/** In pixels: a ceiling that he hardly touches does not stop him. */
const GRAZES = 2;
/** Of a column's height to the next: there a wheel has ground under it, and so steep a corner it gets over. */
const STANDS = 1;
const ROLLS = 2.4;
/** Of his radius: so high he gets by his swing alone; the tall one has more to lift. */
const SWING = { one: 0.35, tall: 0.15 };
/** Of his radius: what is higher he does not roll onto, but runs against. */
const WALL = 0.69;
/** In metres per second. */
const RESTS = 0.1;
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

/** In pixels. */
const ON = 6;

/** Something that he can touch. */
export interface Solid {
  readonly shape: Shape;
  readonly element: PhysicsMovie;
  readonly isDeadly: boolean;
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
  readonly solid: Solid;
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

/** Where he stands on it, as near to there as he can. */
export function standOn({ spots, left, right }: Floor, x: number): Spot {
  const place = Math.min(Math.max(x, left), right);
  return { ...spots[Math.round((place - spots[0].x) / PACE)], x: place };
}

/** The level as a friend of his size and strength can move in it. */
export class Terrain {
  readonly floors: readonly Floor[];
  private readonly _columns: Span[][] = Array.from({ length: COLUMNS }, () => []);

  private readonly _radius: number;

  constructor(hero: CharacterHero, firm: ReadonlySet<PhysicsMovie>) {
    this._radius = hero.radius;
    const solids = solidsFor(hero, firm);
    for (const solid of solids) if (!solid.isLoose) this._add(hero, solid);
    // What lies in a gap, flush with the ground, is ground.
    for (const solid of solids) {
      if (solid.isLoose)
        this._add(hero, this._isFlush(hero, solid) ? { ...solid, isLoose: false } : solid);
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
    for (const { top, bottom, solid } of this.spansAt(x)) {
      const isNext = !solid.isLoose && top + this._radius <= filled + SEAM;
      if (isNext) filled = Math.max(filled, bottom - this._radius);
    }
    return filled + FINGER >= to;
  }

  /** Something stands there that he would run against. */
  isWall(x: number, y: number): boolean {
    return this.spansAt(x).some((one) => !one.solid.isDeadly && y - ON > one.top && y < one.bottom);
  }

  /** Somebody points right into the water, say. */
  isDeadly(x: number, y: number): boolean {
    const holds = ({ top, bottom, solid }: Span): boolean =>
      solid.isDeadly && y > top + this._radius && y < bottom - this._radius;
    return this.spansAt(x).some(holds);
  }

  private _add(hero: CharacterHero, solid: Solid): void {
    const { corners, rim } = solid.shape.outlineInWorld();
    const berth = solid.isDeadly && !solid.shape.body.isStatic ? BERTH : 0;
    const radius = hero.radius + rim * SCALE + berth;
    // With his head he touches only what nobody jumps through.
    const hasHead = hero.rectBody && !solid.element.jumpingThrough;
    const over = (hasHead ? hero.traits.height - hero.radius : 0) - GRAZES;
    const roams = solid.isDeadly ? solid.element.roams : 0;
    const xs = corners.map(({ x }) => x * SCALE);
    const ys = corners.map(({ y }) => y * SCALE);
    const first = Math.max(0, Math.ceil((Math.min(...xs) - radius) / PACE));
    const last = Math.min(COLUMNS - 1, Math.floor((Math.max(...xs) + radius) / PACE));
    for (let column = first; column <= last; column++) {
      const x = column * PACE;
      let [top, bottom] = [Number.POSITIVE_INFINITY, Number.NEGATIVE_INFINITY];
      for (let i = 0; i < xs.length; i++) {
        const away = xs[i] - x;
        if (Math.abs(away) < radius) {
          const reach = Math.sqrt(radius * radius - away * away);
          top = Math.min(top, ys[i] - reach);
          bottom = Math.max(bottom, ys[i] + reach);
        }
        // The side to the next corner, moved outwards by his radius.
        const next = (i + 1) % xs.length;
        const [dx, dy] = [xs[next] - xs[i], ys[next] - ys[i]];
        const length = Math.hypot(dx, dy);
        if (length === 0 || dx === 0) continue;
        const outX = (dy / length) * radius;
        const share = (x - xs[i] - outX) / dx;
        if (share < 0 || share > 1) continue;
        const y = ys[i] + share * dy - (dx / length) * radius;
        top = Math.min(top, y);
        bottom = Math.max(bottom, y);
      }
      if (top < bottom) this._columns[column].push({ top, bottom: bottom + over, solid });
    }
    if (roams > 0) this._keepClear(solid, roams, xs, ys, radius);
  }

  /** It walks to and fro there. */
  private _keepClear(
    solid: Solid,
    roams: number,
    xs: readonly number[],
    ys: readonly number[],
    radius: number,
  ): void {
    const [top, bottom] = [Math.min(...ys) - radius, Math.max(...ys) + radius];
    const last = Math.min(COLUMNS - 1, (Math.max(...xs) + radius + roams) / PACE);
    let column = Math.max(0, Math.ceil((Math.min(...xs) - radius - roams) / PACE));
    for (; column <= last; column++) this._columns[column].push({ top, bottom, solid });
  }

  private _isFlush({ radius }: CharacterHero, { shape }: Solid): boolean {
    const { left, right, top } = shape.bounds(bounds);
    const y = top * SCALE - radius;
    const isLevel = ({ top: ground, solid: { isLoose, isDeadly } }: Span): boolean =>
      !isLoose && !isDeadly && Math.abs(ground - y) < WALL * radius;
    return [left * SCALE - PACE, right * SCALE + PACE].some((x) => this.spansAt(x).some(isLevel));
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
  const height = ({ top, solid }: Span): number => top - (solid.isDeadly ? GRAZES : 0);
  for (const { top, bottom, solid } of spans.sort((a, b) => height(a) - height(b))) {
    if (solid.isLoose) continue;
    if (top >= filled && !solid.isDeadly) spots.push({ x, y: top, solid });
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
function hasGroundBelow({ x, solid }: Spot): boolean {
  const { left, right } = solid.shape.bounds(bounds);
  return x > left * SCALE + INSIDE && x < right * SCALE - INSIDE;
}

function solidsFor(hero: CharacterHero, firm: ReadonlySet<PhysicsMovie>): Solid[] {
  const solids: Solid[] = [];
  for (const body of hero.physWorld.m_world.bodies) {
    const element = body.userData as PhysicsMovie | null;
    if (!element || element === hero || !meets(element)) continue;
    const isDeadly = element.deadly || element.hurts;
    if (!isDeadly && !element.standable) continue;
    const isMoving = Math.hypot(body.velocityX, body.velocityY) > RESTS;
    const isFirm = isDeadly || hero.grounds.has(element) || (firm.has(element) && !isMoving);
    const isLoose = !isFirm && (isMoving || hero.canPush(element));
    const isMachine = element.machine && !element.isLift;
    for (const shape of body.shapes) {
      solids.push({ shape, element, isDeadly, isLoose, isMachine, isMoving });
    }
  }
  return solids;
}

const meets = ({ collideMyBits, collideMaskBits }: PhysicsMovie): boolean =>
  (collideMyBits & GameSettings.BITS_CHAR_MASK) !== 0 &&
  (collideMaskBits & GameSettings.BITS_CHAR) !== 0;

const bounds: Bounds = { left: 0, top: 0, right: 0, bottom: 0 };
