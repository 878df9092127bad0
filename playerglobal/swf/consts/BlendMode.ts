import { register } from "../../kernel/register";

/** By number; the reverse gives "normal" as 1, and no name leads to 20. */
const PUBLIC_NAMES = [
  "normal",
  "normal",
  "layer",
  "multiply",
  "screen",
  "lighten",
  "darken",
  "difference",
  "add",
  "subtract",
  "invert",
  "alpha",
  "erase",
  "overlay",
  "hardlight",
  "shader",
  "disabled",
  "intersectInterchange",
  "alphaRgb",
  "eraseRgb",
  undefined,
  "xor",
] as const;

/** Blend modes as numbers, the same in SWF files (0 to 14), display objects and the renderer. */
export class BlendMode {
  static readonly NORMAL_0 = 0;
  static readonly NORMAL_1 = 1;
  static readonly LAYER = 2;
  static readonly MULTIPLY = 3;
  static readonly SCREEN = 4;
  static readonly LIGHTEN = 5;
  static readonly DARKEN = 6;
  static readonly DIFFERENCE = 7;
  static readonly ADD = 8;
  static readonly SUBTRACT = 9;
  static readonly INVERT = 10;
  static readonly ALPHA = 11;
  static readonly ERASE = 12;
  static readonly OVERLAY = 13;
  static readonly HARDLIGHT = 14;
  static readonly SHADER = 15;
  static readonly DISABLED = 16;
  static readonly INTERSECT_INTERCHANGE = 17;
  static readonly ALPHA_RGB = 18;
  static readonly ERASE_RGB = 19;
  static readonly INTERSECT = 20;
  static readonly XOR = 21;

  /** Number to public name. */
  static readonly PUBLIC: readonly (string | undefined)[] = PUBLIC_NAMES;
  /** Public name to number. */
  static readonly AMF: ReadonlyMap<string | undefined, number> = new Map(
    PUBLIC_NAMES.flatMap((name, mode) => (name === undefined ? [] : [[name, mode] as const])),
  );

  static {
    register(this, "zovir.__native.format.swf.data.consts::BlendMode");
  }

  static toString(mode: number): string {
    return BlendMode.PUBLIC[mode] ?? "unknown";
  }
}
