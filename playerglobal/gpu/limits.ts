import { int } from "../kernel/numbers";

type GL = WebGLRenderingContext;

/** Larger textures cost more memory than phones have to give. */
const MAX_TEXTURE_SIDE = 8192;
const USUAL_TEXTURE_SIDE = 4096;

export function largestTextureSide(gl: GL): number {
  return Math.min(
    int(gl.getParameter(gl.MAX_TEXTURE_SIZE)) || USUAL_TEXTURE_SIDE,
    MAX_TEXTURE_SIDE,
  );
}

/** Width and height; a context that names none can at least fill the screen. */
export function largestViewport(gl: GL): readonly [number, number] {
  const pair: ArrayLike<number> | null = gl.getParameter(gl.MAX_VIEWPORT_DIMS);
  if (pair && pair.length >= 2) return [int(pair[0]), int(pair[1])];
  const { width, height } = globalThis.screen;
  return [int(width * globalThis.devicePixelRatio), int(height * globalThis.devicePixelRatio)];
}

/** The greatest anisotropy of a texture, 0 without the extension. */
export function largestAnisotropy(gl: GL): number {
  for (const prefix of ["", "MOZ_", "WEBKIT_"]) {
    const extension = gl.getExtension(`${prefix}EXT_texture_filter_anisotropic`);
    const parameter = extension?.MAX_TEXTURE_MAX_ANISOTROPY_EXT;
    if (parameter) return int(gl.getParameter(parameter));
  }
  return 0;
}

interface Driver {
  readonly renderer: string;
  readonly description: string;
}

export function describeDriver(gl: GL): Driver {
  const debug = gl.getExtension("WEBGL_debug_renderer_info");
  const vendor = gl.getParameter(debug?.UNMASKED_VENDOR_WEBGL ?? gl.VENDOR);
  const renderer = String(gl.getParameter(debug?.UNMASKED_RENDERER_WEBGL ?? gl.RENDERER));
  const version = gl.getParameter(gl.VERSION);
  const language = gl.getParameter(gl.SHADING_LANGUAGE_VERSION);
  return {
    renderer,
    description: `OpenGL Vendor=${vendor} Version=${version} Renderer=${renderer} GLSL=${language}`,
  };
}
