import type { DisplayObject } from "zovir/display";
import { Point, Rectangle } from "zovir/geom";
import { TextField } from "zovir/text";
import { Character } from "../creatures/Character";
import { Exit } from "../elements/Exit";
import { Tip } from "../elements/Tip";
import { AREA, Cor } from "../framework/Cor";
import type { Shape } from "../physics/engine/World";
import { SCALE } from "../physics/GameSettings";
import type { PhysicsMovie } from "../physics/PhysicsMovie";
import type { PhysicsWorld } from "../physics/PhysicsWorld";
import type { CharacterHero } from "./CharacterHero";

/* Where friends are in the picture, and what else the player has to see; in pixels of the level. */

/** From a friend's middle to the sides of his body. */
const BODY: Readonly<Record<string, number>> = { wumbaBig: 18, wumbaSlim: 11, wumbaMini: 14 };
/** Beside it, and on top of his head. */
const ARMS = 8;
const CREST = 4;

/** Without hands and crest. */
export function bodyOf(hero: CharacterHero): Rectangle {
  const { classS, myMC, parent, radius, traits, x, y } = hero;
  if (hero.isAsleep) return myMC.in_mc.getBounds(parent);
  const [half, height] = [BODY[classS], traits.height];
  return new Rectangle(x - half, y - height, 2 * half, height + radius);
}

/** Of a creature: what it spits or swings is no part of it. */
function boxOf(shape: Shape): Rectangle {
  const { left, top, right, bottom } = shape.bounds({ left: 0, top: 0, right: 0, bottom: 0 });
  return new Rectangle(left * SCALE, top * SCALE, (right - left) * SCALE, (bottom - top) * SCALE);
}

/** Who is beaten has no body any more, and lies there all the same. */
const boxesOf = ({ myMC, myShapes, parent }: Character): Rectangle[] =>
  myShapes.length > 0 ? myShapes.map(boxOf) : [myMC.getBounds(parent)];

const isSeen = ({ visible, alpha }: DisplayObject): boolean => visible && alpha > 0;

/** In pixels: what is smaller has not come up yet. */
const SPECK = 8;

/** Faces, words and buttons: no sign covers them. */
export function whatToSee(world: PhysicsWorld): Rectangle[] {
  const boxes = world.buttons.filter(isSeen).map((button) => button.getBounds(world));
  for (const friend of world.wumbas) {
    if (!isSeen(friend) || friend.killed) continue;
    const body = bodyOf(friend);
    body.inflate(ARMS, CREST);
    boxes.push(body);
  }
  for (const one of world.physObjs.filter(isSeen)) {
    if (one instanceof Tip) boxes.push(wordsOf(one));
  }
  boxes.push(...creaturesIn(world));
  return boxes.filter(({ width, height }) => width > SPECK && height > SPECK);
}

export const creaturesIn = (world: PhysicsWorld): Rectangle[] =>
  world
    .getInherited(Character)
    .filter((one) => isSeen(one) && !one.isHero)
    .flatMap(boxesOf);

/** What stays over one of them keeps fingers off it. */
export function whatToTap(world: PhysicsWorld): Rectangle[] {
  const isMeant = (one: PhysicsMovie): boolean =>
    one instanceof Exit ? one.canUseIt : one.use === "work" || one.use === "visit";
  const tools = world.physObjs.filter((one) => isSeen(one) && isMeant(one));
  return tools.map((one) => one.myMC.getBounds(one.parent));
}

/** The field of a text is as wide as the longest one. */
export function wordsOf({ myMC, parent }: Tip): Rectangle {
  let box = new Rectangle();
  for (let i = 0; myMC.visible && i < myMC.numChildren; i++) {
    const child = myMC.getChildAt(i);
    if (!child?.visible) continue;
    const bounds = child.getBounds(parent);
    if (child instanceof TextField) {
      const scale = bounds.width / child.width;
      bounds.inflate((scale * child.textWidth - bounds.width) / 2, 0);
      bounds.height = scale * child.textHeight;
    }
    box = box.union(bounds);
  }
  return box;
}

/** The page, which may be larger than the level. */
export function page(): Rectangle {
  const { deltaX1: beside, deltaY1: above } = Cor;
  return new Rectangle(-beside, -above, AREA.width + 2 * beside, AREA.height + 2 * above);
}

const GRID = 6;
const FARTHEST = 180;
/** Over somebody a sign is his; below him it looks like another's. */
const BELOW_COUNTS = 2;

/** The steps from a place to those around it, the nearest first. */
const AROUND: readonly Point[] = (() => {
  const steps: Point[] = [];
  for (let x = -FARTHEST; x <= FARTHEST; x += GRID) {
    for (let y = -FARTHEST; y <= FARTHEST; y += GRID) steps.push(new Point(x, y));
  }
  const cost = ({ x, y }: Point): number => Math.hypot(x, y > 0 ? BELOW_COUNTS * y : y);
  return steps.sort((a, b) => cost(a) - cost(b));
})();

/** Whether something of that size hides nothing there. */
export function isClear(x: number, y: number, size: number, boxes: readonly Rectangle[]): boolean {
  const place = new Rectangle(x - size / 2, y - size / 2, size, size);
  return page().containsRect(place) && !boxes.some((box) => box.intersects(place));
}

/** The nearest place where that is so. */
export function findClear(x: number, y: number, size: number, boxes: readonly Rectangle[]): Point {
  const step = AROUND.find((by) => isClear(x + by.x, y + by.y, size, boxes));
  return new Point(x + (step?.x ?? 0), y + (step?.y ?? 0));
}
