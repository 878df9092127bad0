import { Rectangle } from "zovir/geom";
import { Exit } from "../elements/Exit";
import { PhysicsSwitcher } from "../elements/PhysicsSwitcher";
import { PhysicsWheel } from "../elements/PhysicsWheel";
import { Thought } from "../elements/Thought";
import { Tip } from "../elements/Tip";
import { WindowHelp } from "../elements/WindowHelp";
import { AREA } from "../framework/Cor";
import { CharacterHero } from "../heroes/CharacterHero";
import { bodyOf, creaturesIn, wordsOf } from "../heroes/sight";
import type { PhysicsMovie } from "../physics/PhysicsMovie";
import type { WorkZone } from "./WorkZone";

/** In pixels, between a hint and what it speaks of, and between it and the edges. */
const GAP = 6;
/** In pixels, from place to place where one looks for room. */
const STEP = 12;
const TRIES = 14;
/** Of its way to a new place, in a frame. */
const SPEED = 0.2;
/** How much is left of a hint that a friend stands behind, and how fast it goes, in a frame. */
const PALE = 0.2;
const FADE = 0.1;
/** Arrows of the hint's clip. */
const [DOWN, UP] = [1, 2];

/** Keeps hints off friends, their signs, creatures, and all that can be tapped; called every frame. */
export function placeHints(zone: WorkZone): void {
  const shown = zone.getInherited(Tip).filter(isShown);
  if (zone.levelComplete === "win") {
    for (const hint of shown) if (!(hint instanceof Thought)) hint.show(false);
    return;
  }
  const hints = shown.filter((hint) => hint.isApt || hint instanceof Thought);
  for (const hint of shown) if (!(hint instanceof Thought)) hint.say(hint.isApt);
  if (hints.length === 0) return;
  const friends = zone.wumbas.filter(({ Visible }) => Visible).flatMap(boxesOf);
  const taken = [...friends];
  for (const hint of hints.filter(({ subject }) => !subject)) {
    const words = wordsOf(hint);
    fade(
      hint,
      friends.some((box) => box.intersects(words)),
    );
    words.inflate(0, GAP);
    taken.push(words);
  }
  const isThought = (hint: Tip): number => Number(hint instanceof Thought);
  const others = hints.filter(({ subject }) => subject).sort((a, b) => isThought(b) - isThought(a));
  if (others.length > 0) taken.push(...boxesToTap(zone), ...creaturesIn(zone));
  for (const hint of others) {
    const subject = hint.subject!;
    // What is gone needs no words.
    if (!subject.stage) hint.show(false);
    else if (hint instanceof Thought) taken.push(putOverHead(hint, boxOf(subject)));
    else taken.push(putBeside(hint, boxOf(subject), taken));
  }
}

const isShown = (hint: Tip): boolean => hint.visible && !(hint instanceof WindowHelp);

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

function boxesToTap(zone: WorkZone): Rectangle[] {
  const switches = zone.getInherited(PhysicsSwitcher).filter(({ autoOn }) => !autoOn);
  const others = [...zone.getInherited(PhysicsWheel), ...zone.getInherited(Exit)];
  const objects = [...zone.buttons, ...switches, ...others];
  return objects.filter(({ visible }) => visible).map((object) => object.getBounds(zone));
}

function fade({ myMC }: Tip, isInTheWay: boolean): void {
  const alpha = isInTheWay ? Math.max(PALE, myMC.alpha - FADE) : Math.min(1, myMC.alpha + FADE);
  if (myMC.alpha !== alpha) myMC.alpha = alpha;
}

function putOverHead(thought: Thought, { x, y, width }: Rectangle): Rectangle {
  thought.moveBy(x + width / 2 - thought.x, y - thought.y);
  return thought.myMC.getBounds(thought.physWorld);
}

/** Over what it speaks of, else under it, where there is room. */
function putBeside(hint: Tip, subject: Rectangle, taken: readonly Rectangle[]): Rectangle {
  const words = wordsOf(hint);
  const { width, height } = words;
  const [left, right] = [GAP, AREA.width - GAP - width];
  const x = Math.min(Math.max(subject.x + (subject.width - width) / 2, left), right);
  const isFree = (y: number): boolean => {
    const place = new Rectangle(x, y, width, height);
    const isInside = place.top >= GAP && place.bottom <= AREA.height - GAP;
    return isInside && !taken.some((box) => box.intersects(place));
  };
  const [above, below] = [subject.top - GAP - height, subject.bottom + GAP];
  const steps = Array.from({ length: TRIES }, (_, i) => i * STEP);
  const places = [...steps.map((step) => above - step), ...steps.map((step) => below + step)];
  const y = places.find(isFree) ?? Math.max(above, GAP);
  if (hint.arrow !== 0) hint.myMC.gotoAndStop(1 + (y < subject.top ? DOWN : UP));
  hint.moveBy(x - words.x, y - words.y, SPEED);
  return new Rectangle(x, y, width, height);
}
