import { ColorTransform } from "../display/geometry/ColorTransform";
import { Matrix } from "../display/geometry/Matrix";
import { Rectangle } from "../display/geometry/Rectangle";
import type { WProgram3D } from "../gpu/programs/WProgram3D";
import { register } from "../kernel/register";
import type { BitmapData } from "./bitmap/BitmapData";

/** The parts of a drawing state, each kept only when it changes for the first time after a save. */
export const Part = { MATRIX: 1, COLOR: 2, CLIP: 4, SOURCES: 8, TARGET: 16, ALL: 31 } as const;

/** What a `restore` of the drawing context brings back. Records are reused. */
export class GLCanvasState {
  /** Bits of `Part`: what this record holds. */
  kept = 0;
  readonly matrix = new Matrix();
  readonly rect = new Rectangle();
  readonly color = new ColorTransform();
  /** Of the colour transform. */
  colorSwitches = 0;
  blendMode = 1;
  renderToBitmapData: BitmapData | null = null;
  program: WProgram3D | null = null;
  samp1BD: BitmapData | null = null;
  samp2BD: BitmapData | null = null;

  static {
    register(this, "zovir.__native.renderer.webgl::GLCanvasState", { plain: true });
  }

  /** A pooled record must keep no bitmap alive. */
  forgetObjects(): void {
    this.renderToBitmapData = null;
    this.program = null;
    this.samp1BD = null;
    this.samp2BD = null;
  }
}
