/*
 * Fits the shared WebGL drawing code to version 2, where sampler settings live in objects of their
 * own. Each distinct state key gets one sampler, made on first use and kept in a map, so units
 * with equal states share it.
 */
import { register } from "../kernel/register";
import { BLEND_EQUATIONS } from "./glCodes";
import type { CanvasLayer, DeviceTexture } from "./resources";
import { writeSampler } from "./state/samplerParameters";
import type { WSamplerState } from "./state/WSamplerState";
import type { DeviceAttributes } from "./WContext3D";
import { WGLContext3D } from "./WGLContext3D";

/** WebGL 2: a sampler object for each sampler state, bound beside the texture. */
export class WGL20Context3D extends WGLContext3D {
  override readonly version = 2;
  /** By key of the state. */
  readonly __samplers = new Map<number, WebGLSampler>();

  static {
    register(WGL20Context3D, "zovir.__native.renderer3D.webgl.webgl20::WGL20Context3D", {
      plain: true,
    });
  }

  constructor(
    canvas: HTMLCanvasElement,
    attributes: DeviceAttributes | null,
    override readonly __gl: WebGL2RenderingContext,
    stage3D: CanvasLayer | null = null,
  ) {
    super(canvas, attributes, __gl, stage3D);
  }

  protected override __getGLBlendEquation(equation: number): number | undefined {
    // An unknown code gives undefined instead of throwing, and the caller then keeps the equation
    // it has.
    return BLEND_EQUATIONS[equation];
  }

  protected override __applySampler(unit: number, _texture: DeviceTexture): void {
    // A bound sampler object overrides the texture's own parameters, so one texture can be read
    // differently on two units.
    const state = this.__samplerStates[unit];
    this.__glState.bindSampler(unit, this.__samplers.get(state.key) ?? this._makeSampler(state));
  }

  private _makeSampler(state: WSamplerState): WebGLSampler {
    const gl = this.__gl;
    const sampler = gl.createSampler()!;
    writeSampler(this, gl, sampler, state);
    this.__samplers.set(state.key, sampler);
    return sampler;
  }
}
