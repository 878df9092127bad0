import type { WProgram3D } from "../../gpu/programs/WProgram3D";
import type { WContext3D } from "../../gpu/WContext3D";
import type { ColorSwitches } from "./glsl";

const REPEAT = 8;
const CLAMP = 16;

/** A family of programs, each compiled when first asked for and kept for good. */
export abstract class WGLShaders {
  /** By the bits of the switches. */
  readonly shadersMap = new Map<number, WProgram3D>();

  protected compile(
    context: WContext3D,
    key: number,
    vertex: string,
    fragment: string,
  ): WProgram3D {
    const program = context.createProgram();
    program.startGLSL(vertex, fragment);
    this.shadersMap.set(key, program);
    return program;
  }
}

/** Alpha only goes without the other two: programs that differ in nothing else are one. */
export function colorKey(alphaOnly: boolean, multiplier: boolean, offset: boolean): number {
  return alphaOnly ? 4 : (multiplier ? 2 : 0) | (offset ? 1 : 0);
}

/** A tiled fill wins over an edge-extended one. */
export function fillKey(repeat: boolean, clamp: boolean): number {
  return repeat ? REPEAT : clamp ? CLAMP : 0;
}
export const fillsByRepeat = (key: number): boolean => (key & REPEAT) !== 0;
export const fillsByClamp = (key: number): boolean => (key & CLAMP) !== 0;

export function colorSwitches(key: number): ColorSwitches {
  return { alphaOnly: (key & 4) !== 0, multiplier: (key & 2) !== 0, offset: (key & 1) !== 0 };
}
