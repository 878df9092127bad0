import { Point } from "zovir/geom";
import { Character } from "../creatures/Character";
import { CharUpRect } from "../creatures/CharUpRect";
import { Fountain } from "../elements/Fountain";
import { KillingWater } from "../elements/KillingWater";
import { PhysicsBorder } from "../elements/PhysicsBorder";
import { PhysicsDontTouch } from "../elements/PhysicsDontTouch";
import { PhysicsMoving } from "../elements/PhysicsMoving";
import { PhysicsTrampoline } from "../elements/PhysicsTrampoline";
import { Turtle } from "../elements/Turtle";
import { AREA } from "../framework/Cor";
import { type Bounds, GRAVITY, type Shape, type Sight } from "../physics/engine/World";
import { GameSettings, SCALE } from "../physics/GameSettings";
import { type PhysicsMovie, THROW } from "../physics/PhysicsMovie";
import type { CharacterHero } from "./CharacterHero";

/** Where he stands, in pixels. */
interface Start {
  readonly x: number;
  readonly soles: number;
}

/** How the straight way to a place ends: there, before something, or with a fall that nobody survives. */
interface Way extends Start {
  readonly end: "there" | "obstacle" | "edge" | "death";
}

/** In pixels. */
const STRIDE = 8;
/** Of his radius. So high a step he rolls up, and over so wide a gap. */
const ROLLS = { up: 0.6, over: 0.75 };
/** In pixels: a beam over him stops him, unless he hardly touches it. */
const GRAZES = 2;
/** In pixels: so high and so far he jumps. */
export const HIGHEST = 73;
export const FARTHEST = 145;
/** In pixels: onto a floor that lies lower he does not jump, but goes over the edge. */
const DEEPEST = 200;
/** In pixels: so much higher than the floor up there he has to get. */
const STEP_UP = 12;
/** In strides: across the whole level, and back; or in moments, down to its ground. */
const LONGEST = 160;
/** In pixels before the edge: there he stops. */
const BRINK = 6;
/** In pixels, from his middle. */
const FOOT = 10;
/** In pixels beyond an edge: there nobody wants to go. */
const BESIDE = 30;
/** In pixels: so much higher or lower may the land be to which a raft has come. */
const LANDING = 24;
/** Walking, in metres per second, and how finely a fall is looked at, in seconds. */
const SPEED = 2.35;
const MOMENT = 1 / 12;
/** In pixels: below the picture there is nothing more. */
const BOTTOM = 560;
/** In pixels: soles so near are on the same level. */
const LEVEL = 24;
/** In pixels: so far over the water, or under a thing, a finger still means it. */
const FINGER = 12;

const bounds: Bounds = { left: 0, top: 0, right: 0, bottom: 0 };

const elementOf = ({ body }: Shape): PhysicsMovie | null => body.userData as PhysicsMovie | null;

/** He can stand on it. */
function isSolid(shape: Shape): boolean {
  const element = elementOf(shape);
  if (!element || element instanceof Character || element instanceof CharUpRect) return false;
  const meets =
    (element.collideMyBits & GameSettings.BITS_CHAR_MASK) !== 0 &&
    (element.collideMaskBits & GameSettings.BITS_CHAR) !== 0;
  return meets && !(element instanceof PhysicsTrampoline);
}

/** And he cannot push it. */
export function isWall(shape: Shape): boolean {
  const isFast = shape.body.isStatic || !!elementOf(shape)?.isLift;
  return isFast && !(elementOf(shape) instanceof PhysicsMoving) && isSolid(shape);
}

/** The upper body of the tall one passes whatever lets through who jumps. */
const isLintel = (shape: Shape): boolean => isWall(shape) && !elementOf(shape)?.jumpingThrough;

/** In pixels, over his soles. */
const headOf = ({ radius, rectBody, traits }: CharacterHero): number =>
  rectBody ? traits.height + radius : 2 * radius - GRAZES;

