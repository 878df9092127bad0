import type { WContext3D } from "../gpu/WContext3D";
import { register } from "../kernel/register";
import type { WebGLContext2D } from "./WebGLContext2D";
import { WGLRender2D } from "./WGLRender2D";

/** WebGL 1: sampler state belongs to the texture, so a change of smoothing ends the batch. */
export class WGL10Render2D extends WGLRender2D {
  static {
    register(this, "zovir.__native.renderer.webgl.webgl10::WGL10Render2D", { plain: true });
  }

  constructor(ctx: WebGLContext2D, device: WContext3D) {
    super(ctx, device, false);
  }
}
