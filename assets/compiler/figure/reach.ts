/*
 * Finds the turns and stretches that bring the end of a limb to a target, and returns them as a
 * new pose, leaving the given one as it was. The joints are measured in the figure's space, and a
 * triangle of shoulder, elbow and target gives the new directions. Angles are in degrees, and each
 * turn is passed down to the parts that hang below.
 */
import { angleOf, type Matrix } from "../matrix";
import type { Figure, FigurePart } from "./Figure";
import type { Change, Pose } from "./Pose";

/** Bones never lie quite straight, or the joint would snap. */
const STRAIGHT = 0.995;

/** Bends and stretches a limb so that its end comes to the target. */
export function reach(figure: Figure, pose: Pose, end: FigurePart, target: Matrix): Pose {
  const [lower, upper] = limbOf(end);
  const frames = figure.frames(pose);
  const shoulder = frames.get(upper)!;
  const changes: Record<string, Change> = { ...pose };
  // Starts from the given pose and not from `changes`, so it may be called only once for a part.
  const turnBy = (part: FigurePart, degrees: number, stretch: number): void => {
    const { turn = 0, scaleY = 1, ...rest } = pose[part.id] ?? {};
    changes[part.id] = { ...rest, turn: turn + degrees, scaleY: scaleY * stretch };
  };
  const hand = frames.get(end)!;
  const wanted = direction(shoulder, target);
  const distance = length(shoulder, target);
  let turned: number;
  if (lower === null) {
    turned = wanted - direction(shoulder, hand);
    turnBy(upper, turned, distance / length(shoulder, hand));
  } else {
    const elbow = frames.get(lower)!;
    const [first, second] = [length(shoulder, elbow), length(elbow, hand)];
    // Bones grow but never shrink: with lengths 30 and 20 and a target 60 away, both are stretched
    // by 60 / 49.75, about 1.21.
    const stretch = Math.max(1, distance / ((first + second) * STRAIGHT));
    const [a, b] = [first * stretch, second * stretch];
    // A folded limb can't come nearer than the difference of its bones. With 30 and 20, a target 4
    // away is treated as 10.5 away, which keeps the triangle open.
    const reachable = Math.max(distance, Math.abs(a - b) + 0.5);
    // The elbow stays on its side.
    const side = wrap(direction(shoulder, elbow) - direction(shoulder, hand)) < 0 ? -1 : 1;
    const upperWay = wanted + side * corner(a, reachable, b);
    // With bones 30 and 40, a target 50 away at 0 degrees and side 1, the upper bone points to
    // 53.13 and the lower to 53.13 - 90 = -36.87.
    const lowerWay = upperWay - side * (180 - corner(a, b, reachable));
    const upperTurn = upperWay - direction(shoulder, elbow);
    turned = lowerWay - direction(elbow, hand);
    turnBy(upper, upperTurn, stretch);
    // The lower bone already turns with the upper one, so only the rest is added.
    turnBy(lower, turned - upperTurn, stretch);
  }
  turnBy(end, wrap(angleOf(target) - angleOf(hand) - turned), 1);
  return changes;
}

/** The bones between the end and the body. */
function limbOf(end: FigurePart): [lower: FigurePart | null, upper: FigurePart] {
  const first = end.parent;
  const second = first?.parent;
  if (!first || !second) throw new Error(`"${end.id}" ends no limb.`);
  return second.parent === null ? [null, first] : [first, second];
}

/** The angle between two sides of a triangle, opposite the third. */
function corner(a: number, b: number, opposite: number): number {
  // Rounding may push the cosine just past 1, where `Math.acos` would give NaN.
  const cosine = (a * a + b * b - opposite * opposite) / (2 * a * b);
  return (Math.acos(Math.max(-1, Math.min(1, cosine))) * 180) / Math.PI;
}

function direction(from: Matrix, to: Matrix): number {
  return (Math.atan2(to[5] - from[5], to[4] - from[4]) * 180) / Math.PI;
}

function length(from: Matrix, to: Matrix): number {
  return Math.hypot(to[4] - from[4], to[5] - from[5]);
}

function wrap(degrees: number): number {
  // The remainder keeps the sign in JavaScript, hence the second 360: -270 becomes 90, and 180
  // becomes -180.
  return ((((degrees + 180) % 360) + 360) % 360) - 180;
}