/** In pixels. */
function look(
  { physWorld }: CharacterHero,
  [x1, y1, x2, y2]: [number, number, number, number],
  counts: (shape: Shape) => boolean,
): Sight | null {
  return physWorld.m_world.look(x1 / SCALE, y1 / SCALE, x2 / SCALE, y2 / SCALE, counts);
}

/** What he could stand on there, at most so much higher or lower. */
export const floorAt = (
  hero: CharacterHero,
  x: number,
  soles: number,
  reach: number,
): Sight | null => look(hero, [x, soles - reach, x, soles + reach], isSolid);

const startOf = ({ x, y, radius }: CharacterHero): Start => ({ x, soles: y + radius });

/** What an order to go there would lead to. Things that can be pushed are no hindrance. */
function explore(
  hero: CharacterHero,
  to: number,
  hops: boolean,
  falls = true,
  start = startOf(hero),
): Way {
  const { radius } = hero;
  const up = ROLLS.up * radius;
  const head = headOf(hero);
  let { x, soles } = start;
  let gap = 0;
  for (let strides = 0; x !== to && strides < LONGEST; strides++) {
    const side = Math.sign(to - x);
    const next = Math.abs(to - x) < STRIDE ? to : x + side * STRIDE;
    const foot = look(hero, [x, soles - up, next, soles - up], falls ? isWall : isSolid);
    const hits = foot ?? look(hero, [x, soles - head, next, soles - head], isLintel);
    if (hits) {
      const top = look(hero, [next, soles - HIGHEST, next, soles], isSolid);
      const isHigher = (shape: Shape): boolean => shape === foot?.shape;
      const isTooHigh = look(hero, [x, soles - HIGHEST, next, soles - HIGHEST], isHigher) !== null;
      if (!hops || !foot || !top || isTooHigh) return { end: "obstacle", x, soles };
      soles = top.y * SCALE;
    }
    const floor = floorAt(hero, next, soles, up);
    if (floor && isDeadly(elementOf(floor.shape))) return { end: "death", x, soles };
    if (floor && !hops && hurts(elementOf(floor.shape))) return { end: "obstacle", x, soles };
    gap = floor ? 0 : gap + STRIDE;
    x = next;
    if (floor) soles = floor.y * SCALE;
    else if (gap > ROLLS.over * radius || x === to) {
      const edge = edgeOf(hero, x - side * gap, side, soles);
      if (!falls) return { end: "edge", x: edge, soles };
      const landing = fall(hero, edge, soles, side);
      if (!landing) return { end: "death", x: edge, soles };
      [x, soles] = landing;
      gap = 0;
    }
  }
  return { end: "there", x, soles };
}

/** What hangs before his head, and lets smaller ones pass under it. */
export function barAhead(hero: CharacterHero): PhysicsMovie | null {
  const { radius, speedVector, x, y } = hero;
  const head = y + radius - headOf(hero);
  const ahead = x + speedVector.x * (radius + STRIDE);
  const hit = look(hero, [x, head, ahead, head], isLintel);
  return hit && elementOf(hit.shape);
}

/** Within the next stride the floor ends: the last pixel of it. */
function edgeOf(hero: CharacterHero, x: number, side: number, soles: number): number {
  let edge = x;
  for (let part = STRIDE / 2; part >= 1; part /= 2) {
    if (floorAt(hero, edge + side * part, soles, ROLLS.up * hero.radius)) edge += side * part;
  }
  return edge;
}

