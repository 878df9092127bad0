import type { PathStep } from "../../../playerglobal/swf/tags/create/createShape";
import type { GradientStop } from "../../../playerglobal/swf/tags/create/styles";
import type { Matrix } from "../matrix";

/** Colours are ARGB. */
export type Paint =
  | { readonly kind: "color"; readonly color: number }
  | {
      readonly kind: "linear" | "radial";
      readonly stops: readonly GradientStop[];
      /** From the unit line or the unit circle to the shape. */
      readonly matrix: Matrix;
      /** Where the centre of a radial gradient shows, from -1 to 1 along its x axis. */
      readonly focus: number;
    };

/** A filled path. Where it crosses itself every second area is empty. */
export interface Fill {
  readonly steps: readonly PathStep[];
  readonly paint: Paint;
}
