import type { WContext3D } from "../gpu/WContext3D";
import type { WebGLContext2D } from "./WebGLContext2D";

/** Gathers draws into batches and gives them to the device. */
export abstract class WGLRender2D {
  constructor(
    readonly __ctx: WebGLContext2D,
    readonly __wctx3D: WContext3D,
  ) {}
}