/** Where he comes down who walks off an edge, or jumps; null: he does not survive it. */
function fall(
  hero: CharacterHero,
  from: number,
  soles: number,
  side: number,
  [across, up] = [SPEED, 0],
): [x: number, soles: number] | null {
  let [x, y, speed, drop] = [from, soles + (up > 0 ? -1 : 1), side * across, -up];
  for (let moments = 0; y < BOTTOM; moments++) {
    // Wedged in between two things he comes to rest.
    if (moments === LONGEST) return [x, y];
    drop += GRAVITY * MOMENT;
    const [nextX, nextY] = [x + speed * MOMENT * SCALE, y + drop * MOMENT * SCALE];
    const hit = look(hero, [x, y, nextX, nextY], isSolid);
    // Who rises passes what he will stand on.
    const isPassed = drop < 0 && hit !== null && !isLintel(hit.shape);
    if (!hit || isPassed) [x, y] = [nextX, nextY];
    else if (isDeadly(elementOf(hit.shape))) return null;
    else if (hit.normalY < -0.5) return [hit.x * SCALE, hit.y * SCALE];
    // Down along the wall.
    else [x, speed] = [hit.x * SCALE + Math.sign(hit.normalX), 0];
  }
  return null;
}

const isDeadly = (element: PhysicsMovie | null): boolean =>
  element instanceof KillingWater || element instanceof PhysicsBorder;

/** Water may lie hardly lower than its shore. */
function isLandAt(hero: CharacterHero, x: number, soles: number, reach = LANDING): boolean {
  const floor = floorAt(hero, x, soles, reach);
  return floor !== null && !isDeadly(elementOf(floor.shape));
}

const landingOf = (hero: CharacterHero, share: number, x = hero.x): ReturnType<typeof fall> =>
  fall(hero, x, hero.y + hero.radius, share, [THROW / 2, THROW]);

/** `share`: of his farthest jump, below 0 to the left. */
export const survivesJump = (hero: CharacterHero, share: number, x = hero.x): boolean =>
  landingOf(hero, share, x) !== null;

/** What he would come down on throws him up again. */
export function bouncesAfter(hero: CharacterHero, share: number): boolean {
  const [x = Number.NaN] = landingOf(hero, share) ?? [];
  return isAtSpring(hero, x);
}

const isAtSpring = ({ physWorld }: CharacterHero, x: number): boolean =>
  physWorld.physObjs.some((one) => {
    const isSpring = one instanceof PhysicsTrampoline || one instanceof Fountain;
    return isSpring && Math.abs(one.x - x) < 2 * BESIDE;
  });

/** Thorns do; a lake only looks like it. */
const hurts = (element: PhysicsMovie | null): boolean => element?.classGeneral === PhysicsDontTouch;

/** Whether he gets there by himself, and is then on that level, if one is given. */
export function canGetTo(hero: CharacterHero, x: number, soles = Number.NaN): boolean {
  const way = explore(hero, x, hero.canHop);
  return way.end === "there" && !(Math.abs(way.soles - soles) > LEVEL);
}

/** Whoever stands on a shore is fetched. */
export const hasTaxi = ({ physWorld }: CharacterHero): boolean =>
  physWorld.getInherited(Turtle).some(({ isTaxi }) => isTaxi);

/** His way there ends on something that swims, or on a lift, and that may bring him on. */
export function canBoard(hero: CharacterHero, x: number): boolean {
  const way = explore(hero, x, hero.canHop);
  // Between a lift and the wall beside it there is a gap.
  const inside = way.x - 2 * STRIDE * Math.sign(x - hero.x);
  const floor = way.end === "there" ? null : floorAt(hero, inside, way.soles, LEVEL);
  const ground = floor && elementOf(floor.shape);
  return ground instanceof PhysicsMoving || !!ground?.isLift || hasTaxi(hero);
}

/** On foot from there: 2 if he gets to the place on that level, 1 if something on it is in his way. */
export function nearnessTo(
  hero: CharacterHero,
  { x, soles }: Start,
  start = startOf(hero),
): number {
  const way = explore(hero, x, hero.canHop, true, start);
  if (way.end === "death" || Math.abs(way.soles - soles) > LEVEL) return 0;
  return way.end === "there" ? 2 : 1;
}

/** What lies about is no floor. */
export const staysThere = (shape: Shape): boolean =>
  isSolid(shape) && (isWall(shape) || elementOf(shape) instanceof PhysicsMoving);

