import { Sprite } from "zovir/display";
import { Event } from "zovir/events";
import { getTimer } from "zovir/utils";

/** How far a change has come, by the part of its time that has passed; both from 0 to 1. */
const curves = {
  linear: (t: number) => t,
  easeInQuad: (t: number) => t * t,
  easeOutQuad: (t: number) => t * (2 - t),
  easeOutCubic: (t: number) => 1 - (1 - t) ** 3,
  easeInOutCubic: (t: number) => (t < 0.5 ? 4 * t ** 3 : 1 - 4 * (1 - t) ** 3),
  /** Goes a tenth too far and comes back. */
  easeOutBack: (t: number) => 1 + 2.70158 * (t - 1) ** 3 + 1.70158 * (t - 1) ** 2,
  easeOutBounce: bounce,
} as const;

/** Four leaps, each ending at the full height; the last three fall back by a 4th, 16th and 64th. */
function bounce(t: number): number {
  const steepness = 7.5625;
  if (t < 1 / 2.75) return steepness * t ** 2;
  if (t < 2 / 2.75) return steepness * (t - 1.5 / 2.75) ** 2 + 0.75;
  if (t < 2.5 / 2.75) return steepness * (t - 2.25 / 2.75) ** 2 + 0.9375;
  return steepness * (t - 2.625 / 2.75) ** 2 + 0.984375;
}

export type Transition = keyof typeof curves;

interface Timing {
  /** In seconds, like the delay. */
  time?: number;
  delay?: number;
  transition?: Transition;
  onComplete?: () => void;
}
type Numbers<T> = { [Key in keyof T as T[Key] extends number ? Key : never]?: number };

interface Tween {
  readonly object: Record<string, number>;
  /** Goals by property. */
  readonly goals: Map<string, number>;
  /** Read when the delay is over. */
  starts: Map<string, number> | null;
  readonly time: number;
  readonly curve: (t: number) => number;
  readonly onComplete?: () => void;
  /** In seconds; negative during the delay. */
  passed: number;
}

/** After a longer pause, as behind another page, changes go on from where they were. */
const LONGEST_FRAME = 0.25;

let tweens: Tween[] = [];
let lastTime = 0;
/** Hears of frames without being on the stage. Made late: tests of small things have no stage. */
let clock: Sprite | null = null;

/** Changes numbers of objects smoothly, frame by frame. */
export const Tweener = {
  /** A later change of a property takes the place of an earlier one. */
  add<T extends object>(object: T, change: Numbers<T> & Timing): void {
    const { time = 0, delay = 0, transition = "easeOutCubic", onComplete, ...goals } = change;
    const entries = Object.entries(goals as Record<string, number>);
    for (const tween of tweens) {
      if (tween.object === object) for (const [name] of entries) tween.goals.delete(name);
    }
    tweens = tweens.filter((tween) => tween.object !== object || tween.goals.size > 0);
    if (tweens.length === 0) start();
    tweens.push({
      object: object as Record<string, number>,
      goals: new Map(entries),
      starts: null,
      time,
      curve: curves[transition],
      onComplete,
      passed: -delay,
    });
  },

  /** Leaves the object as it is now; nothing is called. */
  remove(object: object): void {
    tweens = tweens.filter((tween) => tween.object !== object);
  },
};

function start(): void {
  lastTime = getTimer();
  clock ??= new Sprite();
  clock.addEventListener(Event.ENTER_FRAME, onFrame);
}

function onFrame(): void {
  const now = getTimer();
  const seconds = Math.min((now - lastTime) / 1000, LONGEST_FRAME);
  lastTime = now;
  for (const tween of tweens) {
    // A tween that has ended may have removed others.
    if (tweens.includes(tween)) advance(tween, seconds);
  }
  if (tweens.length === 0) clock?.removeEventListener(Event.ENTER_FRAME, onFrame);
}

function advance(tween: Tween, seconds: number): void {
  const { object, goals, time, curve } = tween;
  tween.passed += seconds;
  if (tween.passed < 0) return;
  tween.starts ??= new Map(Array.from(goals.keys(), (name) => [name, object[name]]));
  const isOver = tween.passed >= time;
  const part = isOver ? 1 : curve(tween.passed / time);
  for (const [name, goal] of goals) {
    const from = tween.starts.get(name)!;
    object[name] = isOver ? goal : from + (goal - from) * part;
  }
  if (!isOver) return;
  tweens = tweens.filter((each) => each !== tween);
  tween.onComplete?.();
}
