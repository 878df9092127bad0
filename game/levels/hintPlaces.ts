import { Point, Rectangle } from "zovir/geom";
import { whatToSee, whatToTap } from "../elements/sight";
import { Thought } from "../elements/Thought";
import { Tip } from "../elements/Tip";
import { WindowHelp } from "../elements/WindowHelp";
import { Cor } from "../framework/Cor";
import { isClear, wayToClear } from "../framework/clearPlace";
import type { PhysicsMovie } from "../physics/PhysicsMovie";
import type { WorkZone } from "./WorkZone";

/** In pixels, between a hint and what it speaks of, and between it and the edges. */
const GAP = 6;
/** Of its way to a new place, in a frame. */
const SPEED = 0.2;
/** In pixels: what it speaks of has gone elsewhere. */
const ELSEWHERE = 50;
/** Arrows of the hint's clip. */
const [DOWN, UP] = [1, 2];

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
  if (!read) return;
  const words = others.filter((one) => one !== read);
  findRoom(read, [...whatToSee(zone, words), ...whatToTap(zone), ...signsIn(zone)]);
}

const isShown = (hint: Tip): boolean => hint.visible && !(hint instanceof WindowHelp);

/** Of friends, and the arrow by which one of them aims. */
const signsIn = (zone: WorkZone): Rectangle[] =>
  zone.wumbas
    .flatMap(({ signs, throw_mc: arrow }) => (arrow ? [...signs.offered, arrow] : signs.offered))
    .map((sign) => sign.getBounds(zone));

function putOverHead(thought: Thought, subject: PhysicsMovie): void {
  const { x, y, width } = subject.box;
  thought.moveBy(x + width / 2 - thought.x, y - thought.y);
  const { myMC, physWorld: world } = thought;
  // A taller friend beside him has a face, too.
  const faces = world.wumbas.filter((one) => one.visible && one !== subject).map(({ box }) => box);
  const over = myMC.getBounds(world);
  const hidden = faces.filter((face) => face.intersects(over)).map(({ top }) => top);
  thought.moveBy(0, Math.min(y, ...hidden) - y);
  const cloud = myMC.getBounds(world);
  const { left, right, top } = Cor.page;
  const isCut = cloud.left < left || cloud.right > right || cloud.top < top;
  if (!isCut) return;
  const across = Math.max(0, left - cloud.left) - Math.max(0, cloud.right - right);
  thought.moveBy(across, Math.max(0, top - cloud.top));
}

/** Over what it speaks of, or where its level puts it, if there is room, else as near as possible. */
function findRoom(hint: Tip, taken: readonly Rectangle[]): void {
  const { subject, home, box: words } = hint;
  const { width, height } = words;
  const about = subject && partOnPage(subject.box);
  const best = about
    ? new Point(about.x + (about.width - width) / 2, about.y - GAP - height)
    : new Point(home.x + words.x - hint.x, home.y + words.y - hint.y);
  const place = new Rectangle(best.x, best.y, width, height);
  const boxes = about ? [...taken, about] : taken;
  // Where it has room it stays.
  const old = hint.place;
  const isThere = old && Math.hypot(old.of.x - best.x, old.of.y - best.y) < ELSEWHERE;
  let by = isThere && isClear(place, old.by, boxes) ? old.by : null;
  if (!by) {
    place.inflate(GAP / 2, GAP / 2);
    by = wayToClear(place, boxes, isThere ? old.by : undefined);
    hint.place = { by, of: best };
  }
  const [x, y] = [best.x + by.x, best.y + by.y];
  if (about && hint.arrow !== 0) hint.myMC.gotoAndStop(1 + (y < about.top ? DOWN : UP));
  const share = old ? SPEED : 1;
  hint.moveBy((x - words.x) * share, (y - words.y) * share);
}

/** What hangs on a long thread begins far above the page. Of what has left it, the side where it is. */
function partOnPage(box: Rectangle): Rectangle {
  const { page } = Cor;
  const seen = box.intersection(page);
  if (seen.width > 0 && seen.height > 0) return seen;
  const x = Math.min(page.right, Math.max(page.left, box.x + box.width / 2));
  const y = Math.min(page.bottom, Math.max(page.top, box.y + box.height / 2));
  return new Rectangle(x, y, 0, 0);
}
