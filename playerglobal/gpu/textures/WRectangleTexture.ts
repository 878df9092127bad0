/*
 * Allocates its transparent level 0 storage in the constructor, so the texture can be bound before
 * a first upload. The bytes are not passed to vramUpdate here, which keeps them out of the shared
 * count.
 */
import { define } from "../../kernel/definitions";
import { register } from "../../kernel/register";
import { GL } from "../glCodes";
import type { WGLContext3D } from "../WGLContext3D";
import { WFlatTexture } from "./WFlatTexture";

/** A texture of any size, without mip levels. */
export class WRectangleTexture extends WFlatTexture {
  static {
    const native = "zovir.__native.renderer3D";
    register(this, `${native}.textures::WRectangleTexture`, { plain: true });
    define(`${native}.webgl.textures::WGLRectangleTexture`, this);
    define(`${native}.webgl.webgl20.textures::WGL20RectangleTexture`, this);
    define(`${native}.webgl.webgl10.textures::WGL10RectangleTexture`, this);
  }

  constructor(
    device: WGLContext3D,
    width: number,
    height: number,
    _format = 0,
    optimizeForRenderToTexture = false,
  ) {
    super(device, width, height, optimizeForRenderToTexture);
    this._beginUpload(false);
    this._specify(GL.TEXTURE_2D, 0, width, height, null);
    this._endUpload();
    // Set last, once level 0 has its size, because the flag states that storage exists.
    this.__inited = true;
  }
}
