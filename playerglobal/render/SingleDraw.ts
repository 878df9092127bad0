/*
 * Draws one textured quad at a time by stretching the unit square over it with matrices. The
 * public draws work out where the quad lies and which texels it shows, then hand over to one
 * shared step that selects target, clip, blending and program, uploads the constants and draws.
 * Matrices in module scope and arrays in the instance are scratch space, so a quad must be placed
 * right before the step that reads it. The caller has to draw the pending batch first, as the
 * renderer's drawSingleImage does, or the order of drawing would change.
 */
import { Matrix } from "../display/geometry/Matrix";
import { WContext3DProgramType } from "../gpu/constants";
import type { WProgram3D } from "../gpu/programs/WProgram3D";
import type { DeviceTexture } from "../gpu/resources";
import { BlendMode } from "../swf/consts/BlendMode";
import type { BitmapData } from "./bitmap/BitmapData";
import { SystemBitmapData } from "./bitmap/SystemBitmapData";
import { ColorSwitch } from "./colorSwitches";
import { placeOrigin } from "./pixelAlignment";
import { WGLBlendModeShaders } from "./programs/WGLBlendModeShaders";
import { WGLSingleShaders } from "./programs/WGLSingleShaders";
import type { WGLRender2D } from "./WGLRender2D";

const { VERTEX, FRAGMENT } = WContext3DProgramType;
/**
 * Stored column by column, so a shift sits at 12 and 13. The matrix arrays start from it because
 * write fills six entries and relies on the ones at 10 and 15.
 */
const IDENTITY = [1, 0, 0, 0, 0, 1, 0, 0, 0, 0, 1, 0, 0, 0, 0, 1];

/** From the unit square to target pixels, and to the source's texture. */
const placed = new Matrix();
const shown = new Matrix();
const origin = { x: 0, y: 0 };

/**
 * Draws one quad from a bitmap's own texture: what the atlas does not hold, tiled and extended
 * fills, custom programs, and blend modes that read the target.
 */
export class SingleDraw {
  private readonly _position = new Float32Array(IDENTITY);
  private readonly _source = new Float32Array(IDENTITY);
  private readonly _destination = new Float32Array(IDENTITY);
  private readonly _image = new Float32Array(IDENTITY);
  private readonly _margin = new Float32Array(4);
  private readonly _multiplier = new Float32Array(4);
  private readonly _offset = new Float32Array(4);
  private readonly _shaders = new WGLSingleShaders();
  private readonly _blendShaders = new WGLBlendModeShaders();
  /** Size of the target's texture, or of the surface. */
  private _targetWidth = 0;
  private _targetHeight = 0;

  constructor(private readonly _render: WGLRender2D) {}

  /**
   * Asks for the variant that drawFill needs without repeat: no colour changes, edges clamped.
   */
  compileAhead(): void {
    this._shaders.getProgram(this._render.__wctx3D, false, false, false, false, true);
  }

  /**
   * Asks for the variant that drawPart needs when the colour switches are exactly ALPHA_ONLY.
   */
  compileFades(): void {
    this._shaders.getProgram(this._render.__wctx3D, true, false, false, false, false);
  }

  /** A part of the bitmap at its natural size, under the context's transform. */
  drawPart(
    bitmap: BitmapData,
    snap: boolean,
    smoothing: boolean,
    customProgram: boolean,
    left: number,
    top: number,
    width: number,
    height: number,
  ): void {
    const texture = bitmap.__getTexture();
    if (texture === null) return;
    this._place(width, height, snap, smoothing);
    shown.__setTo(width, 0, 0, height, left, top);
    // Texels become texture coordinates: a part with left 16 and width 32 in a texture 64 wide
    // gets scale 0.5 and shift 0.25, so u runs from 0.25 to 0.75.
    write(this._source, shown, 1 / texture.__width, 1 / texture.__height, 0, 0);
    this._draw(texture, smoothing, customProgram, false, false);
  }

