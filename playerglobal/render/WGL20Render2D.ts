import type { WContext3D } from "../gpu/WContext3D";
import { register } from "../kernel/register";
import type { WebGLContext2D } from "./WebGLContext2D";
import { WGLRender2D } from "./WGLRender2D";

/** WebGL 2: a batch samples its page through two samplers, a smoothing one and a plain one. */
export class WGL20Render2D extends WGLRender2D {
  static {
    register(this, "zovir.__native.renderer.webgl.webgl20::WGL20Render2D", { plain: true });
  }

  constructor(ctx: WebGLContext2D, device: WContext3D) {
    super(ctx, device, true);
  }
}
