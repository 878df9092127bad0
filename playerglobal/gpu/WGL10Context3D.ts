/*
 * Fits the shared WebGL drawing code to version 1, where wrap and filter settings live in the
 * texture. When the base class binds a texture to a unit, the unit's sampler state is written into
 * it, and a key left on the texture saves repeated writes. Blend equations pass through a check
 * for the min and max extension.
 */
import { IllegalOperationError } from "../kernel/errors/IllegalOperationError";
import { register } from "../kernel/register";
import { WContext3DBlendEquation, WContext3DMipFilter } from "./constants";
import { BLEND_EQUATIONS } from "./glCodes";
import type { CanvasLayer, DeviceTexture } from "./resources";
import { writeTextureParameters } from "./state/samplerParameters";
import type { DeviceAttributes } from "./WContext3D";
import { WGLContext3D } from "./WGLContext3D";

/** WebGL 1: sampler state is a matter of each texture, and two blend equations of an extension. */
export class WGL10Context3D extends WGLContext3D {
  override readonly version = 1;
  private readonly _hasMinMax: boolean;

  static {
    register(WGL10Context3D, "zovir.__native.renderer3D.webgl.webgl10::WGL10Context3D", {
      plain: true,
    });
  }

  constructor(
    canvas: HTMLCanvasElement,
    attributes: DeviceAttributes | null,
    gl: WebGLRenderingContext,
    stage3D: CanvasLayer | null = null,
  ) {
    super(canvas, attributes, gl, stage3D);
    this._hasMinMax = gl.getExtension("EXT_blend_minmax") !== null;
    // Shaders may ask for them once somebody has.
    gl.getExtension("OES_standard_derivatives");
  }

  protected override __getGLBlendEquation(equation: number): number | undefined {
    const value = BLEND_EQUATIONS[equation];
    if (value === undefined) throw new IllegalOperationError();
    const { MIN, MAX } = WContext3DBlendEquation;
    // Without the extension MIN and MAX give undefined, and the caller then leaves the current
    // equation in place. An unknown code has already thrown.
    return this._hasMinMax || (equation !== MIN && equation !== MAX) ? value : undefined;
  }

  protected override __applySampler(unit: number, texture: DeviceTexture): void {
    const state = this.__samplerStates[unit];
    if (texture.__samplerKey === state.key) return;
    texture.__samplerKey = state.key;
    const { __textureTarget: target, __canMipmap: canMipmap } = texture;
    // Mipmaps are made once, at the first state that uses them. `generateMipmap` works on the
    // bound texture, so the caller binds it first.
    if (canMipmap && !texture.__mipmapsMade && state.mipFilter !== WContext3DMipFilter.MIPNONE) {
      texture.__mipmapsMade = true;
      this.__gl.generateMipmap(target);
    }
    writeTextureParameters(this, target, state, canMipmap);
  }
}