  /** The bitmap repeated, or with its edges extended, over the unit square. */
  drawFill(
    bitmap: BitmapData,
    snap: boolean,
    smoothing: boolean,
    width: number,
    height: number,
    repeat: boolean,
  ): void {
    const texture = bitmap.__getTexture();
    if (texture === null) return;
    this._place(1, 1, snap, smoothing);
    write(this._source, this._render.__ctx.__uv1Matrix, 1, 1, 0, 0);
    shown.__setTo(width, 0, 0, height, 0, 0);
    // The image may fill just part of its power-of-two texture, so the step from image to texture
    // is a matrix of its own: 100 pixels in a texture 128 wide give 0.78125.
    write(this._image, shown, 1 / texture.__width, 1 / texture.__height, 0, 0);
    // From the middle of the edge pixels outwards, smoothing would mix in what lies beyond.
    this._margin[0] = 0.5 / width;
    this._margin[1] = 0.5 / height;
    const device = this._render.__wctx3D;
    // Fragment constants 0 and 1 belong to the colours set in _program, so this matrix takes 2 to
    // 5 and the margin 6.
    device.setProgramConstantsFromVector(FRAGMENT, 2, this._image, 4);
    device.setProgramConstantsFromVector(FRAGMENT, 6, this._margin, 1);
    this._draw(texture, smoothing, false, repeat, !repeat);
  }

  /**
   * Leaves in placed the matrix from the unit square to target pixels. The sides come straight
   * from the context's matrix, while placeOrigin supplies the corner: with a = 2 and a width of
   * 40, the upper side spans 80 pixels in x.
   */
  private _place(width: number, height: number, snap: boolean, smoothing: boolean): void {
    const { __matrix: matrix } = this._render.__ctx;
    const { a, b, c, d } = matrix;
    placeOrigin(matrix, width, height, snap, smoothing, origin);
    placed.__setTo(a * width, b * width, c * height, d * height, origin.x, origin.y);
  }

  private _draw(
    texture: DeviceTexture,
    smoothing: boolean,
    customProgram: boolean,
    repeat: boolean,
    clamp: boolean,
  ): void {
    const { _render: render } = this;
    const { __ctx: ctx, __wctx3D: device } = render;
    const target = ctx.__renderToBitmapData;
    const blend =
      customProgram || target === null ? 0 : this._blendShaders.hasBlendProgram(ctx.__blendMode);
    const isKernel = !customProgram && target !== null && ctx.__blendMode === BlendMode.SHADER;
    const kernel = isKernel ? ctx.__program : null;
    // Either way the program itself combines source and target, so it needs a copy of the target
    // and the device's own blending is switched off below.
    const readsTarget = blend !== 0 || kernel !== null;
    // Taken before the target is selected, since a new texture may be cleared first.
    const behind = readsTarget ? this._copyOfTarget(target!) : null;
    // The target comes first: the clip is flipped by the height of the selected texture, the blend
    // mode depends on whether the target is opaque, and _measureTarget asks the device for its
    // current target.
    render.__setDestBitmapData(target);
    render.__setClipRect(ctx.__clipRect);
    render.__setBlendMode(readsTarget ? BlendMode.DISABLED : ctx.__blendMode);
    this._measureTarget();
    // With a custom program or a kernel, _program does not run, so no colour constants are
    // uploaded.
    if (customProgram) this._useCustomProgram(ctx.__program!, smoothing);
    else render.__setProgram(kernel ?? this._program(blend, repeat, clamp));
    // Pixels become clip space with y turned over: on a target of 200 by 100, (0, 0) goes to (-1,
    // 1) and (200, 100) to (1, -1).
    write(this._position, placed, 2 / this._targetWidth, -2 / this._targetHeight, -1, 1);
    device.setProgramConstantsFromVector(VERTEX, 0, this._position, 4);
    device.setProgramConstantsFromVector(VERTEX, 4, this._source, 4);
    if (behind !== null) this._readTarget(behind);
    render.__setTexture(0, texture, smoothing);
    render.__quads.drawUnitSquare();
    // The draw samples this buffer, so it goes back to the pool only afterwards.
    behind?.dispose();
  }

  private _measureTarget(): void {
    const device = this._render.__wctx3D;
    const texture = device.getRenderToTexture();
    this._targetWidth = texture ? texture.__width : device.backBufferWidth;
    this._targetHeight = texture ? texture.__height : device.backBufferHeight;
  }

  /**
   * The image itself takes unit 0 later in _draw; the context's extra bitmaps are optional and
   * take units 1 and 2.
   */
  private _useCustomProgram(program: WProgram3D, smoothing: boolean): void {
    const { __samp1BD: second, __samp2BD: third } = this._render.__ctx;
    this._render.__setProgram(program);
    const secondTexture = second?.__getTexture();
    const thirdTexture = third?.__getTexture();
    if (secondTexture) this._render.__setTexture(1, secondTexture, smoothing);
    if (thirdTexture) this._render.__setTexture(2, thirdTexture, smoothing);
  }

