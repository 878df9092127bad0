/*
 * Defines the records that describe fills, strokes and paths, and registers each under its runtime
 * name together with the marker interfaces it answers to. The constructors convert or test most of
 * their arguments once; the fields are plain afterwards, so a later assignment is not converted.
 * Most records only hold values. `GraphicsPath` also builds its content, keeping a list of command
 * numbers in step with a flat list of coordinates.
 */
import { Shader } from "../../filters/kernels/Shader";
import { AS3Object } from "../../kernel/AS3Object";
import { uint } from "../../kernel/numbers";
import { declareInterface, register } from "../../kernel/register";
import { as, strict } from "../../kernel/typeTests";
import { Vector$int, Vector$Number } from "../../language/vector/typedVectors";
import { BitmapData } from "../../render/bitmap/BitmapData";
import { Matrix } from "../geometry/Matrix";

/*
 * Drawing described by plain objects, which `drawGraphicsData` turns into commands and
 * `readGraphicsData` builds from them.
 */

export type IGraphicsData = object;
/**
 * The type is merely `object`, so the compiler cannot tell a fill from a path; the constant of the
 * same name is what `register` and `strict` work with at run time. These constants have to stand
 * above the classes, whose static blocks read them while the module loads: a `const` read before
 * its own line throws.
 */
export const IGraphicsData = declareInterface<IGraphicsData>("zovir.display::IGraphicsData");
export type IGraphicsFill = object;
export const IGraphicsFill = declareInterface<IGraphicsFill>("zovir.display::IGraphicsFill");
export type IGraphicsPath = object;
export const IGraphicsPath = declareInterface<IGraphicsPath>("zovir.display::IGraphicsPath");
export type IGraphicsStroke = object;
export const IGraphicsStroke = declareInterface<IGraphicsStroke>("zovir.display::IGraphicsStroke");

/**
 * The number decides how many entries of `data` belong to a command. As `GraphicsPath` writes
 * them, a move or line has two, a curve or either wide command four, and a cubic curve six. None
 * of its methods writes `NO_OP`.
 */
export class GraphicsPathCommand {
  static readonly NO_OP = 0;
  static readonly MOVE_TO = 1;
  static readonly LINE_TO = 2;
  static readonly CURVE_TO = 3;
  static readonly WIDE_MOVE_TO = 4;
  static readonly WIDE_LINE_TO = 5;
  static readonly CUBIC_CURVE_TO = 6;

  static {
    register(this, "zovir.display::GraphicsPathCommand");
  }
}

export class GraphicsSolidFill extends AS3Object implements IGraphicsFill {
  color: uint;
  alpha: number;

  static {
    register(this, "zovir.display::GraphicsSolidFill", {
      implements: [IGraphicsData, IGraphicsFill],
    });
  }

  constructor(color: uint = 0, alpha = 1) {
    super();
    this.color = uint(color);
    // Converted but not limited to a range: 2 stays 2.
    this.alpha = Number(alpha);
  }
}

/**
 * Has no fields, since its class alone carries the meaning. It bears the fill marker like the
 * fills that hold data, so it can stand wherever one of them is accepted.
 */
export class GraphicsEndFill extends AS3Object implements IGraphicsFill {
  static {
    register(this, "zovir.display::GraphicsEndFill", {
      implements: [IGraphicsData, IGraphicsFill],
    });
  }
}

export class GraphicsShaderFill extends AS3Object implements IGraphicsFill {
  shader: Shader | null;
  /**
   * Stays null when omitted, whereas `GraphicsBitmapFill` puts a new matrix in its place.
   */
  matrix: Matrix | null;

  static {
    register(this, "zovir.display::GraphicsShaderFill", {
      implements: [IGraphicsData, IGraphicsFill],
    });
  }

  constructor(shader: Shader | null = null, matrix: Matrix | null = null) {
    super();
    this.shader = strict(shader, Shader);
    this.matrix = strict(matrix, Matrix);
  }
}

export class GraphicsBitmapFill extends AS3Object implements IGraphicsFill {
  bitmapData: BitmapData | null;
  matrix: Matrix | null;
  repeat: boolean;
  smooth: boolean;

  static {
    register(this, "zovir.display::GraphicsBitmapFill", {
      implements: [IGraphicsData, IGraphicsFill],
    });
  }

  constructor(
    bitmapData: BitmapData | null = null,
    matrix: Matrix | null = null,
    repeat = true,
    smooth = false,
  ) {
    super();
    this.bitmapData = strict(bitmapData, BitmapData);
    // Each fill without a matrix gets one of its own, so changing it in place does not affect
    // other fills. The field may still be set to null later.
    this.matrix = strict(matrix, Matrix) ?? new Matrix();
    this.repeat = Boolean(repeat);
    this.smooth = Boolean(smooth);
  }
}

export class GraphicsGradientFill extends AS3Object implements IGraphicsFill {
  type: string | null;
  colors: number[] | null;
  alphas: number[] | null;
  ratios: number[] | null;
  matrix: Matrix | null;
  spreadMethod: string | null;
  interpolationMethod: string | null;
  focalPointRatio: number;

  static {
    register(this, "zovir.display::GraphicsGradientFill", {
      implements: [IGraphicsData, IGraphicsFill],
    });
  }