/** The ground that is meant by who points at it, or at what stands on it. */
export function floorOf(
  hero: CharacterHero,
  { x, y }: Pick<Point, "x" | "y">,
  counts: (shape: Shape) => boolean = isSolid,
): Start | null {
  for (let above = LEVEL; above <= HIGHEST; above += LEVEL) {
    const floor = look(hero, [x, y - above, x, y + HIGHEST], counts);
    if (!floor || floor.normalY > -0.5) continue;
    const isAround = floor.shape.bounds(bounds).bottom * SCALE + FINGER > y;
    if (above === LEVEL || isAround) return { x, soles: floor.y * SCALE };
  }
  return null;
}

/** He need only walk: nothing lies in between, and no edge. */
export const isOnSameGround = (hero: CharacterHero, x: number): boolean =>
  explore(hero, x, false, false).end === "there";

/** Up a slope one points higher, and means a place to walk to all the same. */
export function isUpSlope(
  hero: CharacterHero,
  point: Pick<Point, "x" | "y">,
  head: number,
): boolean {
  const floor = floorOf(hero, point);
  if (!floor || floor.soles - point.y > head) return false;
  const way = explore(hero, point.x, false, false);
  return way.end === "there" && Math.abs(way.soles - floor.soles) < LEVEL;
}

/** From here he would fall onto solid ground: a springboard throws him where he flies. */
export function isOverGround(hero: CharacterHero): boolean {
  const { x, y } = hero;
  const isSpring = (shape: Shape): boolean => elementOf(shape) instanceof PhysicsTrampoline;
  const below = look(hero, [x, y, x, BOTTOM], (shape) => isSolid(shape) || isSpring(shape));
  return below !== null && !isSpring(below.shape) && !isDeadly(elementOf(below.shape));
}

/** Above or below the one on which he stands. */
export function isOnOtherFloor(hero: CharacterHero, { x, y }: Pick<Point, "x" | "y">): boolean {
  const soles = hero.y + hero.radius;
  if (y < hero.y - LEVEL / 2) return look(hero, [x, y - LEVEL, x, hero.y], isSolid) !== null;
  const floor = floorAt(hero, x, soles, LEVEL);
  return y > soles + LEVEL && !(floor && floor.shape.bounds(bounds).bottom * SCALE > y);
}

/** Where he sets off: where he stands, or nearer to the edge. `share`: of his farthest jump, below 0 to the left. */
export interface TakeOff {
  readonly x: number;
  readonly share: number;
}

/**
 * Who points to a floor beyond a gap means a jump across, if he would only fall on foot. Null: he cannot, or
 * need not.
 */
export function takeOffTo(hero: CharacterHero, point: Pick<Point, "x" | "y">): TakeOff | null {
  const floor = floorOf(hero, point);
  return floor && nearnessTo(hero, floor) === 0 ? takeOffFor(hero, floor) : null;
}

/** He jumps right to the place, or on his way there. */
function takeOffFor(hero: CharacterHero, floor: Start): TakeOff | null {
  const soles = hero.y + hero.radius;
  const drop = floor.soles - soles;
  if (drop < STEP_UP - HIGHEST || drop > DEEPEST) return null;
  // Who points at a crate wants it pushed.
  const top = floorAt(hero, floor.x, floor.soles, LEVEL);
  if (drop < -LEVEL && !(top && isWall(top.shape))) return null;
  const side = Math.sign(floor.x - hero.x);
  if (side === 0) return null;
  const farthest = (FARTHEST * (1 + Math.sqrt(1 + drop / HIGHEST))) / 2;
  // Somewhat beyond the edge, or he would slip off.
  const isAtEdge = !isLandAt(hero, floor.x - side * STRIDE, floor.soles, LEVEL / 2);
  const aim = floor.x + (isAtEdge ? 2 * side * STRIDE : 0);
  // Up there he comes from above.
  const from = Math.min(hero.y, floor.soles - hero.radius);
  for (let x = hero.x; Math.abs(x - hero.x) < FARTHEST; x += side * STRIDE) {
    // Past the place he would have to come back.
    if ((aim - x) * side <= 0 || !isOnSameGround(hero, x)) break;
    const reach = Math.min(Math.abs(aim - x), farthest);
    const landing = { x: x + side * reach, soles: floor.soles };
    const isLand = isLandAt(hero, landing.x - side * STRIDE, floor.soles, LEVEL / 2);
    const isFree = !look(hero, [x, from, landing.x, floor.soles - hero.radius], isWall);
    if (isLand && isFree && nearnessTo(hero, floor, landing) > 0) {
      return { x, share: (side * reach) / farthest };
    }
  }
  return null;
}