  /** The program for the context's colours, which get their constants here. */
  private _program(blend: number, repeat: boolean, clamp: boolean): WProgram3D {
    const { __ctx: ctx, __wctx3D: device } = this._render;
    const { __colorSwitches: switches, __colorTransform: color } = ctx;
    // An exact comparison: as soon as another switch is set too, the general variants apply.
    const alphaOnly = switches === ColorSwitch.ALPHA_ONLY;
    const multiplier = (switches & ColorSwitch.MULTIPLIER) !== 0;
    const offset = (switches & ColorSwitch.OFFSET) !== 0;
    if (alphaOnly || multiplier) {
      const { redMultiplier, greenMultiplier, blueMultiplier, alphaMultiplier } = color;
      set(this._multiplier, redMultiplier, greenMultiplier, blueMultiplier, alphaMultiplier);
      device.setProgramConstantsFromVector(FRAGMENT, 0, this._multiplier, 1);
    }
    if (offset) {
      const { redOffset, greenOffset, blueOffset, alphaOffset } = color;
      // Offsets count in steps of 255 while the program gets fractions: 51 becomes 0.2.
      set(this._offset, redOffset / 255, greenOffset / 255, blueOffset / 255, alphaOffset / 255);
      device.setProgramConstantsFromVector(FRAGMENT, 1, this._offset, 1);
    }
    return blend === 0
      ? this._shaders.getProgram(device, alphaOnly, multiplier, offset, repeat, clamp)
      : this._blendShaders.getProgram(device, blend, alphaOnly, multiplier, offset, repeat, clamp);
  }

  /** A buffer of the target's texture size, into which the part below the quad is copied later. */
  private _copyOfTarget(target: BitmapData): SystemBitmapData {
    const texture = target.__getTexture()!;
    // Not cleared, since _readTarget copies into the part that the quad covers.
    const buffer = SystemBitmapData.__popBuffer(texture.__width, texture.__height, true, false);
    // Asked for here so that the texture exists before _draw selects the target.
    buffer.__getTexture();
    return buffer;
  }

  /** What a blend program reads: the target's pixels as they are before this draw. */
  private _readTarget(behind: SystemBitmapData): void {
    const { _targetWidth: width, _targetHeight: height } = this;
    const device = this._render.__wctx3D;
    const texture = behind.__getTexture()!;
    const { a, b, c, d, tx, ty } = placed;
    // The box around the quad, rounded outwards and cut to the target. Negative sides move its
    // start: tx = 50, a = 0 and c = -30 give left 20 and right 50.
    const left = Math.max(Math.floor(tx + Math.min(a, 0) + Math.min(c, 0)), 0);
    const top = Math.max(Math.floor(ty + Math.min(b, 0) + Math.min(d, 0)), 0);
    const right = Math.min(Math.ceil(tx + Math.max(a, 0) + Math.max(c, 0)), width);
    const bottom = Math.min(Math.ceil(ty + Math.max(b, 0) + Math.max(d, 0)), height);
    // A quad wholly outside the target leaves nothing to copy.
    if (right > left && bottom > top) {
      device.copyTarget(texture, left, top, right - left, bottom - top);
    }
    // Maps the same unit square to fractions of the target's size, so each corner finds the pixels
    // behind it.
    write(this._destination, placed, 1 / width, 1 / height, 0, 0);
    device.setProgramConstantsFromVector(VERTEX, 8, this._destination, 4);
    this._render.__setTexture(1, texture, false);
  }
}

/** A 2D matrix as four columns, followed by a scale and a shift. */
function write(
  out: Float32Array,
  { a, b, c, d, tx, ty }: Matrix,
  scaleX: number,
  scaleY: number,
  x: number,
  y: number,
): void {
  out[0] = a * scaleX;
  out[1] = b * scaleY;
  out[4] = c * scaleX;
  out[5] = d * scaleY;
  out[12] = tx * scaleX + x;
  out[13] = ty * scaleY + y;
}

function set(out: Float32Array, x: number, y: number, z: number, w: number): void {
  out[0] = x;
  out[1] = y;
  out[2] = z;
  out[3] = w;
}
