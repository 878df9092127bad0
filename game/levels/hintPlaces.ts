import { Point, Rectangle } from "zovir/geom";
import { Thought } from "../elements/Thought";
import { Tip } from "../elements/Tip";
import { WindowHelp } from "../elements/WindowHelp";
import { CharacterHero } from "../heroes/CharacterHero";
import { bodyOf, creaturesIn, page, whatToTap, wordsOf } from "../heroes/sight";
import type { PhysicsMovie } from "../physics/PhysicsMovie";
import type { WorkZone } from "./WorkZone";

/** In pixels, between a hint and what it speaks of, and between it and the edges. */
const GAP = 6;
/** In pixels, from place to place where one looks for room, and the farthest one. */
const STEP = 12;
const FARTHEST = 240;
/** Of its way to a new place, in a frame. */
const SPEED = 0.2;
/** In pixels: what it speaks of has gone elsewhere. */
const ELSEWHERE = 50;
/** Arrows of the hint's clip. */
const [DOWN, UP] = [1, 2];

/** The ways to other places, the best first: above and below one sees at once what is meant. */
const AROUND: readonly Point[] = (() => {
  const ways: Point[] = [];
  for (let x = -FARTHEST; x <= FARTHEST; x += STEP) {
    for (let y = -FARTHEST; y <= FARTHEST; y += STEP) ways.push(new Point(x, y));
  }
  const cost = ({ x, y }: Point): number => Math.hypot(1.5 * x, y > 0 ? 1.5 * y : y);
  return ways.sort((a, b) => cost(a) - cost(b));
})();

/** One hint is read at a time, and covers nobody and nothing that can be tapped; called every frame. */
export function placeHints(zone: WorkZone): void {
  const hints = zone.getInherited(Tip).filter(isShown);
  if (hints.length === 0) return;
  const thoughts = hints.filter((hint) => hint instanceof Thought);
  const others = hints.filter((hint) => !(hint instanceof Thought));
  if (zone.levelComplete === "win") {
    for (const hint of others) hint.show(false);
    return;
  }
  const isTalk = thoughts.some(({ isRead }) => isRead);
  const [read] = others
    .filter((hint) => hint.urgency > 0 && hint.isApt && !isTalk)
    .sort((a, b) => b.urgency - a.urgency);
  for (const hint of others) hint.say(hint === read || (hint.urgency === 0 && hint.isApt));
  for (const thought of thoughts) if (thought.subject) putOverHead(thought, thought.subject);
  if (read)
    findRoom(read, [...whatToSee(zone), ...others.filter((one) => one !== read).map(wordsOf)]);
}

const isShown = (hint: Tip): boolean => hint.visible && !(hint instanceof WindowHelp);

function whatToSee(zone: WorkZone): Rectangle[] {
  const friends = zone.wumbas.filter(({ Visible }) => Visible).flatMap(boxesOf);
  const buttons = zone.buttons.filter(({ visible }) => visible).map((one) => one.getBounds(zone));
  return [...friends, ...buttons, ...whatToTap(zone), ...creaturesIn(zone)];
}

/** He, his signs, and the arrow by which he aims. */
function boxesOf(hero: CharacterHero): Rectangle[] {
  const { physWorld, signs, throw_mc: arrow } = hero;
  const shown = arrow ? [...signs.offered, arrow] : signs.offered;
  return [boxOf(hero), ...shown.map((sign) => sign.getBounds(physWorld))];
}

function boxOf(element: PhysicsMovie): Rectangle {
  if (!(element instanceof CharacterHero)) return element.myMC.getBounds(element.physWorld);
  // Who hangs is under his place, not over it.
  return element.isSpecialState ? element.myMC.in_mc.getBounds(element.physWorld) : bodyOf(element);
}

function putOverHead(thought: Thought, subject: PhysicsMovie): void {
  const { x, y, width } = boxOf(subject);
  thought.moveBy(x + width / 2 - thought.x, y - thought.y);
  const cloud = thought.myMC.getBounds(thought.physWorld);
  const { left, right, top } = page();
  const isCut = cloud.left < left || cloud.right > right || cloud.top < top;
  if (!isCut) return;
  const across = Math.max(0, left - cloud.left) - Math.max(0, cloud.right - right);
  thought.moveBy(across, Math.max(0, top - cloud.top));
}

/** Over what it speaks of, or where its level puts it, if there is room, else as near as possible. */
function findRoom(hint: Tip, taken: readonly Rectangle[]): void {
  const { subject, home } = hint;
  const words = wordsOf(hint);
  const { width, height } = words;
  const about = subject && boxOf(subject);
  const best = about
    ? new Point(about.x + (about.width - width) / 2, about.y - GAP - height)
    : new Point(home.x + words.x - hint.x, home.y + words.y - hint.y);
  const inside = page();
  inside.inflate(-GAP, -GAP);
  const isFree = ({ x, y }: Point, margin: number, boxes: readonly Rectangle[]): boolean => {
    const place = new Rectangle(best.x + x, best.y + y, width, height);
    if (!inside.containsRect(place)) return false;
    place.inflate(margin, margin);
    return !boxes.some((box) => box.intersects(place));
  };
  // Where it has room it stays.
  const old = hint.place;
  const isThere = old && Math.hypot(old.of.x - best.x, old.of.y - best.y) < ELSEWHERE;
  const boxes = about ? [...taken, about] : taken;
  let by = isThere && isFree(old.by, 0, boxes) ? old.by : null;
  if (!by) {
    by =
      AROUND.find((way) => isFree(way, GAP / 2, boxes)) ??
      AROUND.find((way) => isFree(way, 0, []))!;
    hint.place = { by, of: best };
  }
  const [x, y] = [best.x + by.x, best.y + by.y];
  if (about && hint.arrow !== 0) hint.myMC.gotoAndStop(1 + (y < about.top ? DOWN : UP));
  const share = old ? SPEED : 1;
  hint.moveBy((x - words.x) * share, (y - words.y) * share);
}
