/*
 * Turns an SVG gradient element into a paint with stops, a matrix and a focus. It first gathers
 * the gradient and those it refers to, and takes each attribute from the nearest one that has it.
 * The matrix leads from a standard line or circle through the gradient's own transform and the box
 * of the path to the space of the steps. What the paint cannot express is refused with an error.
 */
import type { XmlElement } from "@rgrove/parse-xml";
import type { PathStep } from "../../../playerglobal/swf/tags/create/createShape";
import type { GradientStop } from "../../../playerglobal/swf/tags/create/styles";
import { chain, IDENTITY, invert, type Matrix } from "../matrix";
import { parseColor, parseShare, withAlpha } from "./colors";
import type { Paint } from "./Fill";
import { parseTransform } from "./transforms";

export interface GradientSource {
  readonly element: XmlElement;
}

const MOST_STOPS = 15;

/** The paint of a fill whose steps are in the space that the matrix leads to. */
export function readGradient(
  source: GradientSource,
  others: ReadonlyMap<string, GradientSource>,
  steps: readonly PathStep[],
  matrix: Matrix,
  opacity: number,
): Paint {
  const line = inherited(source, others);
  const value = (name: string): string | undefined =>
    line.find((element) => element.attributes[name] !== undefined)?.attributes[name];
  const spread = value("spreadMethod") ?? "pad";
  if (spread !== "pad") throw new Error(`Gradients that ${spread} are not drawn.`);
  // The kind comes from the gradient itself, even if it refers to one of the other kind.
  const isLinear = source.element.name === "linearGradient";
  const read = (name: string, usual: number): number => parseShare(value(name), usual);
  const ends = isLinear
    ? lineMatrix(read("x1", 0), read("y1", 0), read("x2", 1), read("y2", 0))
    : circleMatrix(read("cx", 0.5), read("cy", 0.5), read("r", 0.5));
  // Unless the gradient uses the units of the path, its numbers are shares of the path's box.
  const box = value("gradientUnits") === "userSpaceOnUse" ? IDENTITY : boxOf(steps, matrix);
  const own = parseTransform(value("gradientTransform") ?? "");
  // Measured from the centre, which is also the usual place of the focus. With fx 0.7, cx 0.5 and
  // r 0.5 the paint gets a focus of about 0.4 radii.
  const focusX = isLinear ? 0 : read("fx", read("cx", 0.5)) - read("cx", 0.5);
  const focusY = isLinear ? 0 : read("fy", read("cy", 0.5)) - read("cy", 0.5);
  if (focusY !== 0) throw new Error("The focus of the gradient lies above or below its centre.");
  return {
    kind: isLinear ? "linear" : "radial",
    stops: stopsOf(line, opacity),
    matrix: chain(matrix, box, own, ends),
    focus: isLinear ? 0 : focusX / read("r", 0.5),
  };
}

/** The gradient and those that it takes stops and ends from. */
function inherited(
  source: GradientSource,
  others: ReadonlyMap<string, GradientSource>,
): XmlElement[] {
  const line: XmlElement[] = [];
  let next: GradientSource | undefined = source;
  // Ends at a reference that leads to no known gradient, and at an element already in the line, so
  // gradients that refer to each other cause no endless loop.
  while (next !== undefined && !line.includes(next.element)) {
    line.push(next.element);
    const { href, "xlink:href": old } = next.element.attributes;
    // The first character, the # of a reference within the document, is cut off.
    next = others.get((href ?? old ?? "").slice(1));
  }
  return line;
}

function stopsOf(line: readonly XmlElement[], opacity: number): GradientStop[] {
  // Stops are not mixed: the nearest gradient that has some gives all of them.
  const elements = line
    .map(({ children }) => children.filter((child): child is XmlElement => isStop(child)))
    .find((stops) => stops.length > 0);
  if (elements === undefined || elements.length > MOST_STOPS) {
    throw new Error(`A gradient has 1 to ${MOST_STOPS} colours.`);
  }
  return elements.map(({ attributes }) => {
    const style = attributes.style ?? "";
    // The attribute goes before the style, and black is used if neither names a colour.
    const color = attributes["stop-color"] ?? /stop-color:([^;]+)/.exec(style)?.[1] ?? "black";
    const alpha = attributes["stop-opacity"] ?? /stop-opacity:([^;]+)/.exec(style)?.[1] ?? "1";
    const rgb = parseColor(color);
    if (rgb === null) throw new Error(`The colour "${color}" is unknown.`);
    // Offsets become 0 to 255, so 50% is stored as 128.
    const ratio = Math.round(parseShare(attributes.offset, 0) * 255);
    // Both opacities are multiplied: a stop of 0.5 in a fill of 0.5 is left with 0.25, stored as
    // 64.
    return [ratio, withAlpha(rgb, parseShare(alpha, 1) * opacity)];
  });
}

function isStop(node: object): boolean {
  return (node as XmlElement).name === "stop";
}

/** From (-1, 0) and (1, 0) to the ends. */
function lineMatrix(x1: number, y1: number, x2: number, y2: number): Matrix {
  const halfX = (x2 - x1) / 2;
  const halfY = (y2 - y1) / 2;
  // The second axis is the first one turned by a quarter, so the colours run square to the line.
  // From (0, 0) to (1, 0) this is [0.5, 0, 0, 0.5, 0.5, 0], which takes (-1, 0) to (0, 0) and (1,
  // 0) to itself.
  return [halfX, halfY, -halfY, halfX, x1 + halfX, y1 + halfY];
}

function circleMatrix(x: number, y: number, radius: number): Matrix {
  return [radius, 0, 0, radius, x, y];
}

/** From the unit square to the box of the path, in the path's own space. */
function boxOf(steps: readonly PathStep[], matrix: Matrix): Matrix {
  // The steps have already been through the matrix, so their points are taken back before they are
  // measured.
  const back = invert(matrix);
  const xs: number[] = [];
  const ys: number[] = [];
  for (const step of steps) {
    // A closing step has no point of its own.
    if (step[0] === "close") continue;
    const [x, y] = step.slice(-2) as [number, number];
    xs.push(back[0] * x + back[2] * y + back[4]);
    ys.push(back[1] * x + back[3] * y + back[5]);
  }
  const left = Math.min(...xs);
  const top = Math.min(...ys);
  return [Math.max(...xs) - left, 0, 0, Math.max(...ys) - top, left, top];
}