/**
 * Who points to the ground below a ledge means the way over its edge. Answers a place in the air beyond the
 * nearer edge from which he gets there; null: there is none, or he need not look for one.
 */
export function edgeTo(hero: CharacterHero, point: Pick<Point, "x" | "y">): Point | null {
  const floor = floorOf(hero, point);
  const isBelow = floor !== null && floor.soles > hero.y + hero.radius + LEVEL;
  // Where he stands over it already, he would stop at the edge.
  if (!isBelow || (nearnessTo(hero, floor) > 0 && !hero.isComeTo(point, BESIDE))) return null;
  const places = [-1, 1].flatMap((side) => {
    const { end, x, soles } = explore(hero, side < 0 ? 0 : AREA.width, false, false);
    const landing = end === "edge" ? fall(hero, x, soles, side) : null;
    if (!landing || isAtSpring(hero, landing[0])) return [];
    const isOnWay = nearnessTo(hero, floor, { x: landing[0], soles: landing[1] }) === 2;
    return isOnWay ? [new Point(x + side * BESIDE, soles)] : [];
  });
  const away = ({ x }: Point): number => Math.abs(x - hero.x);
  return places.sort((a, b) => away(a) - away(b))[0] ?? null;
}

/** One more step, and he falls to his death. */
export function isAtBrink(hero: CharacterHero, side: number): boolean {
  const { radius, x } = hero;
  const soles = hero.y + radius;
  const beyond = x + side * (BRINK + ROLLS.over * radius);
  const isLand = isLandAt(hero, x + side * BRINK, soles) || isLandAt(hero, beyond, soles);
  return !isLand && !fall(hero, x, soles, side);
}

/** The nearest place to it at which he could be: the level ends before the page does. */
const insideLevel = ({ radius }: CharacterHero, x: number): number =>
  Math.min(Math.max(x, radius), AREA.width - radius);

/** He stands at the level's border, and cannot move farther to that side. */
export function isAtBorder({ x, radius }: CharacterHero, side: number): boolean {
  return (side < 0 ? x : AREA.width - x) < 2 * radius;
}

/**
 * Who points just beyond an edge means the last place before it. Where land goes on beside the level he
 * is sent there all the same, and shows at the border that he cannot.
 */
export function footholdNear(hero: CharacterHero, { x, y }: Pick<Point, "x" | "y">): number {
  const soles = hero.y + hero.radius;
  const place = insideLevel(hero, x);
  const isOutside = x < 0 || x > AREA.width;
  if (isOutside && !isDeadlyPlace(hero, { x: place, y: BOTTOM })) return x;
  if (Math.abs(y - soles) > LANDING) return place;
  const side = Math.sign(hero.x - place);
  const isLand = (back: number): boolean => isLandAt(hero, place + side * back, soles);
  for (let back = 0; back < BESIDE; back += BRINK) {
    // With both feet.
    if (isLand(back)) return place + side * (isLand(back - FOOT) ? back : back + FOOT);
  }
  return place;
}

/** He was told to go into the water itself. Who points at the air over it means something beyond. */
export function isDeadlyPlace(hero: CharacterHero, { x, y }: Pick<Point, "x" | "y">): boolean {
  const inside = insideLevel(hero, x);
  const below = look(hero, [inside, hero.y, inside, BOTTOM], isSolid);
  const surface = below ? below.y * SCALE : hero.y + hero.radius;
  return (!below || isDeadly(elementOf(below.shape))) && y > surface - FINGER;
}
