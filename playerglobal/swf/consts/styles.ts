/*
 * Turns the codes of line ends, line joints and gradient modes into names, each by its position in
 * an array. A code past the end of its array takes the first name, so callers get a usable name
 * for whatever number they pass.
 */
import { register } from "../../kernel/register";

/**
 * The second name is "none", although its constant is called `NO`.
 */
const CAPS = ["round", "none", "square"] as const;
const JOINTS = ["round", "bevel", "miter"] as const;
const SPREADS = ["pad", "reflect", "repeat"] as const;
const INTERPOLATIONS = ["rgb", "linearRGB"] as const;

/*
 * Codes of shape styles, and the names by which the drawing interface knows them. Reserved codes
 * count as 0.
 */

export class LineCapsStyle {
  static readonly ROUND = 0;
  static readonly NO = 1;
  static readonly SQUARE = 2;

  static {
    register(this, "zovir.__native.format.swf.data.consts::LineCapsStyle");
  }

  static toString(code = 0): string {
    // Code 3 finds no entry and becomes "round".
    return CAPS[code] ?? CAPS[0];
  }
}

export class LineJointStyle {
  static readonly ROUND = 0;
  static readonly BEVEL = 1;
  static readonly MITER = 2;

  static {
    register(this, "zovir.__native.format.swf.data.consts::LineJointStyle");
  }

  static toString(code = 0): string {
    return JOINTS[code] ?? JOINTS[0];
  }
}

export class GradientSpreadMode {
  static readonly PAD = 0;
  static readonly REFLECT = 1;
  static readonly REPEAT = 2;

  static {
    register(this, "zovir.__native.format.swf.data.consts::GradientSpreadMode");
  }

  static toString(code = 0): string {
    return SPREADS[code] ?? SPREADS[0];
  }
}

export class GradientInterpolationMode {
  static readonly NORMAL = 0;
  static readonly LINEAR = 1;

  static {
    register(this, "zovir.__native.format.swf.data.consts::GradientInterpolationMode");
  }

  static toString(code = 0): string {
    // Only 1 leads to "linearRGB"; 2 and 3 find no entry and become "rgb".
    return INTERPOLATIONS[code] ?? INTERPOLATIONS[0];
  }
}
