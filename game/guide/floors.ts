import { Character } from "../creatures/Character";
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
/** Of his radius: so high he gets by his swing alone. */
const SWING = 0.35;
/** Of his radius: what is higher he does not roll onto, but runs against. */
const WALL = 0.69;
/** In metres per second. */
const RESTS = 0.1;
/** In pixels: less is no place to stand. */
const NARROW = 3 * PACE;

/** In pixels. */
const ON = 6;

/** Something that he can touch. */
export interface Solid {
  readonly shape: Shape;
  readonly element: PhysicsMovie;
  readonly isDeadly: boolean;
  /** He pushes it aside, or it is on its way itself: no floor, and no wall. */
  readonly isLoose: boolean;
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

/** He can walk to and fro on it: one spot in each column, from left to right. */
export type Floor = readonly Spot[];

export const spotOn = (floor: Floor, x: number): Spot | undefined =>
  floor[Math.round((x - floor[0].x) / PACE)];

/** The level as a friend of his size and strength can move in it. */
export class Terrain {
  readonly floors: readonly Floor[];
  private readonly _columns: Span[][] = Array.from({ length: COLUMNS }, () => []);

  constructor(hero: CharacterHero) {
    const solids = solidsFor(hero);
    for (const solid of solids) if (!solid.isLoose) this._add(hero, solid);
    // What lies in a gap, flush with the ground, is ground.
    for (const solid of solids) {
      if (solid.isLoose)
        this._add(hero, this._isFlush(hero, solid) ? { ...solid, isLoose: false } : solid);
    }
    this.floors = this._findFloors(hero.radius);
  }

  spansAt(x: number): readonly Span[] {
    return this._columns[Math.round(x / PACE)] ?? [];
  }

  /** On which he stands there. */
  floorOf({ x, y }: Pick<Spot, "x" | "y">, within = ON): Floor | null {
    const on = (floor: Floor): number =>
      Math.abs((spotOn(floor, x)?.y ?? Number.POSITIVE_INFINITY) - y);
    const floors = this.floors.filter((floor) => on(floor) < within);
    return floors.sort((a, b) => on(a) - on(b))[0] ?? null;
  }

  /** From there down to this height is nothing but ground. */
  isFilled({ x, y }: Pick<Spot, "x" | "y">, to: number): boolean {
    let filled = y;
    for (const { top, bottom, solid } of this.spansAt(x)) {
      if (!solid.isLoose && top <= filled + 1) filled = Math.max(filled, bottom);
    }
    return filled >= to;
  }

  /** Where he would be if he stood there, or fell down from there. */
  below(x: number, y: number): Spot | null {
    let best: Span | null = null;
    for (const span of this.spansAt(x)) {
      if (!span.solid.isLoose && span.bottom > y && (!best || span.top < best.top)) best = span;
    }
    return best && { x, y: best.top, solid: best.solid };
  }

  private _add(hero: CharacterHero, solid: Solid): void {
    const { corners, rim } = solid.shape.outlineInWorld();
    const radius = hero.radius + rim * SCALE;
    // With his head he touches only what nobody jumps through.
    const hasHead = hero.rectBody && !solid.element.jumpingThrough;
    const over = (hasHead ? hero.traits.height - hero.radius : 0) - GRAZES;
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
  }

  private _isFlush({ radius }: CharacterHero, { shape }: Solid): boolean {
    const { left, right, top } = shape.bounds(bounds);
    const y = top * SCALE - radius;
    return [left * SCALE - PACE, right * SCALE + PACE].some((x) => {
      const ground = this.below(x, y - WALL * radius);
      return ground !== null && Math.abs(ground.y - y) < WALL * radius;
    });
  }

  private _findFloors(radius: number): Floor[] {
    const done: Spot[][] = [];
    let open: Spot[][] = [];
    this._columns.forEach((spans, column) => {
      const next: Spot[][] = [];
      for (const spot of spotsIn(spans, column * PACE)) {
        const before = open.find((line) => {
          const last = line[line.length - 1];
          return last.x < spot.x && Math.abs(last.y - spot.y) <= ROLLS * PACE;
        });
        if (before) before.push(spot);
        next.push(before ?? [spot]);
      }
      done.push(...open.filter((line) => !next.includes(line)));
      open = next;
    });
    return [...done, ...open].flatMap((line) => standable(line, SWING * radius));
  }
}

/** From top to bottom. */
function spotsIn(spans: Span[], x: number): Spot[] {
  const spots: Spot[] = [];
  let filled = Number.NEGATIVE_INFINITY;
  for (const { top, bottom, solid } of spans.sort((a, b) => a.top - b.top)) {
    if (solid.isLoose) continue;
    if (top >= filled && !solid.isDeadly) spots.push({ x, y: top, solid });
    filled = Math.max(filled, bottom);
  }
  return spots;
}

/** Without what is too steep to stand on; a short steep piece he gets over. */
function standable(line: readonly Spot[], swing: number): Floor[] {
  const floors: Spot[][] = [];
  let floor: Spot[] = [];
  let steep: Spot[] = [];
  const end = (): void => {
    if (floor.length * PACE > NARROW) floors.push(floor);
    floor = [];
    steep = [];
  };
  line.forEach((spot, i) => {
    const before = line[Math.max(0, i - 1)];
    const after = line[Math.min(line.length - 1, i + 1)];
    const slope = Math.abs(after.y - before.y) / Math.max(PACE, after.x - before.x);
    if (slope > STANDS) {
      steep.push(spot);
      return;
    }
    if (steep.length > 0) {
      const isShort = Math.abs(steep[0].y - spot.y) < swing;
      if (floor.length > 0 && isShort) floor.push(...steep);
      else end();
      steep = [];
    }
    floor.push(spot);
  });
  end();
  return floors;
}

function solidsFor(hero: CharacterHero): Solid[] {
  const solids: Solid[] = [];
  for (const body of hero.physWorld.m_world.bodies) {
    const element = body.userData as PhysicsMovie | null;
    if (!element || element === hero || !meets(element)) continue;
    const isDeadly = element.deadly || element.hurts;
    if (!isDeadly && (!element.standable || element instanceof Character)) continue;
    const moves = Math.hypot(body.velocityX, body.velocityY) > RESTS;
    const isCarrier = hero.grounds.has(element);
    const isPushed = element.pushable && element.myMass < hero.traits.maxPushMass;
    const isLoose = !isDeadly && !isCarrier && (moves || isPushed);
    for (const shape of body.shapes) solids.push({ shape, element, isDeadly, isLoose });
  }
  return solids;
}

const meets = ({ collideMyBits, collideMaskBits }: PhysicsMovie): boolean =>
  (collideMyBits & GameSettings.BITS_CHAR_MASK) !== 0 &&
  (collideMaskBits & GameSettings.BITS_CHAR) !== 0;

const bounds: Bounds = { left: 0, top: 0, right: 0, bottom: 0 };
