import type { Matrix } from "../display/geometry/Matrix";
import type { Rectangle } from "../display/geometry/Rectangle";
import { WContext3DProgramType } from "../gpu/constants";
import type { WProgram3D } from "../gpu/programs/WProgram3D";
import type { WContext3D } from "../gpu/WContext3D";
import { define } from "../kernel/definitions";
import { register } from "../kernel/register";
import type { ClassObject } from "../kernel/types";
import type { BitmapData } from "../render/bitmap/BitmapData";
import { SystemBitmapData } from "../render/bitmap/SystemBitmapData";
import { fragmentText, vertexText } from "../render/programs/glsl";
import { QUAD_VERTEX } from "../render/programs/WGLSingleShaders";
import type { WebGLContext2D } from "../render/WebGLContext2D";
import { BlendMode } from "../swf/consts/BlendMode";

/** Programs live as long as their device. */
const programs = new WeakMap<WContext3D, Map<string, WProgram3D>>();

/** Draws what a public filter describes: a new bitmap from a given one. */
export class WBitmapFilter {
  /** The output replaces what its bitmap held before, alpha included. */
  __replaceContent = false;
  __notImplemented = false;
  __smoothing = false;
  /** Pixels of the bitmaps for each pixel in which radii and distances are given. */
  __scaleX = 1;
  __scaleY = 1;
  private _device: WContext3D | null = null;
  private _text = "";
  private _program: WProgram3D | null = null;

  static {
    registerFilter(this, "BitmapFilter");
  }

  __setScale(x: number, y: number): void {
    this.__scaleX = x;
    this.__scaleY = y;
  }

  /** The rectangle that the output covers, grown in place from the input's. */
  __bounds(rect: Rectangle): Rectangle {
    return rect;
  }
  /** The area, grown in place, that bitmaps must have for the output to be right. */
  __boundsDraw(rect: Rectangle): Rectangle {
    return this.__bounds(rect);
  }
  /** Whether bitmaps may become so large by the filter that `__lookFor` is worth its time. */
  __reachesFar(): boolean {
    return false;
  }
  /**
   * Finds out whether all that the filter adds to an object lies out of view, and then leaves it out;
   * answers whether that has changed.
   */
  __lookFor(_object: Rectangle, _view: Rectangle): boolean {
    return false;
  }
  /** No bitmap is changed by it. */
  __isIdentical(): boolean {
    return false;
  }

  /**
   * Answers a bitmap of the source's size, which the caller disposes of. The matrix leads from the
   * stage's content to device pixels; the rectangle is the part of the source that matters.
   */
  __apply(
    ctx: WebGLContext2D,
    source: BitmapData,
    notLast: boolean,
    matrix: Matrix | null,
    rect: Rectangle | null,
  ): BitmapData {
    const { __usedWidth: width, __usedHeight: height } = source;
    const output = WBitmapFilter.__popBuffer(width, height, source._transparent, notLast);
    ctx.saveAndReset().clipRectSeparate(0, 0, width, height).setRenderToBitmapData(output);
    const custom = this.__setup(ctx, source, 0, matrix, rect);
    if (this.__replaceContent) ctx.blendMode(BlendMode.DISABLED);
    ctx.drawImage(source, false, this.__smoothing, custom, null);
    ctx.restore();
    output.__contentDrawn();
    return output;
  }

  /** Selects program and constants of one pass; false: the renderer's own program draws. */
  __setup(
    _ctx: WebGLContext2D,
    _source: BitmapData,
    _pass: number,
    _matrix: Matrix | null,
    _rect: Rectangle | null,
  ): boolean {
    return false;
  }

  /** Chooses the program of the next draw, with its constants from the first register on. */
  protected _use(ctx: WebGLContext2D, fragment: string, constants?: Float32Array): true {
    const device = ctx.context();
    if (this._text !== fragment || this._device !== device) {
      this._device = device;
      this._text = fragment;
      this._program = WBitmapFilter.__compileProgram(device, QUAD_VERTEX, fragment);
    }
    ctx.setProgram(this._program);
    const { FRAGMENT } = WContext3DProgramType;
    if (constants) ctx.setProgramConstantsFromVector(FRAGMENT, 0, constants);
    return true;
  }

  /**
   * An empty bitmap: a scratch buffer when another filter goes on with it, else one of just that
   * size, which can be drawn from the atlas. Both come from pools, and `dispose` gives them back.
   */
  static __popBuffer(
    width: number,
    height: number,
    transparent: boolean,
    scratch: boolean,
  ): SystemBitmapData {
    return scratch
      ? SystemBitmapData.__popBuffer(width, height, transparent)
      : SystemBitmapData.__popFiltered(width, height, transparent);
  }

  /** Texts in GLSL ES 1.00, which version 2 turns into 3.00; equal ones share a program. */
  static __compileProgram(
    device: WContext3D,
    vertex: string,
    fragment: string,
    version = device.version,
  ): WProgram3D {
    let known = programs.get(device);
    if (!known) {
      known = new Map();
      programs.set(device, known);
    }
    const key = `${vertex}\n${fragment}`;
    let program = known.get(key);
    if (!program) {
      program = device.createProgram();
      program.startGLSL(vertexText(version, vertex), fragmentText(version, fragment));
      known.set(key, program);
    }
    return program;
  }
}

/** Writes one register of constants. */
export function put(
  constants: Float32Array,
  register: number,
  x: number,
  y: number,
  z = 0,
  w = 0,
): void {
  const at = 4 * register;
  constants[at] = x;
  constants[at + 1] = y;
  constants[at + 2] = z;
  constants[at + 3] = w;
}

export function putColor(
  constants: Float32Array,
  register: number,
  color: number,
  alpha: number,
): void {
  const [red, green, blue] = [(color >> 16) & 255, (color >> 8) & 255, color & 255];
  put(constants, register, red / 255, green / 255, blue / 255, alpha);
}

/** One class serves both versions of the GPU interface, under all three names. */
export function registerFilter(cls: ClassObject, name: string): void {
  const native = "zovir.__native.filters";
  register(cls, `${native}::W${name}`, { plain: true });
  define(`${native}.webgl.webgl20::WGL20${name}`, cls);
  define(`${native}.webgl.webgl10::WGL10${name}`, cls);
}