  constructor(
    type: string | null = "linear",
    colors: number[] | null = null,
    alphas: number[] | null = null,
    ratios: number[] | null = null,
    matrix: Matrix | null = null,
    spreadMethod: string | null = "pad",
    interpolationMethod: string | null = "rgb",
    focalPointRatio = 0,
  ) {
    super();
    this.type = as(type, String);
    // The three arrays are taken over without a copy or a test of their lengths. Whoever passed
    // them still holds the same arrays, and a change made there shows here too.
    this.colors = colors;
    this.alphas = alphas;
    this.ratios = ratios;
    this.matrix = strict(matrix, Matrix);
    this.spreadMethod = as(spreadMethod, String);
    this.interpolationMethod = as(interpolationMethod, String);
    this.focalPointRatio = Number(focalPointRatio);
  }
}

export class GraphicsStroke extends AS3Object implements IGraphicsStroke {
  /**
   * NaN stands for a thickness that was not given. Test it with `Number.isNaN`, because NaN is not
   * equal even to itself.
   */
  thickness: number;
  pixelHinting: boolean;
  scaleMode: string | null;
  caps: string | null;
  joints: string | null;
  miterLimit: number;
  fill: IGraphicsFill | null;

  static {
    register(this, "zovir.display::GraphicsStroke", {
      implements: [IGraphicsData, IGraphicsStroke],
    });
  }

  constructor(
    thickness = Number.NaN,
    pixelHinting = false,
    scaleMode: string | null = "normal",
    caps: string | null = "none",
    joints: string | null = "round",
    miterLimit = 3,
    fill: IGraphicsFill | null = null,
  ) {
    super();
    this.thickness = Number(thickness);
    this.pixelHinting = Boolean(pixelHinting);
    this.scaleMode = as(scaleMode, String);
    this.caps = as(caps, String);
    this.joints = as(joints, String);
    this.miterLimit = Number(miterLimit);
    // Tested against the marker and not against one class, because a stroke may be painted with
    // any of several kinds of fill.
    this.fill = strict(fill, IGraphicsFill);
  }
}

/**
 * Unlike in `GraphicsPath`, omitted vectors stay null here, so a reader has to expect null in all
 * three. There are no methods that append to them.
 */
export class GraphicsTrianglePath extends AS3Object implements IGraphicsPath {
  vertices: Vector$Number | null;
  indices: Vector$int | null;
  uvtData: Vector$Number | null;
  culling: string | null;

  static {
    register(this, "zovir.display::GraphicsTrianglePath", {
      implements: [IGraphicsData, IGraphicsPath],
    });
  }

  constructor(
    vertices: Vector$Number | null = null,
    indices: Vector$int | null = null,
    uvtData: Vector$Number | null = null,
    culling: string | null = "none",
  ) {
    super();
    this.vertices = strict(vertices, Vector$Number);
    this.indices = strict(indices, Vector$int);
    this.uvtData = strict(uvtData, Vector$Number);
    this.culling = as(culling, String);
  }
}

export class GraphicsPath extends AS3Object implements IGraphicsPath {
  commands: Vector$int | null;
  data: Vector$Number | null;
  winding: string | null;

  static {
    register(this, "zovir.display::GraphicsPath", { implements: [IGraphicsData, IGraphicsPath] });
  }

  constructor(
    commands: Vector$int | null = null,
    data: Vector$Number | null = null,
    winding: string | null = "evenOdd",
  ) {
    super();
    // A path made without arguments starts with two empty vectors of its own, not with null.
    this.commands = strict(commands, Vector$int) ?? new Vector$int();
    this.data = strict(data, Vector$Number) ?? new Vector$Number();
    this.winding = as(winding, String);
  }

  moveTo(x: number, y: number): void {
    this._add(GraphicsPathCommand.MOVE_TO, x, y);
  }

  lineTo(x: number, y: number): void {
    this._add(GraphicsPathCommand.LINE_TO, x, y);
  }

  /**
   * The control point goes before the anchor in `data`; exchanging the pairs would give another
   * curve with the same number of entries.
   */
  curveTo(controlX: number, controlY: number, anchorX: number, anchorY: number): void {
    this._add(GraphicsPathCommand.CURVE_TO, controlX, controlY, anchorX, anchorY);
  }

  cubicCurveTo(
    controlX1: number,
    controlY1: number,
    controlX2: number,
    controlY2: number,
    anchorX: number,
    anchorY: number,
  ): void {
    const { CUBIC_CURVE_TO } = GraphicsPathCommand;
    this._add(CUBIC_CURVE_TO, controlX1, controlY1, controlX2, controlY2, anchorX, anchorY);
  }

  /**
   * The two zeros fill the places where `CURVE_TO` has its control point, so (30, 40) is stored as
   * 0, 0, 30, 40. The command can therefore be exchanged with a curve without shifting the entries
   * of later commands.
   */
  wideLineTo(x: number, y: number): void {
    this._add(GraphicsPathCommand.WIDE_LINE_TO, 0, 0, x, y);
  }

  wideMoveTo(x: number, y: number): void {
    this._add(GraphicsPathCommand.WIDE_MOVE_TO, 0, 0, x, y);
  }

  /**
   * Appends one command and all its values together. `data` has no separators, so its entries can
   * only be assigned by going through the commands in order. After moveTo(10, 20) and curveTo(30,
   * 0, 50, 20) the commands are 1, 3 and the data 10, 20, 30, 0, 50, 20: the first two belong to
   * the move, the other four to the curve.
   */
  private _add(command: number, ...values: readonly number[]): void {
    // Both fields are public and may have been set to null since construction, so a missing vector
    // is made anew before anything is pushed.
    this.commands ??= new Vector$int();
    this.data ??= new Vector$Number();
    this.commands.push(command);
    this.data.push(...values);
  }
}
