/*
 * Reads the functions of a transform text one after another, makes a matrix of each and chains
 * them in the order of the text. A text with anything unreadable between or inside the functions
 * is refused as a whole.
 */
import { chain, type Matrix, multiply, rotation, scaling, translation } from "../matrix";

const FUNCTION = /([a-zA-Z]+)\s*\(([^)]*)\)[\s,]*/y;

/** The value of a `transform` attribute. */
export function parseTransform(text: string): Matrix {
  const parts: Matrix[] = [];
  // The pattern is shared and keeps its place after a call that threw, so each call starts it
  // anew.
  FUNCTION.lastIndex = 0;
  const source = text.trim();
  while (FUNCTION.lastIndex < source.length) {
    const found = FUNCTION.exec(source);
    const values = found?.[2]
      .trim()
      .split(/[\s,]+/)
      .map(Number) ?? [Number.NaN];
    if (found === null || values.some(Number.isNaN)) {
      throw new Error(`The transform "${text}" cannot be read.`);
    }
    parts.push(matrixOf(found[1], values));
  }
  return chain(...parts);
}

function matrixOf(name: string, values: readonly number[]): Matrix {
  const [a, b = 0, c = 0, d = 0, e = 0, f = 0] = values;
  if (name === "matrix") return [a, b, c, d, e, f];
  if (name === "translate") return translation(a, b);
  // One number scales both ways. The second is read from the list, since b would be 0 when it is
  // missing.
  if (name === "scale") return scaling(a, values[1] ?? a);
  if (name === "rotate") {
    // The point (b, c) is moved to the origin, turned about and moved back; without a point it is
    // the origin itself.
    return multiply(translation(b, c), multiply(rotation(a), translation(-b, -c)));
  }
  if (name === "skewX") return [1, 0, Math.tan((a * Math.PI) / 180), 1, 0, 0];
  if (name === "skewY") return [1, Math.tan((a * Math.PI) / 180), 0, 1, 0, 0];
  throw new Error(`The transform "${name}" is unknown.`);
}
